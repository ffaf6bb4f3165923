#pragma once
#include "game/tables/plain_info.h"
#include "game/tables/units/unit_enums.h"

class ChapterInfo;
class CharBaseInfo;

// Where a team can be sent: it is away for hours, brings its pay, and may be robbed on the way.
class ExpeditionInfo : public Component, public IIndexedInfo {
public:
    static constexpr int HARD_MODE = 1; // like the nights of its chapter, it waits for the whole day

    int expeditionId = 0;
    int expeditionNameId = 0;
    int expeditionDescNameId = 0;
    Ref<CharBaseInfo> bossModelInfo;
    int timeCost = 0; // seconds
    DamageElementType reqElement1 = DamageElementType::NONE;
    DamageElementType reqElement2 = DamageElementType::NONE;
    DamageElementType reqElement3 = DamageElementType::NONE;
    int rewardExp = 0;
    int rewardCash = 0;
    ResourceDataSlim rewardItem;
    int referenceBattlePoint = 0;
    int reqChapterId = 0; // the chapter's number, from 1
    int reqStageId = 0;

    int InfoId() const override { return expeditionId; }
    std::string DisplayTitle() const;
    std::string DisplayDesc() const;

    DESCRIBED(ExpeditionInfo, Component)
};
PLAIN_INFO_RES(ExpeditionInfoRes, ExpeditionInfo, infoArray)

// A chapter by its number; null if there is none.
const ChapterInfo* chapterOf(int number);
