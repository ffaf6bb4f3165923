/*
 * Keeps one table of 32 layer names, shared by the lookups in both directions.
 */
#include "engine/math/layer_mask.h"

#include <algorithm>
#include <array>

static std::array<std::string, 32>& layerNames()
{
    static std::array<std::string, 32> names{"Default"};
    return names;
}

int layerOf(std::string_view name)
{
    const auto& names = layerNames();
    auto found = std::find(names.begin(), names.end(), name);
    // Layers without a name hold empty strings, so an empty name would otherwise find one of them.
    return name.empty() || found == names.end() ? -1 : int(found - names.begin());
}

const std::string& layerName(int layer) { return layerNames()[size_t(layer & 31)]; }

void nameLayer(int layer, std::string name) { layerNames()[size_t(layer & 31)] = std::move(name); }
