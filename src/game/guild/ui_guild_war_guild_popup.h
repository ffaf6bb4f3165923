#pragma once
#include "engine/object/component.h"
#include "game/account/guild/guild_war_records.h"

#include <memory>

class RowList;
class UIGuildIcon;
class UILabel;

// The row of a guild in the guild war.
class UIGuildWarGuildSlot : public Component {
public:
    void SetupGuild(const std::shared_ptr<XServerGuildWarGuildDetail>& guild);

private:
    Ref<UIGuildIcon> m_GuildIcon;
    Ref<UILabel> m_GuildName, m_GuildInfo;

    DESCRIBED(UIGuildWarGuildSlot, Component)
};

// The guilds that have signed up for a moon, in pages, with the moon's holder and rewards.
class UIGuildWarGuildPopup : public Component {
public:
    using Guilds = std::vector<std::shared_ptr<XServerGuildWarGuildDetail>>;
    static constexpr int PER_PAGE = 5;

    // With `isDisplayOccupationGuild` it shows only the holder, without page buttons.
    void SetupPopup(Guilds guildList, const XServerGuildWarGuildDetail* occupationGuild,
                    const std::vector<ResourceData>& resList, bool isDisplayOccupationGuild);
    void OnLeftBtnPress() { Turn(-1); }
    void OnRightBtnPress() { Turn(1); }

private:
    void Turn(int way);
    void UpdatePage();

    Guilds m_GuildList;
    int m_PageIndex = 0, m_MaxPage = 0;

    // ---- authored
    Ref<RowList> m_GuildSlotList, m_ItemList;
    Ref<UILabel> m_GuildWarWinnerText, m_PageCount, m_TitleText;
    Ref<SceneObject> m_PageCountObj, m_LeftBtn, m_RightBtn;

    DESCRIBED(UIGuildWarGuildPopup, Component)
};
