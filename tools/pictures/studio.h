#pragma once
#include "engine/render/image.h"

#include <memory>
#include <string>

// Takes pictures of machines and ships on an empty background, in the light of the cards: warm from the left, cool from
// behind.
class Studio {
public:
    explicit Studio(const std::string& made);
    ~Studio();

    struct Shots {
        Image whole;       // cut out along its edges
        Image head;        // empty for ships and boxes
        double height = 0; // of the machine, in metres
    };
    // A model in its ready pose.
    Shots film(const std::string& model);

private:
    struct Set;
    std::unique_ptr<Set> m_Set;
};
