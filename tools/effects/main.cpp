// Draws effects for the eye, a row each: the course of their time, beside a machine as a battle shows it.
//
//     effects PICTURE.png Units/1003 1.2 effects/SlashPaper bullets/Shot
//     effects PICTURE.png Units/1003 0.5 effects/Hit@0,1.4,1      somewhere else than at its feet
#include "../viewing/studio.h"
#include "engine/device/log.h"
#include "engine/text/number.h"

#include <cstdio>

static constexpr int WIDTH = 260, HEIGHT = 230, MOMENTS = 6;

// "effects/Hit@0,1.4,1"
static SceneObject& bring(Content& content, const std::string& wanted)
{
    Vector3 place{0, 0, 0};
    // Without an '@' the position is npos, and the test for it must come first, since sscanf would
    // otherwise read far outside the text. "@0,1.4" fills only two numbers and is refused.
    const size_t at = wanted.find('@');
    if (at != wanted.npos && std::sscanf(wanted.c_str() + at, "@%f,%f,%f", &place.x, &place.y, &place.z) != 3)
        throw std::invalid_argument("a place is x,y,z: " + wanted);
    const std::string file = "battle/" + wanted.substr(0, at);
    const SceneObject* found = content.object(file);
    // Printed before the check for null, so that the reasons come out even when the object is
    // missing.
    for (const Problem& problem : content.problems()) std::printf("%s\n", problem.full().c_str());
    if (!found) throw std::invalid_argument("there is no " + file);
    return SceneObject::copy(*found, place + found->localPosition(), found->localRotation());
}

int main(int argc, char** argv)
{
    if (argc < 5) return std::puts("effects PICTURE.png UNIT SECONDS TEMPLATE[@x,y,z] ..."), 2;
    try {
        Studio studio(WIDTH, HEIGHT, {0xB4, 0xA0, 0x82});
        studio.lookAt({0, 1, 0.6f}, 9, rotationFromAngles(32, 38, 0));
        studio.content().make("Models/" + std::string(argv[2]));
        // Seconds that can't be read count as 1. With 1.2 seconds a step is 0.2.
        const double step = readNumber<double>(argv[3]).value_or(1) / MOMENTS;

        Sheet sheet(MOMENTS, argc - 4, WIDTH, HEIGHT);
        for (int row = 0; row < argc - 4; ++row) {
            const Ref<SceneObject> effect = &bring(studio.content(), argv[4 + row]);
            for (int column = 0; column < MOMENTS; ++column) {
                // The first picture comes after half a step, so each shows the middle of its
                // share: 0.1, 0.3, 0.5 and so on up to 1.1 seconds.
                studio.pass(column ? step : step / 2);
                sheet.put(column, row, studio.shoot());
            }
            if (effect) effect->destroy();
        }
        // Saved after the last row, so a bad template in any row leaves no new picture.
        sheet.save(argv[1]);
        return 0;
    } catch (const std::exception& error) {
        Log::error(error.what());
        return 1;
    }
}
