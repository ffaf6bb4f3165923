#pragma once
#include "engine/object/component.h"
#include "game/net/guild_manager.h"

class UIGuildIcon;
class UIGuildIconListPanel;
class UIInputField;
class UILabel;
class UIToggle;

// Founds a guild, or changes what the player's own guild says about itself. What is typed stays while the player looks
// for an emblem.
class UICreateGuildPanel : public Component {
public:
    void SetupPanel(bool isChangeSetting); // begins anew
    void SetupIcon(int iconId);

    void OnAcceptTypeLeftBtnPress() { StepAcceptType(-1); }
    void OnAcceptTypeRightBtnPress() { StepAcceptType(1); }
    void SwitchLimitBtn(bool isLimit);
    void OnResetLevelLimitBtnPress();
    void OnSelectGuildIconBtnPress();
    void OnCreateGuildBtnPress();
    void OnChangeSettingBtnPress();

protected:
    void enabled() override { UpdatePanel(); }

private:
    void UpdatePanel();
    void StepAcceptType(int step);
    // What has been typed, cleaned; none when that cannot be sent, and then the player has been told.
    std::optional<GuildManager::Profile> Typed(int longestName);
    int LevelLimit();

    int m_iconId = 0;
    int m_AcceptTypeIndex = 0; // asks, takes everybody, takes nobody
    bool m_IsLimited = false;
    bool m_IsChangeSetting = false;

    // ---- authored
    Ref<UIInputField> m_NameInputField, m_DescInputField, m_LvLimitInputField;
    std::vector<Ref<UIToggle>> m_JoinLimitBtn; // any level, a level
    Ref<SceneObject> m_levelLimitObj;
    std::vector<Ref<SceneObject>> m_AcceptTypeObj;
    Ref<UIGuildIcon> m_Icon;
    Ref<UIGuildIconListPanel> m_IconListPanel;
    Ref<UILabel> m_CreateCostText;
    Ref<SceneObject> m_CreateGuildBtn;                  // only to found one
    Ref<SceneObject> m_SettingBtn, m_CantChangeNameObj; // only for the settings

    DESCRIBED(UICreateGuildPanel, Component)
};
