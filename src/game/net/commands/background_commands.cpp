/*
 * Takes in replies to background requests and stores them where screens look: announcements in
 * NewsState, the number of mails in the account.
 */
#include "game/net/commands/background_commands.h"

#include "game/account/inventory_net.h"
#include "game/account/social/announcement_data.h"
#include "game/account/social/news_state.h"
#include "game/tables/static_res_manager.h"

bool CmdAnnouncement::ReadJsonResult(const Json& member)
{
    NewsState& state = *NewsState::I();
    auto luck = readTable<AdhocAnnouncementData>(member["AdHocAnnouncement"]);
    // Emptiness is tested before the filter: a reply without rows keeps the old list, but one
    // whose rows are all banned empties it.
    if (!luck.empty()) {
        std::erase_if(luck,
                      [](const AdhocAnnouncementData& news) { return StaticResManager::IsBanWord(news.PlayerName); });
        std::reverse(luck.begin(), luck.end());
        state.AdHocAnnouncementDataList = std::move(luck);
    }
    // Without this section the earlier texts stay.
    if (const Json urgent = member["UrgentAnnouncement"]) {
        state.UrgentAnnouncementDataList.clear();
        for (const Json& text : urgent) state.UrgentAnnouncementDataList.push_back(text.text());
    }
    return true;
}

bool CmdGetMailOverview::ReadJsonResult(const Json& member)
{
    ReadFields::read(member, *this);
    account().mailCountHist = Result().MailCount;
    return true;
}
