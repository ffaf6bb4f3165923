#pragma once
#include <vector>

class CharInfo;
class PilotInfo;
struct PvpTeamUnitSlot;
struct ResourceData;

// What the modes hand to the displays above them. The scene of a mode binds each.

// The gift of a first victory. The player closes it, and then the victory is told.
class IFirstClearGift {
public:
    virtual ~IFirstClearGift() = default;
    virtual void ShowPanel(std::vector<ResourceData> dataList) = 0;
};

class ISkillCutin {
public:
    virtual ~ISkillCutin() = default;
    virtual void ForceShowPlayerSkill(CharInfo* targetChar, PilotInfo* pilotInfo) = 0;
};

// How a fight between two players ended.
struct VersusEnd {
    bool isWin = false;
    int rank = 0;
    int rankDifference = 0;
    const std::vector<PvpTeamUnitSlot>& team;
    bool isRevenge = false;
    const std::vector<ResourceData>* rewards = nullptr; // of a strike; none: the panel leaves them as they are
    const std::vector<ResourceData>* saved = nullptr;   // of the expedition that a revenge has saved
};

class IVersusEnd {
public:
    virtual ~IVersusEnd() = default;
    virtual void ShowEnd(const VersusEnd& end) = 0;
};
