#pragma once
#include "engine/render/image.h"

#include <memory>
#include <string>

// Films machines and ships on an empty background, in the light of the cards: warm from the left, a cool rim from behind.
class Studio {
public:
    explicit Studio(const std::string& made);
    ~Studio();

    struct Shots {
        Image whole, head; // the whole one is cut out along its edges
        double height = 0; // of the machine, in metres
    };
    // A model in its ready pose. What has no head is seen whole twice.
    Shots film(const std::string& model);

private:
    struct Set;
    std::unique_ptr<Set> m_Set;
};
