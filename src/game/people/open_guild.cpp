/*
 * Fetches a guild's details and hands them to the page of the guild screen.
 */
#include "game/people/open_guild.h"

#include "game/account/guild/guild_records.h"
#include "game/net/guild_manager.h"
#include "game/ui/framework/ui_fade_panel.h"
#include "game/ui/framework/ui_middle_panel.h"

static void showGuild(const GuildSlot* guild)
{
    UIMiddlePanel* screens = UIMiddlePanel::Instance();
    if (!guild || !screens) return;
    screens->ShowFadePanelByName("GuildDetailPanel");
    // The page can be found only after its panel has become the showing one. It gets its own copy,
    // which it may keep after this callback.
    if (UIFadePanel* screen = screens->ShowingPanel())
        if (IGuildPage* page = screen->object().getFirstBelow<IGuildPage>())
            page->ShowGuild(std::make_shared<GuildSlot>(*guild));
}

void openGuild(int guildId) { GuildManager::I()->SearchGuildDetail(guildId, showGuild); }
