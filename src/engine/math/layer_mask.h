#pragma once
#include "engine/reflect/has_form.h"

#include <cstdint>
#include <string>
#include <string_view>

// A choice among the 32 layers of objects, one bit for each; -1 takes them all.
struct LayerMask {
    int32_t value = 0;

    static constexpr LayerMask all() { return {-1}; }
    static constexpr LayerMask of(int layer) { return {static_cast<int32_t>(1u << (layer & 31))}; }

    constexpr bool has(int layer) const { return value & of(layer).value; }
    constexpr LayerMask operator|(LayerMask other) const { return {value | other.value}; }

    bool operator==(const LayerMask&) const = default;
};

HAS_FORM(LayerMask)

// Layers have names, which the game gives them in content/layers.yaml. -1 for an unknown name.
int layerOf(std::string_view name);
const std::string& layerName(int layer);
void nameLayer(int layer, std::string name);
