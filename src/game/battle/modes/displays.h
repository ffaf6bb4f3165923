#pragma once
#include <vector>

class CharInfo;
class PilotInfo;
struct PvpTeamUnitSlot;
struct ResourceData;

// Data that battle modes pass to the result panels. The scenes bind the events.

// The reward of a first victory. After the player has closed it, the victory panel opens.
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
    const std::vector<ResourceData>* rewards = nullptr; // rewards of an attack; null leaves the panel unchanged
    const std::vector<ResourceData>* saved = nullptr;   // rewards of an expedition that a revenge has saved
};

class IVersusEnd {
public:
    virtual ~IVersusEnd() = default;
    virtual void ShowEnd(const VersusEnd& end) = 0;
};
