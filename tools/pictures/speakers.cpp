/*
 * Makes the pictures of those who talk to the player. A speaker is a pilot's line with some words
 * replaced, read by the same People::read as other persons, with the series that the pilots table
 * gives for that pilot.
 */
#include "album.h"
#include "cards.h"
#include "drawing.h"
#include "people.h"

#include <yaml-cpp/yaml.h>

std::map<std::string, People::Person> People::speakers(const std::function<int(int)>& seriesOfPilot) const
{
    std::map<std::string, Person> all;
    for (const auto& speaker : (*m_File)["speakers"]) {
        const int pilot = speaker.second["pilot"].as<int>();
        // A YAML::Node shares its content when copied. Without the clone, the speaker's words
        // would change the pilot himself for whoever is read later.
        YAML::Node line = YAML::Clone((*m_File)["pilots"][pilot]);
        for (const auto& word : speaker.second) line[word.first.as<std::string>()] = word.second;
        all[speaker.first.as<std::string>()] = read(line, seriesOfPilot(pilot));
    }
    return all;
}

// Without a background: they are shown in front of the screen.
void makeSpeakers(Album& album, const Sketches& drawings)
{
    constexpr int WIDTH = 480, HEIGHT = 600;
    constexpr double MIDDLE = -52, WIDE = 276;
    std::map<int, int> series;
    for (const YAML::Node& pilot : YAML::LoadFile("content/tables/pilots.yaml"))
        series[pilot["pilotInfoId"].as<int>()] = pilot["pilotSeriesIndex"].as<int>();
    const People people(drawings, YAML::LoadFile("content/pictures/people.yaml"));
    for (const auto& [name, speaker] : people.speakers([&](int pilot) { return series.at(pilot); }))
        album.make("Speakers/" + name, people.description(speaker), [&, &speaker = speaker] {
            // Shows 276 units across and 345 in height, from about 120 down to -224, so the lower
            // end of the torso at -330 stays outside.
            Paper paper(WIDTH, HEIGHT, 0, MIDDLE, WIDE);
            people.drawFigure(paper, speaker);
            return paper.image();
        });
}
