/*
 * Shows a menu over the battle and, if m_HoldsBattle is set, stops the battle while it is open.
 * Open() and Close() belong together: the first suspends the start and pauses the game, the second
 * undoes both. The switches work in a circle with the settings: a press draws the switch and
 * stores the value, and the setting's event draws it again, as it does for changes made elsewhere.
 * RefreshDetail() fills in the rest from the stage held in the account's runtime data.
 */
#include "engine/input/input.h"
#include "engine/object/component.h"
#include "engine/ui/button.h"
#include "engine/ui/event_system.h"
#include "engine/ui/image.h"
#include "game/account/battles/boss_event_data.h"
#include "game/account/runtime_data_manager.h"
#include "game/battle/hud/controls/input_mapper.h"
#include "game/battle/modes/battle_coop_manager.h"
#include "game/core/config/game_config.h"
#include "game/core/config/game_config_manager.h"
#include "game/core/text/say.h"
#include "game/tables/stages/battle_kind.h"
#include "game/tables/stages/stage_info.h"
#include "game/tables/static_res_manager.h"
#include "game/ui/widgets/parts.h"
#include "texts/UILabelText.h"

#include <vector>

class Sprite;
class UILabel;

// The pause menu of a battle: the conditions for the stars, three switches, and the way out.
class UIPauseMenuPanel : public Component {
public:
    // Row i belongs to entry i of the stage's stageStarArray.
    struct UIStageQuestGroup {
        Ref<UIImage> m_StarImage;
        Ref<UILabel> m_QuestDesc;

        DESCRIBED(UIStageQuestGroup)
    };

    void Open();
    void Close();
    void OnGamePause(bool pause);
    void OnExitGame();
    void AutoTargetSwitch(bool autoTarget);
    void AutoSkillSwitch(bool autoTarget);
    void BossSkillSwitch(bool animationEnable);
    void RefreshDetail();

protected:
    void started() override;
    void shown() override;
    void frame() override;

private:
    void AutoTargetSwitchSettingChanged();
    void AutoSkillSwitchSettingChanged();
    void BossSkillSwitchSettingChanged();
    void refreshStars();
    void refreshGoal();
    void refreshSpent();

    Ref<Sprite> m_EmptyStar;
    std::vector<UIStageQuestGroup> m_QuestGroup;
    Ref<SceneObject> m_StarGroup;
    Ref<UILabel> m_Spent; // warns of what leaving costs
    Ref<SceneObject> m_DescriptionGroup;
    Ref<UILabel> m_DescriptionText;
    // Each switch shows a mark for its present state and a button for the other one.
    Ref<SceneObject> autoTargetOnMark, autoTargetOnBtn, autoTargetOffMark, autoTargetOffBtn;
    Ref<SceneObject> autoSkillOnMark, autoSkillOnBtn, autoSkillOffMark, autoSkillOffBtn;
    Ref<SceneObject> bossSkillOnMark, bossSkillOnBtn, bossSkillOffMark, bossSkillOffBtn;
    bool m_HoldsBattle = true;   // battles with other players go on
    Ref<UIButton> m_FirstButton; // selected first, for keys and gamepads
    bool m_IsFresh = false;      // opened in this frame

    DESCRIBED(UIPauseMenuPanel, Component)
};

DESCRIBE(UIPauseMenuPanel::UIStageQuestGroup) { FIELDS(m_StarImage, m_QuestDesc); }
DESCRIBE(UIPauseMenuPanel)
{
    FIELDS(m_HoldsBattle, m_EmptyStar, m_QuestGroup, m_DescriptionText);
    FIELDS(autoTargetOnMark, autoTargetOnBtn, autoTargetOffMark, autoTargetOffBtn);
    FIELDS(autoSkillOnMark, autoSkillOnBtn, autoSkillOffMark, autoSkillOffBtn);
    OPTIONAL_FIELDS(m_FirstButton, m_StarGroup, m_Spent, m_DescriptionGroup, bossSkillOnMark, bossSkillOnBtn,
                    bossSkillOffMark, bossSkillOffBtn);
    OPERATIONS(Open, Close, OnGamePause, OnExitGame, AutoTargetSwitch, AutoSkillSwitch, BossSkillSwitch);
}

// The stage's details are drawn here and not in shown(), so reopening the menu does not renew
// them; RefreshDetail() has to be called after a change. The switches keep up through their
// events.
void UIPauseMenuPanel::started()
{
    RefreshDetail();
    GameConfigManager& config = *GameConfigManager::I();
    config.EnableNormalAttackAutoAim.editEvent.add(this, &UIPauseMenuPanel::AutoTargetSwitchSettingChanged);
    config.EnableSkillAttackAutoAim.editEvent.add(this, &UIPauseMenuPanel::AutoSkillSwitchSettingChanged);
    config.EnableBossSkillAnimation.editEvent.add(this, &UIPauseMenuPanel::BossSkillSwitchSettingChanged);
    if (auto* room = dynamic_cast<BattleCoopManager*>(BattleManager::I()))
        room->battleWinEvent.add(this, &UIPauseMenuPanel::Close);
}

// ---- the battle behind it

void UIPauseMenuPanel::Open()
{
    BattleManager* battle = BattleManager::I();
    if (battle && battle->m_GameState > BattleState::PAUSED) return; // leaving a decided battle would lose its rewards
    object().setOn(true);
    // Without a battle the menu still opens; there is just nothing to pause.
    if (battle) battle->PlayButtonPauseSound();
    // A menu that does not hold the battle only lies over it: neither is the start put off nor the
    // game paused.
    if (!m_HoldsBattle) return;
    // Close() has to pass the same object to ResumeBattleStart().
    if (battle) battle->SuspendBattleStart(this); // a battle that has not begun waits, too
    OnGamePause(true);
}

void UIPauseMenuPanel::Close()
{
    // Runs even if Open() has suspended nothing, as when m_HoldsBattle is off or a win in a room
    // closes a menu that was not open.
    if (BattleManager* battle = BattleManager::I()) battle->ResumeBattleStart(this);
    if (m_HoldsBattle) OnGamePause(false);
    object().setOn(false);
}

// Does not ask m_HoldsBattle; Open() and Close() do that before they call it.
void UIPauseMenuPanel::OnGamePause(bool pause)
{
    if (BattleManager* battle = BattleManager::I()) battle->PauseGame(pause);
}

// Neither closes the menu nor lifts the pause itself; all that follows is left to the battle.
void UIPauseMenuPanel::OnExitGame()
{
    if (BattleManager* battle = BattleManager::I()) battle->ExitGame();
}

void UIPauseMenuPanel::shown()
{
    // Set before the return below, because frame() needs this mark with or without a first button.
    m_IsFresh = true;
    UIEventSystem* system = UIEventSystem::current();
    if (!m_FirstButton || !system) return;
    system->firstSelected = &m_FirstButton->object();
    system->select(&m_FirstButton->object());
}

// The key that opened the menu closes it, and so does the gamepad's back button.
void UIPauseMenuPanel::frame()
{
    // The press that opened the menu can still count as new in this frame and would close it at
    // once, so the first frame reads no keys.
    if (std::exchange(m_IsFresh, false)) return;
    const bool goesBack = input().key("PadB").wentDown;
    if (goesBack) input().take("PadB"); // in the battle the same button uses a skill
    if (goesBack || InputMapper::GetButtonDown("Pause")) Close();
}

// ---- three switches

static void draw(bool isOn, const Ref<SceneObject>& onMark, const Ref<SceneObject>& onBtn,
                 const Ref<SceneObject>& offMark, const Ref<SceneObject>& offBtn)
{
    // On shows onMark with offBtn, off shows onBtn with offMark; so the button on view leads to
    // the other state.
    show(onMark, isOn);
    show(offBtn, isOn);
    show(onBtn, !isOn);
    show(offMark, !isOn);
}

// Setting the same value again would raise its event.
static void store(GCValue<bool>& setting, bool value)
{
    // This also ends the circle: the event calls the switch again with the value just stored, and
    // here no difference is found.
    if (*setting != value) setting = value;
}

// Serves presses and changes of the setting alike. The switch is drawn even if the value is the
// same, which started() needs for the first picture.
void UIPauseMenuPanel::AutoTargetSwitch(bool autoTarget)
{
    draw(autoTarget, autoTargetOnMark, autoTargetOnBtn, autoTargetOffMark, autoTargetOffBtn);
    store(GameConfigManager::I()->EnableNormalAttackAutoAim, autoTarget);
}
void UIPauseMenuPanel::AutoSkillSwitch(bool autoTarget)
{
    draw(autoTarget, autoSkillOnMark, autoSkillOnBtn, autoSkillOffMark, autoSkillOffBtn);
    store(GameConfigManager::I()->EnableSkillAttackAutoAim, autoTarget);
}
// The marks and buttons of this switch are optional in the layout, but the setting is stored in
// the same way as the others.
void UIPauseMenuPanel::BossSkillSwitch(bool animationEnable)
{
    draw(animationEnable, bossSkillOnMark, bossSkillOnBtn, bossSkillOffMark, bossSkillOffBtn);
    store(GameConfigManager::I()->EnableBossSkillAnimation, animationEnable);
}

// Hands the switch the setting's own value, so it is drawn and nothing is written back.
void UIPauseMenuPanel::AutoTargetSwitchSettingChanged()
{
    AutoTargetSwitch(GameConfigManager::I()->EnableNormalAttackAutoAim);
}
void UIPauseMenuPanel::AutoSkillSwitchSettingChanged()
{
    AutoSkillSwitch(GameConfigManager::I()->EnableSkillAttackAutoAim);
}
void UIPauseMenuPanel::BossSkillSwitchSettingChanged()
{
    BossSkillSwitch(GameConfigManager::I()->EnableBossSkillAnimation);
}

// ---- what it tells

void UIPauseMenuPanel::RefreshDetail()
{
    AutoTargetSwitchSettingChanged();
    AutoSkillSwitchSettingChanged();
    BossSkillSwitchSettingChanged();
    // The switches need no stage, but refreshStars() and refreshSpent() dereference
    // battleStageInfo without a check of their own.
    if (!state().battleStageInfo) return;
    refreshStars();
    refreshGoal();
    refreshSpent();
}

void UIPauseMenuPanel::refreshStars()
{
    const StageInfo& stage = *state().battleStageInfo;
    // Zero for kinds that are not on the road, which hides the rows and their group. Otherwise the
    // smaller number counts: two conditions and three rows give 2, and the third row is hidden.
    const size_t count =
        kindOf(stage.stageType).isOnRoad ? std::min(stage.stageStarArray.size(), m_QuestGroup.size()) : 0;
    // Goes through all rows, not just the first count of them, so that spare ones are turned off.
    for (size_t i = 0; i < m_QuestGroup.size(); ++i) {
        const UIStageQuestGroup& row = m_QuestGroup[i];
        if (i < count) {
            // Each star is drawn empty: the rows list the conditions and do not tell which are
            // met.
            row.m_StarImage->setSprite(m_EmptyStar);
            row.m_QuestDesc->setText(stage.stageStarArray[i].DisplayName());
        }
        show(row.m_StarImage, i < count);
        show(row.m_QuestDesc, i < count);
    }
    show(m_StarGroup, count > 0);
}

void UIPauseMenuPanel::refreshGoal()
{
    const RuntimeDataManager& data = state();
    const auto& event = data.CoopBattleEventData;
    // The goal comes from the stage of the room's event, not from battleStageInfo. A missing event
    // or a number below 1 is never looked up.
    const bool isInRoom = event && event->StageId >= 1 && data.battleKind().isFoughtInRoom;
    const StageInfo* stage = isInRoom ? StaticResManager::GetInfoByID<StageInfo>(event->StageId) : nullptr;
    // If no stage is found, the old text stays in the label, but its group is hidden.
    if (stage) m_DescriptionText->setText(say(kindOf(stage->stageType).goal));
    show(m_DescriptionGroup, stage);
}

void UIPauseMenuPanel::refreshSpent()
{
    const StageInfo& stage = *state().battleStageInfo;
    // Hard mode costs a try whatever the kind of stage, and a try takes precedence over energy in
    // the text.
    const bool isTry = kindOf(stage.stageType).takesTry || stage.hardMode;
    write(m_Spent, say(isTry ? UILabelText::TRY_IS_SPENT : UILabelText::ENERGY_IS_SPENT));
    // With an energyCost of 0 an ordinary stage gives no warning, while a hard one still warns of
    // the try. Without online mode the warning is hidden in either case.
    show(m_Spent, GameConfig::EnableOnlineMode && (isTry || stage.energyCost > 0));
}
