#pragma once
#include "engine/object/component.h"

class RowList;
class UILabel;

// What a member has done for the guild.
struct GuildMerit {
    int FriendCode = 0;
    int Points = 0;
};

// The row of one member.
class UIGuildResourcesRankSlot : public Component {
public:
    void Show(const GuildMerit& merit);

private:
    Ref<UILabel> m_PlayerNameText, m_PlayerResPoint;
    Ref<SceneObject> m_Self; // marks the player's own

    DESCRIBED(UIGuildResourcesRankSlot, Component)
};

// The ranking of the members.
class GuildMerits : public Component {
public:
    void Show(std::vector<GuildMerit> merits);

private:
    Ref<RowList> m_List;
    Ref<SceneObject> m_Nobody; // text for an empty list

    DESCRIBED(GuildMerits, Component)
};
