/*
 * Fills the home screen: the team on its platforms, the marks on the buttons and the timed events.
 * Changes of the account and a regular renewal arrive at OnAccountChanged, which starts one
 * UpdateAtEndOfFrame however many come within a frame; that task calls UpdateDisplay, which goes
 * through all parts anew. The marks come mostly from HubDots, the rest from the account and the
 * server's records. The resting places of the platforms are noted in created, before ShowTeam
 * moves anything.
 */
#include "game/hub/ui_index_panel.h"

#include "engine/math/vector.h"
#include "engine/render/camera.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/ui/rect.h"
#include "game/account/battles/boss_event_data.h"
#include "game/account/events/event_records.h"
#include "game/account/follow.h"
#include "game/account/inventory_net.h"
#include "game/account/runtime_data_manager.h"
#include "game/account/server_clock.h"
#include "game/battle/models/ui_char_model_rt_loader.h"
#include "game/core/config/game_config.h"
#include "game/hub/game_modes.h"
#include "game/hub/hub_dots.h"
#include "game/hub/ui_main_menu_top_bar.h"
#include "game/net/commands/background_commands.h"
#include "game/net/commands/player_commands.h"
#include "game/net/http_command_executer.h"
#include "game/net/renew_every.h"
#include "game/tables/stages/stage_info.h"
#include "game/tables/units/pilot_info.h"
#include "game/tables/units/unit_info.h"
#include "game/ui/framework/ui_fade_panel.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/record_heads.h"
#include "game/ui/widgets/ui_char_element_type.h"
#include "game/ui/widgets/ui_char_rare_image.h"

DESCRIBE(UIIndexPanel)
{
    FIELDS(m_TeamPlatformPos, m_TeamSlotModel, m_TeamSlotObjs, m_TeamName, m_TeamLevels, m_TeamElementTypes,
           m_TeamPilots, m_TeamTarvexRedPoints, m_TarvexNewIcon, m_TarvexUnlockIcon, m_PilotNewIcon, m_PilotUnlockIcon,
           m_ShipNewIcon, m_ShipUnlockIcon, m_LoginBonusNewIcon, m_DrawEggNewIcon, m_MailNewIcon, m_MissionNewIcon,
           m_ActivityNewIcon, m_FriendNewIcon, m_GuildNewIcon, m_EventCenterRedPoint, m_SevenDayEventBtn,
           m_SevenDayEventNewIcon, m_OnlinePresentNewIcon, m_OnlinePresentCountDown, m_VipGiftBtn, m_LvUnlockBtn,
           m_LvUnlockImage, m_LvUnlockLevelTxt, m_LvUnlockSripteList, m_TimedGiftBtn, m_TimedGiftText, m_SearchRedPoint,
           m_SearchEffect, m_EventBattleFrontBtn, m_EventBFIcon, m_ShopEventGiftBtn, m_WorldBossBtn, m_ServerBossBtn,
           m_WorldBossCountDown, m_ServerBossCountDown, m_RedPocketEventBtn, m_RedPocketRedPoint, m_OldHandEventBtn,
           m_OldHandEventCountDown, m_StagePanel, m_StageGift);
    // May be left unset, which is why enabled checks it before sending to it.
    OPTIONAL_FIELDS(m_MainSceneTutorPanel);
    OPERATIONS(OnShowPanelPressed, OnChallengeStageBtnPressed, OnShowFriendPanelPressed, OnGuildBtnPressed,
               OnGuildWarBtnPressed, OnTimedEventPanelBtnPress, OnWorldBossBtnPress, OnEventBattleFrontBtnPress,
               OnServerBossBtnPress, OnTimedGiftBtnPress, OnRedPocketBtnPress, OnOldHandBtnPress,
               OnPickOnlinePresentPressed, OnLvUnlockBtnPressed, DebugBtnPress, OpenTarvexLevelUp_One,
               OpenTarvexLevelUp_Two, OpenTarvexLevelUp_Three, OnCenterTarvexBtnPress, OnLeftTarvexBtnPress,
               OnRightTarvexBtnPress);
}
DESCRIBE_AS(UIIndexPanel::Unlock, "UIIndexPanel.Unlock", __COUNTER__) { FIELDS(level, sprite); }

// ---- coming and going

void UIIndexPanel::created()
{
    follow(this, &UIIndexPanel::OnAccountChanged, player(), account().partyGroup, account().mainMissionGroup,
           account().dailyMissionGroup, account().newbieDailyMissionGroup);
    // ShowTeam reckons from these resting places. If it started from the current ones, each update
    // with a large machine would push the platforms further away.
    for (const Ref<SceneObject>& platform : m_TeamPlatformPos)
        m_TeamPlatformVector.push_back(platform->localPosition());
}

void UIIndexPanel::enabled()
{
    constexpr int GIFT_STAGE = 10406;
    start(CheckDisplayDrawEggHints());
    start(CheckDisplayOnlinePresentHints());
    // Sets the flag and starts the task directly. Through OnAccountChanged nothing would start if
    // the flag were still true from an earlier showing.
    m_WillUpdate = true;
    start(UpdateAtEndOfFrame());
    start(renewEvery(60, {this, &UIIndexPanel::OnAccountChanged})); // meals and guild events begin and end
    if (UIMainMenuTopBar* bar = UIMainMenuTopBar::Instance()) bar->SetHouseBarPos(true);
    m_StageGift->setOn(!account().IsStageWon(GIFT_STAGE));
    if (m_MainSceneTutorPanel) m_MainSceneTutorPanel->send("CheckNeedTutorial");
}

void UIIndexPanel::started()
{
    // Dates the last check back by a whole interval, so that the first CheckNewMailUpdate does not
    // have to wait for one.
    m_LastCheckMailTime = serverTime() - Span::ofSeconds(MAIL_CHECK_INTERVAL);
    // Asks the server only if the player has an invite code and no records of it are here yet.
    if (player().InviteCode > 0 && state().InviteCodeRecordList.empty())
        HttpCommandExecuter::ExcuteCmd(std::make_shared<CmdLoadInviteCodeDetail>());
}

void UIIndexPanel::disabled()
{
    if (UIMainMenuTopBar* bar = UIMainMenuTopBar::Instance()) bar->SetHouseBarPos(false);
}

void UIIndexPanel::OnAccountChanged()
{
    // Merges changes: of five in one frame, the first finds false and starts the task, and the
    // other four find true and do nothing.
    if (!std::exchange(m_WillUpdate, true)) start(UpdateAtEndOfFrame());
}

Task UIIndexPanel::UpdateAtEndOfFrame()
{
    co_await endOfFrame();
    // Cleared before the update, so that a change raised while it runs can start another one
    // instead of being lost.
    m_WillUpdate = false;
    UpdateDisplay();
}

// ---- what is shown

void UIIndexPanel::UpdateDisplay()
{
    ShowTeam();
    ShowRosters();
    m_LoginBonusNewIcon->setOn(account().statusInfo.CanPickDayGift());
    CheckNewMailUpdate();
    m_MissionNewIcon->setOn(HubDots::Missions());
    m_ActivityNewIcon->setOn(HubDots::Activities());
    m_FriendNewIcon->setOn(HubDots::Friends());
    CheckSevenDayEvent();
    CheckSearchRedPoint();
    m_GuildNewIcon->setOn(HubDots::CheckGuildNewIcon());
    m_VipGiftBtn->setOn(HubDots::VipGift());
    ShowNextUnlock();
    ShowDrawEgg();
    CheckTimedGift();
    ShowEventBattleFront();
    ShowEventGift();
    ShowWorldBoss();
    ShowServerBoss();
    CheckOldEventOpen();
    ShowRedPackets();
    m_EventCenterRedPoint->setOn(HubDots::CheckEventCenterRedPoint());
}

void UIIndexPanel::ShowTeam()
{
    const auto party = account().GetCurrentPartyInfo();
    // Without a party the slots and platforms keep what they last showed.
    if (!party) return;
    bool isBig = false;
    for (size_t i = 0; i < 3; ++i) {
        const auto unit = account().GetUnitInfo(party->EnumCharInfoId()[i]);
        const auto pilot = account().GetPilotInfo(party->EnumPilotInfoId()[i]);
        UpdateTeamSlot(i, unit.get(), pilot.get());
        // One large machine in any slot is enough to move the whole team.
        isBig |= unit && unit->charInfo() && unit->charInfo()->IsBigTarvex;
    }
    // A large machine takes the team a step back, and the others aside.
    constexpr float BACK = 4, ASIDE[] = {0, 1.5f, -1.5f};
    for (size_t i = 0; i < m_TeamPlatformPos.size(); ++i) {
        Vector3 place = m_TeamPlatformVector[i];
        // With a large machine, a platform resting at x 2, z 0 in slot 1 goes to x 3.5, z -4. Slot
        // 0 only steps back, as does any platform beyond the third.
        if (isBig) place += Vector3(i < 3 ? ASIDE[i] : 0, 0, -BACK);
        m_TeamPlatformPos[i]->setLocalPosition(place);
    }
    // Must come after the platforms have moved, because the plates are placed by where these now
    // appear on the screen.
    HangPlates();
}

// Each hangs before its machine, however far away that stands, and clear of the buttons in the corner.
void UIIndexPanel::HangPlates()
{
    constexpr Vector3 FRONT{0, 0, 0.25f};
    constexpr float CORNER = 362; // the buttons, a gap and half a plate
    const Camera* eye = Camera::main();
    const UIRect* home = UIRect::of(object());
    // Without a main camera or a rect of its own the panel leaves all plates where they are. The
    // shorter of the two lists sets the end.
    for (size_t i = 0; eye && home && i < std::min(m_TeamSlotObjs.size(), m_TeamPlatformPos.size()); ++i) {
        // The point before the machine is turned with its platform, then taken from the world to
        // the screen and from there into the panel's own coordinates.
        const Vector2 onScreen(
            eye->toScreen(m_TeamPlatformPos[i]->position() + m_TeamPlatformPos[i]->rotation() * FRONT));
        Vector2 place;
        // A point that cannot be converted leaves its plate at the old place.
        if (!UICanvas::toLocal(*home, onScreen, place)) continue;
        // Measured from the middle of the panel: a width of 1280 gives 640 - 362 = 278, so a plate
        // at 300 is drawn in to 278 and one at -300 to -278.
        const float most = home->width() / 2 - CORNER;
        place.x = std::clamp(place.x, -most, most);
        UIRect::of(*m_TeamSlotObjs[i])->setAnchoredPosition(place);
    }
}

void UIIndexPanel::UpdateTeamSlot(size_t index, const NetUnitInfo* unit, const NetPilotInfo* pilot)
{
    // The lists of names, levels, elements, pilots and red points must be as long as these two,
    // since the same index is used for them.
    if (index >= m_TeamSlotObjs.size() || index >= m_TeamSlotModel.size()) return;
    const CharInfo* info = unit ? unit->charInfo() : nullptr;
    m_TeamSlotObjs[index]->setOn(info);
    show(m_TeamSlotModel[index], info);
    // An empty slot is switched off as a whole, so only the pilot's picture is cleared and the old
    // texts stay unseen.
    if (!info) return showPicture(*m_TeamPilots[index], nullptr);
    m_TeamSlotModel[index]->SetCharInfo(unit->charInfo());
    m_TeamName[index]->setText(info->DisplayName());
    m_TeamElementTypes[index]->SetByElementType(info->defaultDamageElementType);
    m_TeamLevels[index]->setText(std::to_string(unit->Level));
    m_TeamTarvexRedPoints[index]->setOn(HubDots::CheckTarvexIconNew(*unit));
    // A slot without a pilot, or with one missing from the tables, passes null in place of a
    // picture.
    showPicture(*m_TeamPilots[index], pilot && pilot->pilotInfo() ? &pilot->pilotInfo()->headIconRef : nullptr);
}

void UIIndexPanel::ShowRosters()
{
    const auto mark = [](const HubDots::Roster& roster, const Ref<SceneObject>& unlock,
                         const Ref<SceneObject>& improve) {
        // Of the two icons at most one is lit: when something can be unlocked, the improvement
        // stays dark even if the roster reports both.
        unlock->setOn(roster.canUnlock);
        improve->setOn(roster.canImprove && !roster.canUnlock);
    };
    mark(HubDots::Units(), m_TarvexUnlockIcon, m_TarvexNewIcon);
    mark(HubDots::Pilots(), m_PilotUnlockIcon, m_PilotNewIcon);
    mark(HubDots::Ships(), m_ShipUnlockIcon, m_ShipNewIcon);
}

void UIIndexPanel::CheckNewMailUpdate()
{
    // Used twice: at once with the count already known, and again when the overview has been
    // fetched.
    const auto show = [this] { m_MailNewIcon->setOn(account().mailCountHist > 0); };
    show();
    if ((serverTime() - m_LastCheckMailTime).totalSeconds() < MAIL_CHECK_INTERVAL) return;
    // The time is noted even if mails are already here and no request goes out, so the next look
    // comes a full interval later either way.
    m_LastCheckMailTime = serverTime();
    if (account().mailGroup.GetNetObjectCount() == 0)
        HttpCommandExecuter::ExcuteCmd(std::make_shared<CmdGetMailOverview>(), {this, show});
}

void UIIndexPanel::CheckSevenDayEvent()
{
    const bool isOn = today().IsFirstWeek();
    m_SevenDayEventBtn->setOn(isOn);
    if (isOn) m_SevenDayEventNewIcon->setOn(HubDots::SevenDays());
}

void UIIndexPanel::CheckSearchRedPoint()
{
    // Asked once for both objects. A glowing mark lights the red point and the effect, a plain one
    // only the red point.
    const HubDots::Mark mark = HubDots::Modes();
    m_SearchRedPoint->setOn(mark != HubDots::Mark::NONE);
    m_SearchEffect->setOn(mark == HubDots::Mark::GLOWING_DOT);
}

int UIIndexPanel::NextUnlock(int level) const
{
    // Takes the first entry above the level, so the list must be sorted by rising level. With 5,
    // 10 and 20, level 10 gives 20, and level 20 gives 0 for none.
    const auto next =
        std::ranges::find_if(m_LvUnlockSripteList, [level](const Unlock& unlock) { return unlock.level > level; });
    return next == m_LvUnlockSripteList.end() ? 0 : next->level;
}

void UIIndexPanel::ShowNextUnlock()
{
    // Finds the entry again by its level. The 0 that stands for none must match no entry, so no
    // unlock may have level 0; then the button is hidden.
    const auto next = std::ranges::find(m_LvUnlockSripteList, NextUnlock(player().Level), &Unlock::level);
    m_LvUnlockBtn->setOn(next != m_LvUnlockSripteList.end());
    if (next == m_LvUnlockSripteList.end()) return;
    m_LvUnlock_DisplayingLevel = next->level;
    m_LvUnlockImage->setSprite(next->sprite);
    m_LvUnlockLevelTxt->setText(std::to_string(next->level));
}

void UIIndexPanel::ShowDrawEgg()
{
    if (account().GetItemQty(GameConfig::GCoinTicket_ItemID) >= 1 ||
        account().GetItemQty(GameConfig::PiboCoinTicket_ItemID) >= 1)
        m_DrawEggNewIcon->setOn(true);
}

void UIIndexPanel::ShowEventBattleFront()
{
    const auto event = state().SpecialEventStageData;
    // The same test decides the icon and the button, so the icon is set only from an event that is
    // open now.
    const bool isOpen = event && event->isEventOpen(serverTime()) == WINDOW_OPEN;
    if (isOpen) m_EventBFIcon->SetByRare(event->SeriesIndex + 1);
    m_EventBattleFrontBtn->setOn(isOpen);
}

void UIIndexPanel::ShowEventGift()
{
    // One gift that has not ended is enough; gifts already over may remain in the list.
    m_ShopEventGiftBtn->setOn(std::ranges::any_of(
        state().EventGiftDataList, [](const EventGiftData& gift) { return dateOrPast(gift.EndTime) > serverTime(); }));
}

void UIIndexPanel::ShowWorldBoss()
{
    // A record with an Id below 1 counts as no season, just like a missing one. The countdown is
    // set up only when there is a season to read it from.
    const bool isOn = state().WorldBossSeasonDetail && state().WorldBossSeasonDetail->Id >= 1;
    m_WorldBossBtn->setOn(isOn);
    if (isOn) SetupSeasonTime();
}

void UIIndexPanel::ShowServerBoss()
{
    const bool isOn = state().XServerBossEventData && state().XServerBossEventData->Id >= 1;
    // Hidden first when no event is on, so SetupTime_ServerBoss is called only with a record
    // present.
    m_ServerBossBtn->setOn(isOn);
    if (isOn) SetupTime_ServerBoss();
}

void UIIndexPanel::ShowRedPackets()
{
    const auto& entries = state().EventCenterDataList;
    // Only the first entry of this type is looked at, and whether it runs decides about the
    // button.
    const auto packets = std::ranges::find(entries, nameOf(EventCenterData::Type::EventRedPack),
                                           [](const auto& entry) -> const std::string& { return entry->ActivityType; });
    m_RedPocketEventBtn->setOn(packets != entries.end() && (*packets)->IsRunning());
    // Depends on the packets the player holds, not on whether the event runs.
    m_RedPocketRedPoint->setOn(account().GetItemQty(GameConfig::RED_POCKET_ITEM_ID) >= 1);
}

void UIIndexPanel::PlayModelAnimation(size_t index)
{
    // UpdateTeamSlot switches off the object of an empty slot, so a slot without a machine is
    // passed over here, as is an index beyond the lists.
    if (index < m_TeamSlotObjs.size() && index < m_TeamSlotModel.size() && m_TeamSlotObjs[index]->isActive())
        m_TeamSlotModel[index]->ModelAnimation();
}
