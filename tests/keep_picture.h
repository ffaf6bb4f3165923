#pragma once
#include "engine/render/drawing.h"

#include <filesystem>
#include <gtest/gtest.h>

// Writes what the screen shows to build/pictures/NAME.png, for people to look at. Needs a Graphics and a drawn frame.
inline void keepPicture(const std::string& name)
{
    std::filesystem::create_directories("build/pictures");
    EXPECT_TRUE(Drawing::savePicture("build/pictures/" + name + ".png"));
}
