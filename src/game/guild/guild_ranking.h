#pragma once
#include "engine/object/component.h"

class RowList;
class UILabel;

// Who has done how much for the guild.
struct GuildMerit {
    int FriendCode = 0;
    int Points = 0;
};

// A line of such a list.
class UIGuildResourcesRankSlot : public Component {
public:
    void Show(const GuildMerit& merit);

private:
    Ref<UILabel> m_PlayerNameText, m_PlayerResPoint;
    Ref<SceneObject> m_Self; // marks the player's own

    DESCRIBED(UIGuildResourcesRankSlot, Component)
};

// All of them, the best first; whoever has done nothing is left out.
class GuildMerits : public Component {
public:
    void Show(std::vector<GuildMerit> merits);

private:
    Ref<RowList> m_List;
    Ref<SceneObject> m_Nobody; // to be read in an empty list

    DESCRIBED(GuildMerits, Component)
};
