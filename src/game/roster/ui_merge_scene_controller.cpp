/*
 * Plays the scene in which shards become a machine. Show loads the scene if needed, starts the
 * animation and reveals the caption partway through, with input blocked until it returns. After a
 * full run the scene is left visible, so the caller must call Close. Close only switches the
 * scene's root off, which lets the next Show reuse the loaded scene.
 */
#include "game/roster/ui_merge_scene_controller.h"

#include "engine/animation/clip_player.h"
#include "engine/scene/scenes.h"
#include "game/battle/models/ui_char_model_rt_loader.h"
#include "game/tables/static_res_manager.h"
#include "game/tables/units/unit_info.h"
#include "game/team/ui_card_panel.h"
#include "game/ui/framework/input_block.h"

DESCRIBE(UIMergeSceneController) { FIELDS(m_AnimatorMerge, m_AnimatorFX, m_ModelParent, m_Caption); }

static constexpr char SCENE[] = "Merge";
static constexpr float SHARDS_ARE_ONE = 4.1f, END = 8.3f; // seconds

// Null unless the scene has exactly one root object, and callers must expect that.
static UIMergeSceneController* stage()
{
    const std::vector<SceneObject*> roots = Scenes::current().roots(SCENE);
    return roots.size() == 1 ? roots.front()->get<UIMergeSceneController>() : nullptr;
}

namespace {
// Closes the scene when the task is stopped, unless `stays` is set.
struct Curtain {
    bool stays = false;
    ~Curtain()
    {
        if (!stays) UIMergeSceneController::Close();
    }
};
}

Task UIMergeSceneController::Show(int charInfoId)
{
    const InputBlock blocked;
    Curtain curtain;
    if (!Scenes::current().isOpen(SCENE)) {
        const SceneRequest scene = Scenes::current().open(SCENE, Scenes::Mode::ADD, Scenes::Timing::BACKGROUND);
        while (!scene.done()) co_await nextFrame();
    }
    UIMergeSceneController* controller = stage();
    if (!controller) co_return;
    controller->object().setOn(true);
    controller->StartAnimation(charInfoId);
    co_await seconds(SHARDS_ARE_ONE);
    controller->m_Caption->object().setOn(true);
    // The second wait is the remainder, 8.3 - 4.1 = 4.2 seconds, so END counts from the start of
    // the animation.
    co_await seconds(END - SHARDS_ARE_ONE);
    curtain.stays = true;
}

void UIMergeSceneController::Close()
{
    if (UIMergeSceneController* controller = stage()) controller->object().setOn(false);
}

void UIMergeSceneController::StartAnimation(int charInfoId)
{
    CharInfo* unit = StaticResManager::GetInfoByID<CharInfo>(charInfoId);
    // Off and on again, because the effect may still be on from an earlier run.
    m_AnimatorFX->setOn(false);
    m_AnimatorFX->setOn(true);
    m_AnimatorMerge->play(unit && unit->IsBigTarvex ? "XL" : "Take 001");
    m_ModelParent->SetCharInfo(unit);
    if (unit) m_Caption->SetCardDetail(*unit);
    // Hidden until Show switches it on at SHARDS_ARE_ONE; otherwise it would give the machine away
    // early.
    m_Caption->object().setOn(false);
    m_ModelParent->PlayReadyAnimation(SHARDS_ARE_ONE);
}
