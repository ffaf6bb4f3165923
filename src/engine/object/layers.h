#pragma once
#include "engine/device/files.h"
#include "engine/math/layer_mask.h"

// Which layers of objects touch each other. Authored in content/layers.yaml together with their names.

// Throws when the file is wrong. Without one there is only "Default", and everything meets.
void readLayers(const std::string& path = programFile("layers.yaml"));

// All layers that this one touches.
LayerMask layersMetBy(int layer);
void setLayersMeet(int one, int other, bool meet);
