/*
 * Holds a battle fought together still while its goal is explained, then hands control to the
 * player. NetBattleBrief starts two waits side by side and watches the one flag they share, so the
 * first to finish frees the battle.
 */
#include "engine/object/scene_object.h"
#include "game/account/runtime_data_manager.h"
#include "game/battle/minds/ui_scene_battle.h"
#include "game/lessons/speakers.h"
#include "game/tables/stages/stage_info.h"
#include "game/ui/framework/tutor_mode.h"

// Tells those who fight together what this battle is about. They can fight once they have touched the screen, or after
// five seconds.
class UITutorNetBattleScene : public UITutorSystem {
protected:
    void started() override { start(NetBattleBrief()); }

private:
    Task NetBattleBrief();
    Task WaitClickMessage();
    Task WaitTimePass();

    // Nothing resets it, so a second brief on the same object would find it true and free the
    // battle at once.
    bool multipleWait_canFinish = false;
    Ref<UISceneBattle> m_UISceneBattle;

    DESCRIBED(UITutorNetBattleScene, UITutorSystem)
};
DESCRIBE(UITutorNetBattleScene) { FIELDS(m_UISceneBattle); }

static TextName<> goalOf(StageType type)
{
    switch (type) {
    case StageType::NetworkProtectStage: return Says::KEEP_ALL_THREE_STANDING;
    case StageType::NetworkOccupyStage: return Says::TAKE_THE_TURRETS;
    case StageType::NetworkTargetStage: return Says::BOSS_IN_FIFTH_WAVE;
    // Stage types without a case of their own get the general goal, so they have a message too.
    default: return Says::HOLD_OUT_TOGETHER;
    }
}

Task UITutorNetBattleScene::NetBattleBrief()
{
    BeginLesson();
    ShowBlockLayer();
    EnableBGButton();
    SetHeadIconType(TASU);
    m_UISceneBattle->DisableControl();
    start(WaitClickMessage());
    // If the message is done after 2 seconds, the flag is set then and the last 3 seconds of this
    // wait are dropped. If it is left alone, this wait sets the flag after 5.
    start(WaitTimePass());
    while (!multipleWait_canFinish) co_await nextFrame();
    m_UISceneBattle->EnableControl();
    DisableBGButton();
    EndLesson();
    object().setOn(false); // ends the other wait, too
}

Task UITutorNetBattleScene::WaitClickMessage()
{
    co_await ShowPureBlockMessage(goalOf(state().battleStageType()));
    multipleWait_canFinish = true;
}

Task UITutorNetBattleScene::WaitTimePass()
{
    constexpr double LONG_ENOUGH = 5;
    co_await seconds(LONG_ENOUGH);
    multipleWait_canFinish = true;
}
