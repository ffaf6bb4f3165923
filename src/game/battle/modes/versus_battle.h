#pragma once
#include "engine/object/scene_object.h"
#include "game/account/battles/pvp_battle_result.h"

#include <memory>

class UIFaceIcon;

// Makes up a battle between two players, for when the scene is opened directly.
std::shared_ptr<PvpBattleResult> sampleVersusBattle();

// The faces of a team in a row.
std::vector<Ref<UIFaceIcon>> showTeamFaces(const std::vector<PvpTeamUnitSlot>& team, const Ref<UIFaceIcon>& face,
                                           const Ref<SceneObject>& row);
