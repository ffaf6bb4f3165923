/*
 * Picks the crew for a guild supply voyage and shows how long it will take. Each unit saves
 * seconds according to its level, and Whole turns the sum into the duration used both for the
 * display and for the arrival time in Send. UpdateDetailBoxes must run first, since Whole and Send
 * read m_SelectData without a null check.
 */
#include "game/guild/ui_select_res_tarvex_panel.h"

#include "engine/text/format.h"
#include "game/account/inventory_net.h"
#include "game/account/server_clock.h"
#include "game/net/commands/guild_activity_commands.h"
#include "game/net/sending.h"
#include "game/tables/guild_info.h"
#include "game/team/team_list.h"
#include "game/team/team_page.h"
#include "game/ui/framework/ui_middle_panel.h"
#include "game/ui/widgets/parts.h"
#include "texts/UIText.h"

DESCRIBE(UISelectResTarvexPanel)
{
    FIELDS(m_Page, m_TotalTimeText, m_TimeText);
    OPERATIONS(OnStartGetResourcesBtnPress);
}

void UISelectResTarvexPanel::UpdateDetailBoxes(Ref<GuildSupplyInfo> info)
{
    // Set before the page opens, because a change reported by the page leads through ShowTime to
    // this data.
    m_SelectData = std::move(info);
    m_Page->changed = {this, &UISelectResTarvexPanel::ShowTime};
    m_Page->Open({.kind = SelectGridPanelType::Resources});
}

static int savedBy(int unitId) // in seconds
{
    const auto unit = account().GetUnitInfo(unitId);
    // An id for which the account has no unit saves nothing.
    return unit ? GameConfig::GetResouresTarvexLevelTimeScale(unit->Level) : 0;
}

Span UISelectResTarvexPanel::Whole() const
{
    int saved = 0;
    for (const UnitPilotObj& member : m_Page->team) saved += savedBy(member.tarvexId);
    // Savings are summed first and applied once: units saving 60 and 90 seconds pass 150 to
    // Duration.
    return Span::ofSeconds(m_SelectData->Duration(saved));
}

void UISelectResTarvexPanel::ShowTime()
{
    const Span whole = Whole();
    write(m_TotalTimeText, say(UIText::VOYAGE_TIME, whole.hours(), whole.minutes(), whole.seconds()));
    // Runs over the labels, not the team, so labels of empty seats get hidden. A saving of 3725
    // seconds reads 01:02:05.
    for (size_t seat = 0; seat < m_TimeText.size(); ++seat) {
        const Span saved = Span::ofSeconds(seat < m_Page->team.size() ? savedBy(m_Page->team[seat].tarvexId) : 0);
        show(m_TimeText[seat], seat < m_Page->team.size());
        write(m_TimeText[seat], format("{0:D2}:{1:D2}:{2:D2}", saved.hours(), saved.minutes(), saved.seconds()));
    }
}

void UISelectResTarvexPanel::OnStartGetResourcesBtnPress() { start(Send()); }

Task UISelectResTarvexPanel::Send()
{
    std::vector<int> crew = TeamList(m_Page->team).Units();
    // Guarantees three entries for the indexing below: a lone unit 7 becomes 7, 0, 0, and anything
    // past the third is cut.
    crew.resize(3);
    Sending<CmdGuildSupplyStart> go;
    go->SupplyTypeId = m_SelectData->supplyTypeId;
    go->CharInfoIdA = crew[0];
    go->CharInfoIdB = crew[1];
    go->CharInfoIdC = crew[2];
    co_await go.send([&] {
        const auto run = std::make_shared<NetGuildSupplyInfo>();
        run->SupplyTypeId = m_SelectData->supplyTypeId;
        run->CharInfoIdA = crew[0], run->CharInfoIdB = crew[1], run->CharInfoIdC = crew[2];
        run->SupplyResource = 100;
        run->ArriveTime = (Date::now() + Whole()).text();
        account().guildSupplyInfoGroup.UpdateNetObject(run);
    });
    if (!go.refused()) UIMiddlePanel::Instance()->BackToLastPanel();
}
