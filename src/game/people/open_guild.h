#pragma once
#include <memory>

struct GuildSlot;

// The screen with the details of another guild.
class IGuildPage {
public:
    virtual ~IGuildPage() = default;
    virtual void ShowGuild(std::shared_ptr<GuildSlot> guild) = 0;
};

// Asks the server about a guild and opens that screen; without a server, and when there is no such guild, nothing.
void openGuild(int guildId);
