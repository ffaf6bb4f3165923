#pragma once
#include "engine/object/component.h"
#include "game/assets/loading/multi_store_asset_path.h"

// Who comes when, in a stage.
class EnemySpawnProgramme : public Component, public MultiStoreAssetPath {
public:
    Members loadResMembers() override { return {}; }

    DESCRIBED(EnemySpawnProgramme, Component)
};
