#pragma once
#include "game/account/guild/guild_activity_records.h"
#include "game/account/guild/guild_records.h"

#include <memory>

// The guild of a game without a server: the player is its only member, and a quest and a battle front are on.
struct DemoGuild {
    DemoGuild();

    const std::shared_ptr<GuildSlot> guild = std::make_shared<GuildSlot>();
    const std::shared_ptr<GuildActivityStatus> activities = std::make_shared<GuildActivityStatus>();
    const std::shared_ptr<GuildQuestSetting> quest = std::make_shared<GuildQuestSetting>();
    const std::shared_ptr<GuildBattleFrontSetting> front = std::make_shared<GuildBattleFrontSetting>();
    const std::shared_ptr<GuildBattleFrontOverviewRecord> bosses = std::make_shared<GuildBattleFrontOverviewRecord>();

private:
    void fillGuild();
    void fillQuest();
    void fillFront();
};
