#pragma once
#include "drawing.h"

#include <functional>
#include <map>

namespace YAML {
class Node;
}

// Pilots and captains, put together from the words of content/pictures/people.yaml.
class People {
public:
    People(const Sketches& drawings, const YAML::Node& file);
    ~People();

    struct Person {
        std::string skin, face, build, eyes, brows, nose, mouth, hair, wear, hold, left;
        std::vector<std::string> on, over, arms;
        Palette colors;
        double tilt = 0, turn = 0;
        bool hat = false;
        std::vector<Person> beside;
    };
    // How somebody looks. The series gives the values that his own line in the file lacks.
    Person person(const std::string& group, int id, int series) const;
    // All who talk to the player, by name.
    std::map<std::string, Person> speakers(const std::function<int(int)>& seriesOfPilot) const;
    // All that the picture depends on, as text.
    std::string description(const Person& person) const;

    // From head to waist, or the head alone.
    void drawFigure(Paper& paper, const Person& person, double x = 0, double y = 0, double scale = 1) const;
    void drawHead(Paper& paper, const Person& person) const;

private:
    Person read(const YAML::Node& line, int series) const;
    std::vector<std::string> parts(const Person& person) const;
    void head(Paper& paper, const Person& person, const Transform& at, Paper::Half half) const;
    void arm(Paper& paper, const Person& person, bool right, bool front, const Transform& at) const;

    const Sketches& m_Drawings;
    std::unique_ptr<YAML::Node> m_File;
};
