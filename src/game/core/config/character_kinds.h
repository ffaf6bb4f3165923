#pragma once
#include "engine/reflect/kind.h"

// How rare a unit, pilot, ship or captain is.
enum class TarvexRareEnum { N, N_PLUS, R, R_PLUS, SR, SSR, UR, MAX };
ENUM_NAMES(TarvexRareEnum, N, N_PLUS, R, R_PLUS, SR, SSR, UR, MAX)

// The four collections of a player.
enum class CharacterPanelType { Tarvex, Pilot, Ship, ShipCaptain };
ENUM_NAMES(CharacterPanelType, Tarvex, Pilot, Ship, ShipCaptain)
