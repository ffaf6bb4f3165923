#pragma once
#include "engine/math/color.h"
#include "engine/object/component.h"

class GuildLevelInfo;
class RowList;
class UILabel;

// A level of the guild: what it brings and what it takes.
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
    Ref<SceneObject> m_Current; // lies over the present level
    Ref<SceneObject> m_MoreInfoBtn, m_CloseInfoBtn, m_LevelUpBtn, m_CantLevelUpBtn;

    DESCRIBED(UIGuildLevelInfoSlot, Component)
};

// The guild's level and all that are still to come. The master raises it, and the guild pays with what it owns.
class UIGuildLevelInfoPanel : public Component {
public:
    void SetupPanel(bool isLevelUp); // with a flash when it has just risen

protected:
    void enabled() override { SetupPanel(false); }

private:
    Ref<RowList> m_GuildList;
    Ref<SceneObject> m_LevelUpEffect;
    int curGuildRank = 0;

    DESCRIBED(UIGuildLevelInfoPanel, Component)
};
