/*
 * Declares the page of a single boss, which keeps what SetupPanel was given so that a later press
 * on the start button can pass it on. The caller supplies a record for each boss it opens; the
 * page does not request one itself.
 */
#pragma once
#include "engine/object/component.h"
#include "game/account/guild/guild_activity_records.h"
#include "game/guild/ui_guild_event_stage_slot.h"

class GuildMerits;
class RowList;
class UICharRareImage;
class UISelectEventStageTarvexPanel;

// A boss of the battle front: his remaining health, the damage of each member, and the button to fight him.
class UIGuildEventStageDetailPanel : public Component {
public:
    void SetupPanel(Ref<StageInfo> stage, const GuildBattleFrontSingleBossRecord& record, int bossIndex,
                    GuildEventStageType type);
    void OnStartBtnPress();

protected:
    void enabled() override;

private:
    void ShowStage();
    void ShowTimeLimit();

    Ref<StageInfo> m_SelectStageInfo;
    // A copy, so it holds the boss as he was at the last SetupPanel, not his present health.
    GuildBattleFrontSingleBossRecord m_BossRecord;
    int m_Index = 0;
    // Picks the title in enabled(), which may run before the first SetupPanel; hence the default.
    GuildEventStageType m_PanelType = GuildEventStageType::Easy;

    // ---- authored
    Ref<UICardGraphicImage> m_BossImage;
    Ref<UICharElementType> m_BossElement;
    Ref<UICharRareImage> m_TarvexSeriesIcon; // of the front
    Ref<UILabel> m_BossName, m_BossInfoText, m_AttackLimitText, m_BossHpText, m_PlayCountText, m_CurTimeLimitText,
        m_NextTimeLimitText;
    Ref<UISlider> m_BossHpBar;
    Ref<SceneObject> m_KilledIcon;
    Ref<class UIButton> m_StartBtn;
    Ref<RowList> m_ItemList;
    Ref<GuildMerits> m_RankSlotList;
    Ref<Material> m_GrayMat;
    Ref<UISelectEventStageTarvexPanel> m_SelectTarvexPanel;

    DESCRIBED(UIGuildEventStageDetailPanel, Component)
};
