// sounds FOLDER: makes every sound and all music of the game, as Sounds/ and Music/ in the folder.
#include "sounds.h"

#include "engine/device/files.h"
#include "engine/device/log.h"

int main(int argc, char** argv)
{
    const std::string folder = argc > 1 ? argv[1] : "build/made";
    try {
        makeFolder(folder + "/Sounds");
        makeFolder(folder + "/Music");
        makeInterfaceSounds(folder + "/Sounds");
        makeBattleSounds(folder + "/Sounds");
        makePlaceSounds(folder + "/Sounds");
        makeMusic(folder + "/Music");
        return 0;
    } catch (const std::exception& error) {
        Log::error(error.what());
        return 1;
    }
}
