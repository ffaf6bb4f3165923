#pragma once
#include "engine/text/format.h"

#include <string>

// Names for the lines that describe what a skill does; "???" when the tables have no such record.
std::string nameOfUnit(int charInfoId);
std::string nameOfPilot(int pilotInfoId);
std::string nameOfShip(int shipInfoId);
