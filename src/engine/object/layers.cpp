/*
 * Keeps for each of 32 layers a bit mask of the layers it does not meet, and fills it from a YAML
 * file.
 */
#include "engine/object/layers.h"

#include "engine/object/static.h"

#include <stdexcept>
#include <yaml-cpp/yaml.h>

static Static<std::array<uint32_t, 32>> s_Apart; // a bit for each layer that passes through this one

// Inverts the mask: if only layer 5 is apart, all bits but bit 5 are set. Layer numbers wrap, so
// 33 means 1.
LayerMask layersMetBy(int layer) { return {static_cast<int32_t>(~(*s_Apart)[layer & 31])}; }

void setLayersMeet(int one, int other, bool meet)
{
    // Applied to both layers, which keeps the table symmetric.
    auto set = [meet](uint32_t& apart, int layer) {
        uint32_t bit = 1u << (layer & 31);
        apart = meet ? apart & ~bit : apart | bit;
    };
    set((*s_Apart)[one & 31], other);
    set((*s_Apart)[other & 31], one);
}

void readLayers(const std::string& path)
{
    std::optional<std::string> file = readFile(path);
    // A missing file leaves names and table as they are.
    if (!file) return;
    auto known = [](const YAML::Node& name) {
        int layer = layerOf(name.as<std::string>());
        if (layer < 0) throw std::runtime_error("there is no layer " + name.as<std::string>());
        return layer;
    };
    try {
        YAML::Node root = YAML::Load(*file);
        // Names come first, because the pairs below are looked up by name.
        for (const auto& entry : root["names"]) nameLayer(entry.first.as<int>(), entry.second.as<std::string>());
        for (const auto& entry : root["apart"])
            for (const auto& other : entry.second) setLayersMeet(known(entry.first), known(other), false);
    } catch (const std::exception& error) {
        throw std::runtime_error(path + ": " + error.what());
    }
}
