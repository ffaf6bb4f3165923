#pragma once
#include "engine/event/event.h"
#include "engine/object/component.h"
#include "game/account/guild/guild_records.h"

// What the game knows about the player's own guild.
class GuildManager : public Component {
public:
    // The live one; made on first use, and after it has gone not before the restart has forgotten it.
    static GuildManager* I();
    static bool IsDestroy();

    Event<> onGuildUpdate;
    const std::shared_ptr<GuildSlot>& MyGuild() const { return m_MyGuild; } // none: he has no guild
    void setMyGuild(std::shared_ptr<GuildSlot> guild);

    std::shared_ptr<GuildActivityStatus> ActivityStatus;
    std::shared_ptr<GuildBattleFrontSetting> BattleFrontSetting;

protected:
    void created() override;
    void destroyed() override;

private:
    std::shared_ptr<GuildSlot> m_MyGuild;

    DESCRIBED(GuildManager, Component)
};
