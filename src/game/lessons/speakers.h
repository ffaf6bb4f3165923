#pragma once
#include "texts/GuiTutorText.h"

// Who speaks in the lessons, in the order of their looks in content/lessons/Overlay.yaml.
enum Speaker { TASU, ODDA, ILWEI, ILWEI_PLEASED, BRANNOK, MELIVA };

// What they say, such as Says::WELL_SWITCHED.
using Says = GuiTutorText;
