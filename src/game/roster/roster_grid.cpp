/*
 * Fills grids with the members a player owns or still lacks, for four kinds of collection. Each
 * ReloadDisplay picks the kind, gathers the members with a list of sort values for each, and
 * passes them to Fill, which sorts them, builds the boxes and connects the taps. Reloads come from
 * changes in the account, from the end of the fade-in and from the sort popup. The sort and
 * element choices are not kept here but read from GameConfigManager at each reload.
 * UIShipListGroup switches between two pages and passes the fade messages on to both.
 */
#include "engine/object/scene_object.h"
#include "game/account/follow.h"
#include "game/account/inventory_net.h"
#include "game/account/roster/improvements.h"
#include "game/core/config/character_kinds.h"
#include "game/core/config/game_config_manager.h"
#include "game/core/text/say.h"
#include "game/roster/member_browser.h"
#include "game/roster/ui_char_select_box.h"
#include "game/tables/ships/ship_captain_info.h"
#include "game/tables/ships/ship_info.h"
#include "game/tables/static_res_manager.h"
#include "game/tables/units/pilot_info.h"
#include "game/tables/units/unit_info.h"
#include "game/team/member_records.h"
#include "game/ui/framework/row_list.h"
#include "game/ui/framework/ui_guild_sort_popup.h"
#include "game/ui/framework/ui_middle_panel.h"
#include "game/ui/widgets/parts.h"
#include "texts/PanelTitleText.h"

#include <algorithm>

// A collection as a grid of its members. A tap opens the screen of one of them, where one browses through all that are
// shown. The grid is there as long as its screen can be used, and follows the account.
class RosterGrid : public Component {
public:
    // ---- messages of UIFadePanel
    void FadeInFinish();
    void FadeOutStart();

    virtual void ReloadDisplay() = 0;

protected:
    using Order = std::vector<int>; // values to sort by, the most important first; higher ones come first
    // Pairs the sort values with a plain pointer to the table entry. The pointer owns nothing, so
    // the entry has to outlive the filling of the grid.
    template<class Info>
    using Places = std::vector<std::pair<Order, const Info*>>;
    template<class Info>
    void Fill(Places<Info> places);

    void created() override;

    // Set for each grid in its description, so one class serves all four collections. It selects
    // the source of the members and the screen that a tap opens.
    CharacterPanelType m_IsPilotList = CharacterPanelType::Tarvex; // whose collection

private:
    Ref<SceneObject> m_Title;
    Ref<SceneObject> m_Nobody; // shown when the grid is empty
    Ref<RowList> m_Grid;

    DESCRIBED(RosterGrid, Component)
};

// The members that the player has, sorted as he has chosen. This grid also sets the title of the screen.
class UICharacterPanel : public RosterGrid {
public:
    void ReloadDisplay() override;
    void OnSortBtnPress();

protected:
    void enabled() override;

private:
    template<class Record>
    void Show(const std::vector<std::shared_ptr<Record>>& records);

    Ref<UIGuildSortPopup> m_SortPopup;

    DESCRIBED(UICharacterPanel, RosterGrid)
};

// The members that the player doesn't have; first those that he can unlock now.
class UICharacterUnlockViewPanel : public RosterGrid {
public:
    void ReloadDisplay() override;

private:
    template<class Info>
    void Show();

    DESCRIBED(UICharacterUnlockViewPanel, RosterGrid)
};

// Ships and captains behind two buttons. Remembers which one was chosen.
class UIShipListGroup : public Component {
public:
    void OnShipBtnPress() { Show(true); }
    void OnShipCaptainBtnPress() { Show(false); }
    void FadeInFinish();
    void FadeOutStart();

protected:
    void enabled() override { Show(isShip); }

private:
    void Show(bool ships);

    Ref<SceneObject> m_ShipPanel, m_ShipCaptainPanel; // each with both grids
    Ref<SceneObject> m_ShipBtn, m_ShipCaptainBtn;     // the button of the page that is shown is hidden
    // Lives as long as the component, so enabled() brings back the page that was open last.
    bool isShip = true;

    DESCRIBED(UIShipListGroup, Component)
};

DESCRIBE(RosterGrid)
{
    FIELDS(m_IsPilotList, m_Title, m_Grid);
    OPTIONAL_FIELDS(m_Nobody);
    OPERATIONS(FadeInFinish, FadeOutStart);
}
DESCRIBE(UICharacterPanel)
{
    OPTIONAL_FIELDS(m_SortPopup);
    OPERATIONS(OnSortBtnPress);
}
DESCRIBE(UICharacterUnlockViewPanel) {}
DESCRIBE(UIShipListGroup)
{
    FIELDS(m_ShipPanel, m_ShipCaptainPanel, m_ShipBtn, m_ShipCaptainBtn);
    OPERATIONS(OnShipBtnPress, OnShipCaptainBtnPress, FadeInFinish, FadeOutStart);
}

// ---- both

void RosterGrid::created()
{
    // Every grid follows all four groups, whatever its own kind, so a change in any of them
    // rebuilds it.
    follow(this, &RosterGrid::ReloadDisplay, account().unitGroup, account().pilotGroup, account().shipGroup,
           account().shipCaptainGroup);
}

void RosterGrid::FadeInFinish()
{
    // Filled before it is shown, so that no outdated content appears. The reload also decides
    // whether the sign for an empty grid is on.
    ReloadDisplay();
    show(m_Grid, true);
    show(m_Title, true);
}

void RosterGrid::FadeOutStart()
{
    // The sign for an empty grid goes off here and comes back only through the next Fill.
    for (const Ref<SceneObject>& part : {m_Title, m_Nobody}) show(part, false);
    show(m_Grid, false);
}

// Sorts by comparing the value lists from left to right, so a later value counts only when all
// before it are equal: {5, 900, 2} stands before {5, 850, 4}. Lists of one kind must therefore
// keep the same order of values.
template<class Info>
void RosterGrid::Fill(Places<Info> places)
{
    std::ranges::sort(places, std::ranges::greater(), &Places<Info>::value_type::first);
    std::vector<int> shown;
    for (const auto& place : places) shown.push_back(place.second->InfoId());
    // Takes the sorted ids by value, because the local list is gone when a box is tapped. The
    // member screen thus browses in the order that the grid shows.
    const Callback<int> tapped(this, [this, shown](int id) { openMember(m_IsPilotList, id, shown); });
    m_Grid->Fill<UICharSelectBox>(places, [&](UICharSelectBox& box, const auto& place) {
        box.SetDisplayInfo(*place.second);
        box.onSelectBoxClicked = tapped;
    });
    show(m_Nobody, places.empty());
}

// ---- members that the player has

static const CharInfo* infoOf(const NetUnitInfo& unit) { return unit.charInfo(); }
// These overloads give each kind of record the same access to its table entry, which lets one
// template serve all kinds.
static const PilotInfo* infoOf(const NetPilotInfo& pilot) { return pilot.pilotInfo(); }
static const ShipInfo* infoOf(const NetShipInfo& ship) { return ship.shipInfo(); }
static const ShipCaptainInfo* infoOf(const NetShipCaptainInfo& captain) { return captain.shipCaptainInfo(); }

// The choices of the sort popup are quality, stars, power, rarity and level.
static int chosenOf(const std::array<int, 5>& choices, int choice)
{
    // Any choice outside 0 to 4 falls back to stars: 2 picks the power, while -1 or 7 picks the
    // star count.
    constexpr int STARS = 1;
    return choices[size_t(choice >= 0 && choice < 5 ? choice : STARS)];
}

// The player's choice leads and the fixed values after it settle ties. With choice 4, a unit of
// level 30 and power 900 starts with {30, 900}. The id is negated so that the lower one wins under
// descending order, and as it differs between units, the order does not shift from one reload to
// the next.
static std::vector<int> orderOf(const NetUnitInfo& unit)
{
    const int power = unit.GetBattlePoint(), rare = unit.charInfo()->rare;
    const int chosen =
        chosenOf({unit.Quality, unit.Star, power, rare, unit.Level}, GameConfigManager::I()->TarvexListSortType);
    return {chosen, power, unit.Quality, unit.Star, unit.Level, rare, -unit.CharInfoId};
}

static std::vector<int> orderOf(const NetPilotInfo& pilot)
{
    const int power = pilot.GetBattlePoint();
    const PilotInfo& info = *pilot.pilotInfo();
    // Pilots have no quality of their own, so `rare` takes that place among the choices and
    // `rareForDrawEgg` takes the place of rarity.
    const int chosen = chosenOf({info.rare, pilot.Star, power, info.rareForDrawEgg, pilot.Level},
                                GameConfigManager::I()->PilotListSortType);
    return {chosen, power, pilot.Star, pilot.Level, info.rare, info.rareForDrawEgg, -pilot.PilotInfoId};
}

// Ships and captains have a fixed order that ignores the choices of the sort popup.
static std::vector<int> orderOf(const NetShipInfo& ship)
{
    return {ship.Quality, ship.Level, ship.shipInfo()->rare, -ship.ShipInfoId};
}

static std::vector<int> orderOf(const NetShipCaptainInfo& captain)
{
    return {captain.Star, -captain.ShipCaptainInfoId};
}

// Machines of one element, when the player has chosen one.
static bool isWanted(const CharInfo& unit)
{
    // 0 stands for no filter. With 2, only units whose default element has the value 2 remain.
    const int element = GameConfigManager::I()->TarvexListElementSortType;
    return !element || int(unit.defaultDamageElementType) == element;
}
// Catches every other kind of member, for which the element filter does not count. For CharInfo
// the overload above is the better match.
static bool isWanted(const auto&) { return true; }

template<class Record>
void UICharacterPanel::Show(const std::vector<std::shared_ptr<Record>>& records)
{
    // The type of the table entry follows from the infoOf overload that fits the record, so a new
    // kind of record needs its own infoOf and orderOf.
    Places<std::remove_cvref_t<decltype(*infoOf(std::declval<Record>()))>> places;
    for (const auto& record : records) {
        const auto* info = infoOf(*record);
        // The entry is tested first, since isWanted and orderOf read from it. A record without a
        // table entry is left out.
        if (info && isOwned(record) && isWanted(*info)) places.emplace_back(orderOf(*record), info);
    }
    Fill(std::move(places));
}

void UICharacterPanel::ReloadDisplay()
{
    switch (m_IsPilotList) {
    case CharacterPanelType::Tarvex: return Show(account().unitGroup.GetNetObjectList());
    case CharacterPanelType::Pilot: return Show(account().pilotGroup.GetNetObjectList());
    case CharacterPanelType::Ship: return Show(account().shipGroup.GetNetObjectList());
    case CharacterPanelType::ShipCaptain: return Show(account().shipCaptainGroup.GetNetObjectList());
    }
}

void UICharacterPanel::enabled()
{
    // Indexed by the value of the panel type, so the titles have to stand in the order of that
    // enum.
    constexpr TextName<> TITLES[] = {PanelTitleText::HANGAR, PanelTitleText::PILOTS, PanelTitleText::DOCKS,
                                     PanelTitleText::CAPTAINS};
    UIMiddlePanel::ShowPanelTitle(true, say(TITLES[size_t(m_IsPilotList)]));
}

void UICharacterPanel::OnSortBtnPress()
{
    using enum UIGuildSortPopup::GuildSortPopupType;
    // The popup is optional, and without one the button does nothing. Every kind except pilots
    // opens it with the list type for machines.
    if (m_SortPopup)
        m_SortPopup->SetupSortPanel(m_IsPilotList == CharacterPanelType::Pilot ? PilotList : TarvexList,
                                    {this, &RosterGrid::ReloadDisplay});
}

// ---- members that he doesn't have

static std::vector<int> missingOrderOf(const CharInfo& unit)
{
    // A machine can have a record before it is owned; without one its power counts as 0. Being
    // ready to unlock turns into 1 or 0 and leads the list, so a ready machine stands before all
    // others, even those with a higher `sortOrderOverride`.
    const NetUnit record = recordOf(unit);
    return {Improvements::CanUnlock(unit),
            unit.sortOrderOverride,
            record ? record->GetBattlePoint() : 0,
            unit.initUnitAttrib.GetTotalBattlePoint(),
            unit.initQuality,
            unit.initStar,
            -unit.charInfoId};
}
static std::vector<int> missingOrderOf(const PilotInfo& pilot)
{
    // The same scheme with fewer values: ready ones first, then starting strength and stars, and
    // the lower id on a tie.
    return {Improvements::CanUnlock(pilot), pilot.initUnitAttrib.GetTotalBattlePoint(), pilot.initStar,
            -pilot.pilotInfoId};
}
static std::vector<int> missingOrderOf(const ShipInfo& ship)
{
    return {Improvements::CanUnlock(ship), ship.initQuality, ship.rare, -ship.shipInfoId};
}
static std::vector<int> missingOrderOf(const ShipCaptainInfo& captain)
{
    return {Improvements::CanUnlock(captain), captain.initStar, -captain.shipCaptainInfoId};
}

template<class Info>
void UICharacterUnlockViewPanel::Show()
{
    Places<Info> places;
    // Walks the whole table rather than the account, because a missing member may have no record
    // at all. Empty entries are skipped.
    for (const Ref<Info>& info : StaticResManager::GetInfoList<Info>())
        if (info && !isOwned(recordOf(*info))) places.emplace_back(missingOrderOf(*info), info.get());
    Fill(std::move(places));
}

void UICharacterUnlockViewPanel::ReloadDisplay()
{
    switch (m_IsPilotList) {
    case CharacterPanelType::Tarvex: return Show<CharInfo>();
    case CharacterPanelType::Pilot: return Show<PilotInfo>();
    case CharacterPanelType::Ship: return Show<ShipInfo>();
    case CharacterPanelType::ShipCaptain: return Show<ShipCaptainInfo>();
    }
}

// ---- ships and captains

void UIShipListGroup::Show(bool ships)
{
    // Stored first, then exactly one page is on, together with the button that leads to the other
    // page.
    isShip = ships;
    m_ShipPanel->setOn(ships);
    m_ShipCaptainPanel->setOn(!ships);
    m_ShipBtn->setOn(!ships);
    m_ShipCaptainBtn->setOn(ships);
}

void UIShipListGroup::FadeInFinish()
{
    // Both pages get the message, not only the chosen one. It is sent by name, so the text has to
    // match the operation that RosterGrid describes.
    for (const auto& panel : {m_ShipPanel, m_ShipCaptainPanel}) panel->send("FadeInFinish");
}
void UIShipListGroup::FadeOutStart()
{
    for (const auto& panel : {m_ShipPanel, m_ShipCaptainPanel}) panel->send("FadeOutStart");
}
