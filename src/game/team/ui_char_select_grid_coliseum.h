#pragma once
#include "game/team/ui_char_select_grid.h"

struct PvpTeamUnitSlot;

// The player's machines for a team of duels. Who stands in it already has a tick.
class UICharSelectGrid_Coliseum : public UICharSelectGrid {
public:
    void UpdateCharDragBox(const std::vector<PvpTeamUnitSlot>& team);

private:
    DESCRIBED(UICharSelectGrid_Coliseum, UICharSelectGrid)
};
