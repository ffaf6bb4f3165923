#pragma once
#include "engine/scene/authored.h"
#include "server/world/json_parts.h"

// A part of content/server/offers.yaml. Throws when the file has no such part.
const Authored& offered(std::string_view part);

// All goods of an exchange shop; it shows some of them each day.
Json goodsOf(std::string_view shop);
