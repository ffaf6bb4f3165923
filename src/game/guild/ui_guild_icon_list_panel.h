#pragma once
#include "engine/event/event.h"
#include "engine/object/component.h"

class RowList;

// The choice of emblems for a guild: one for each machine that the player owns.
class UIGuildIconListPanel : public Component {
public:
    void SetupPanel(int iconId, Callback<int> callBack);

private:
    void OnGuildIconPress(int iconId);

    Ref<RowList> m_GuildList;
    Callback<int> SelectIconCallBack;

    DESCRIBED(UIGuildIconListPanel, Component)
};
