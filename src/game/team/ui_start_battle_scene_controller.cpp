/*
 * Restarts the effects and the clip of a scene from their beginning, and puts the model of the
 * given unit into it.
 */
#include "game/team/ui_start_battle_scene_controller.h"

#include "engine/animation/clip_player.h"
#include "engine/object/scene_object.h"
#include "game/battle/models/ui_char_model_rt_loader.h"
#include "game/tables/static_res_manager.h"
#include "game/tables/units/unit_info.h"

DESCRIBE(UIStartBattleSceneController)
{
    FIELDS(m_AnimatorDeployed, m_AnimatorFX, m_ModelParent);
    OPERATIONS(TestAnimation);
}

void UIStartBattleSceneController::StartAnimation(int charInfoId)
{
    // Off and on again, so that effects that are already on are activated anew.
    m_AnimatorFX->setOn(false);
    m_AnimatorFX->setOn(true);
    m_AnimatorDeployed->object().setOn(true);
    m_AnimatorDeployed->play("Take 001");
    m_ModelParent->SetCharInfo(StaticResManager::GetInfoByID<CharInfo>(charInfoId));
    m_ModelParent->PlayHoverAnimation(0);
}
