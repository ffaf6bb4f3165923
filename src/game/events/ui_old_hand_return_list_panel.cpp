/*
 * Lists the prizes of one track for returning players, either missions, login days or payments,
 * and lets them be claimed. SetupPage turns the page type into a track; ReloadDisplay fills the
 * rows from that ReturnTrack and runs again when one of the followed records changes. A row claims
 * its prize with the command of its track. For a mission not yet reached it offers a way there
 * instead, which the list panel checks and passes on to UIEventCenterPanel.
 */
#include "engine/data/stable_sort.h"
#include "engine/render/texture.h"
#include "engine/text/format.h"
#include "engine/ui/image.h"
#include "engine/ui/scroll_view.h"
#include "game/account/alone.h"
#include "game/account/battles/boss_event_data.h"
#include "game/account/claims.h"
#include "game/account/events/activity_records.h"
#include "game/account/events/return_tracks.h"
#include "game/account/follow.h"
#include "game/account/inventory_net.h"
#include "game/account/runtime_data_manager.h"
#include "game/account/server_clock.h"
#include "game/events/ui_event_center_panel.h"
#include "game/net/commands/event_commands.h"
#include "game/net/guild_manager.h"
#include "game/prizes/claim_row.h"
#include "game/ui/framework/row_list.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/scroll_rect_extensions.h"
#include "game/ui/widgets/way_button.h"
#include "texts/PopupText.h"
#include "texts/UIText.h"

static bool isPeriodOpen()
{
    // An end time that can't be read counts as closed, and so does the exact moment of the end.
    const std::optional<Date> end = readServerDate(account().oldHandStatusInfo.ValidPeriodEndTime);
    return end && serverTime() < *end;
}

static std::string nameOfMission(int id)
{
    // The order follows the mission ids, which count from 1: id 1 is the first name, id 7 the
    // last. Other ids give an empty title.
    static const TextName<> NAMES[] = {UIText::RETURN_EVENT_FRONT, UIText::RETURN_STORY,      UIText::RETURN_CROSS_BOSS,
                                       UIText::RETURN_WORLD_BOSS,  UIText::RETURN_SUPPLY_RUN, UIText::RETURN_OPEN_EGG,
                                       UIText::RETURN_SAY_HELLO};
    return id >= 1 && id <= int(std::size(NAMES)) ? say(NAMES[id - 1]) : "";
}

static int levelFor(int mission)
{
    // Used both for the label of the way button and for the check in OnGoBtnPress, so that the two
    // agree. 0 stands for no level limit.
    return mission == ReturnMission::SPECIAL_EVENT || mission == ReturnMission::CROSS_BOSS ? 15 : 0;
}

// ---- a prize of one of the three lists

class UIOldHandReturnSlot : public ClaimRow {
public:
    void SetupSlot(const ReturnTrack& track, const PrizeTier& tier)
    {
        m_Track = track.kind;
        // The row keeps its own copy of the tier, because the list it comes from is local to
        // ReloadDisplay.
        m_Tier = tier;
        const bool isReached = track.isReached(tier), isTaken = track.isTaken(tier);
        const bool isMission = m_Track == ReturnTrack::MISSIONS;
        ShowPrizes(tier.ResourceDatas);
        if (isMission) {
            // A mission counts as a single step, so its progress is either 0/1 or 1/1.
            ShowTitle(nameOfMission(tier.GroupId), format("({0}/{1})", isReached ? 1 : 0, 1));
            ShowState(isReached, isTaken, " ");
        } else if (m_Track == ReturnTrack::DAYS) {
            ShowTitle(say(UIText::RETURN_DAYS, tier.Requirement));
            ShowState(isReached, isTaken,
                      format("<color=red>{0}</color> / {1}", account().oldHandStatusInfo.LoginCount, tier.Requirement));
        } else {
            // Both amounts are divided by 100 for display, dropping the rest: a requirement of 600
            // shows as 6, and payments of 550 show as 5. The minimum keeps later payments from
            // showing more than 6/6. Whether the tier is reached comes from the track, not from
            // these rounded numbers.
            const int wanted = tier.Requirement / 100;
            const int paid = std::min(wanted, account().oldHandStatusInfo.PaymentCount / 100);
            ShowTitle(format("{0} {1}", wanted, say(UIText::YUAN)), format("({0}/{1})", paid, wanted));
            ShowState(isReached, isTaken, format("<color=red>{0}</color>/{1}", paid, wanted));
        }
        m_GoToBtn->setOn(isMission && !isReached);
        nameWay(*m_GoToBtn, levelFor(tier.GroupId));
    }
    void OnGetBtnPress() override
    {
        // The functions below capture these copies and not the row, since a reload may give the
        // row another tier before they run.
        const int id = m_Tier.GroupId, day = m_Tier.Requirement;
        // Asked at the press, because the period may end while the list is open.
        if (!isPeriodOpen())
            popups().Confirm(say(PopupText::EVENT_OVER));
        else if (m_Track == ReturnTrack::MISSIONS)
            Claim(Sending<CmdOldHandRewardMission>{{.MissionId = id}}, [id] {
                // A mission has its own Rewarded field, while the other two tracks mark a claim
                // under a Feature, by day or by group id.
                Alone::Change(account().oldHandReturnMissionGroup, id, [](auto& mission) { mission.Rewarded = 1; });
            });
        else if (m_Track == ReturnTrack::DAYS)
            Claim(Sending<CmdOldHandRewardLogin>{{.LoginDay = day}},
                  [day] { Alone::MarkClaimed(Feature::OLD_HAND_LOGIN, day); });
        else
            Claim(Sending<CmdOldHandRewardPayment>{{.GroupId = id}},
                  [id] { Alone::MarkClaimed(Feature::OLD_HAND_PAYMENT, id); });
    }
    // Defined further down, because its body needs the complete UIOldHandReturnListPanel.
    void OnGoToBtnPressed();

private:
    ReturnTrack::Kind m_Track = ReturnTrack::MISSIONS;
    PrizeTier m_Tier;

    Ref<SceneObject> m_GoToBtn;

    DESCRIBED(UIOldHandReturnSlot, ClaimRow)
};
DESCRIBE(UIOldHandReturnSlot)
{
    FIELDS(m_GoToBtn);
    OPERATIONS(OnGoToBtnPressed);
}

// ---- the page of all three

class UIOldHandReturnListPanel : public Component {
public:
    void SetupPage(int type)
    {
        // The page types from ReturnMissionEventPanel on must keep the order of ReturnTrack::Kind:
        // that type itself gives kind 0, the following one kind 1.
        // UIOldHandReturnPanel::OnSlotBtnPress does the reverse.
        m_Track = ReturnTrack::Kind(type - int(EventCenterPanelType::ReturnMissionEventPanel));
        const auto& setting = state().OldHandReturnSettingData;
        // Missions have no banner, nor does any track without settings; the empty texture then
        // hides the picture.
        const Ref<Texture> banner = !setting                           ? Ref<Texture>()
                                    : m_Track == ReturnTrack::DAYS     ? setting->BannerDayGift
                                    : m_Track == ReturnTrack::PAYMENTS ? setting->BannerPayment
                                                                       : Ref<Texture>();
        m_EventImage->setTexture(banner);
        show(m_EventImage, bool(banner));
        const Date end = dateOrPast(account().oldHandStatusInfo.ValidPeriodEndTime);
        write(m_EventTime, say(UIText::RETURN_UNTIL, end.month(), end.day(), end.hour(), end.minute()));
        ReloadDisplay();
        // Scrolls here and not in ReloadDisplay, so that a reload after a claim doesn't send the
        // player back to the top.
        ScrollRectExtensions::ScrollToTop(*m_ScrollGrid);
    }
    void OnGoBtnPress(int mission);

protected:
    void created() override
    {
        follow(this, &UIOldHandReturnListPanel::ReloadDisplay, account().recordSimpleGroup, account().oldHandStatusInfo,
               account().oldHandReturnMissionGroup);
    }

private:
    void ReloadDisplay()
    {
        const ReturnTrack& track = ReturnTrack::of(m_Track);
        std::vector<PrizeTier> tiers;
        // Once the period is over the list stays empty, and no rows are shown.
        if (isPeriodOpen()) tiers = track.tiers();
        // False sorts before true, so prizes still to be taken come first, each group by
        // requirement. With day 1 taken and days 3 and 7 not, the order is 3, 7, 1. Equal
        // requirements keep the order of the track.
        const auto order = [&](const PrizeTier& tier) { return std::pair(track.isTaken(tier), tier.Requirement); };
        stableSort(tiers, [&](const PrizeTier& a, const PrizeTier& b) { return order(a) < order(b); });
        m_SlotObjList->Fill<UIOldHandReturnSlot>(
            tiers, [&](UIOldHandReturnSlot& slot, const PrizeTier& tier) { slot.SetupSlot(track, tier); });
    }

    ReturnTrack::Kind m_Track = ReturnTrack::MISSIONS;

    Ref<UILabel> m_EventTime;
    Ref<UIPicture> m_EventImage;
    Ref<RowList> m_SlotObjList;
    Ref<UIScrollView> m_ScrollGrid;
    std::vector<std::string> m_MissionGoFunction; // where each mission is done; see UIMiddlePanel::GoTo

    DESCRIBED(UIOldHandReturnListPanel, Component)
};
DESCRIBE(UIOldHandReturnListPanel)
{
    FIELDS(m_EventTime, m_EventImage, m_SlotObjList, m_ScrollGrid, m_MissionGoFunction);
    OPERATIONS(SetupPage);
}

void UIOldHandReturnSlot::OnGoToBtnPressed()
{
    // The row has to sit below the list panel, as the result is used without a check.
    object().getAbove<UIOldHandReturnListPanel>()->OnGoBtnPress(m_Tier.GroupId);
}

void UIOldHandReturnListPanel::OnGoBtnPress(int mission)
{
    // Mission 1 uses the first entry. A mission for which the list has no entry gets the popup for
    // things not implemented.
    if (mission < 1 || mission > int(m_MissionGoFunction.size())) return popups().PopupNotImplemented();
    // The guild answer may come after this method has returned, so the function below captures the
    // string by value.
    const std::string& way = m_MissionGoFunction[size_t(mission - 1)];
    const auto& special = state().SpecialEventStageData;
    const auto& crossBoss = state().XServerBossEventData;
    const auto& worldBoss = state().WorldBossSeasonDetail;
    // Each of these missions depends on an event of its own. Missing data means over for the two
    // bosses, but not for the special event.
    const bool isOver =
        (mission == ReturnMission::SPECIAL_EVENT && special && special->isEventOpen(serverTime()) != WINDOW_OPEN) ||
        (mission == ReturnMission::CROSS_BOSS && (!crossBoss || crossBoss->Id <= 0)) ||
        (mission == ReturnMission::WORLD_BOSS && (!worldBoss || worldBoss->Id < 1));
    // The event is checked before the level, so nobody is told to reach level 15 for something
    // that has ended. Without online mode the guild isn't asked about, and the supply run goes
    // straight to its way.
    if (isOver)
        popups().Confirm(say(PopupText::EVENT_OVER));
    else if (player().Level < levelFor(mission))
        popups().Confirm(say(PopupText::OPENS_AT_LEVEL, levelFor(mission)));
    else if (mission == ReturnMission::GUILD_SUPPLY && GameConfig::EnableOnlineMode)
        GuildManager::I()->GetMyGuildDetail({this, [this, way](bool isMember) { // a guild may have just let him in
                                                 if (isMember)
                                                     object().getAbove<UIEventCenterPanel>()->GoTo(way);
                                                 else
                                                     popups().Confirm(say(PopupText::NO_GUILD));
                                             }});
    else
        object().getAbove<UIEventCenterPanel>()->GoTo(way);
}
