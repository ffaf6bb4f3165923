#pragma once
#include <string>

enum class StageType;

// The course and the display of a battle, by the scene that comes on top of the stage's map.
std::string battleSceneOf(StageType type);
