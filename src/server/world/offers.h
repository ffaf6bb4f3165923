#pragma once
#include "engine/scene/authored.h"
#include "server/world/json_parts.h"

// A part of content/server/offers.yaml, which says what is on offer. Throws when there is none.
const Authored& offered(std::string_view part);

// All that an exchange shop ever sells.
Json goodsOf(std::string_view shop);
