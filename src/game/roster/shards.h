#pragma once
#include "game/core/config/character_kinds.h"

#include <memory>

struct ResourceData;

// The shards of a machine, pilot or captain: how many the player has, and how many a star or the unlocking costs.
struct Shards {
    CharacterPanelType kind = CharacterPanelType::Tarvex;
    int id = 0;
    int held = 0, needed = 0;

    template<class Record>
    static Shards forStar(CharacterPanelType kind, const Record& member)
    {
        return {kind, member.ObjectId(), member.ShardCount, member.nextStarShardCost()};
    }
    // `record` may be null.
    template<class Info, class Record>
    static Shards forUnlock(CharacterPanelType kind, const Info& info, const std::shared_ptr<Record>& record)
    {
        return {kind, info.InfoId(), record ? record->ShardCount : 0, info.GetShardUnlockCost()};
    }

    bool areEnough() const { return held >= needed; }
    ResourceData one() const;
    void ShowSources() const; // where to find more
    void AskForMore() const;  // the same, after a message that they are too few
};
