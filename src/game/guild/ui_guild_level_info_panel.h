#pragma once
#include "engine/math/color.h"
#include "engine/object/component.h"

class GuildLevelInfo;
class RowList;
class UILabel;

// A guild level with its benefits and its cost.
class UIGuildLevelInfoSlot : public Component {
public:
    void SetupSlot(Ref<GuildLevelInfo> levelInfo, int curGuildRank);
    void OnMoreInfoBtnPress() { SetupInfo(true); }
    void OnCloseInfoBtnPress() { SetupInfo(false); }
    void OnLevelUpBtnPress();

private:
    void SetupInfo(bool isOpen);

    Ref<GuildLevelInfo> m_Info;
    int CurLevel = 0; // of the guild
    int m_CurGuildRank = 0;

    // ---- authored
    Ref<UILabel> m_LevelText, m_LevelInfoText;
    Ref<SceneObject> m_Current; // frame around the current level
    Ref<SceneObject> m_MoreInfoBtn, m_CloseInfoBtn, m_LevelUpBtn, m_CantLevelUpBtn;

    DESCRIBED(UIGuildLevelInfoSlot, Component)
};

// The guild's current level and all higher ones. Only the master can raise it; it costs guild stores.
class UIGuildLevelInfoPanel : public Component {
public:
    void SetupPanel(bool isLevelUp); // true plays the effect for a new level

protected:
    void enabled() override { SetupPanel(false); }

private:
    Ref<RowList> m_GuildList;
    Ref<SceneObject> m_LevelUpEffect;
    int curGuildRank = 0;

    DESCRIBED(UIGuildLevelInfoPanel, Component)
};
