/*
 * Finds out where a wanted resource can be had and leads the player there. dropSourcesOf gathers
 * stages from the stage table and other places from the flags of the resource's own record, noting
 * for each whether it is still locked. DropSourceList turns them into buttons; a press goes from
 * the button up to the list's Go, which either explains the lock or calls the operation bound to
 * that place. The popup puts the same list beneath the item's name and the number owned.
 */
#include "game/roster/drop_sources.h"

#include "engine/text/format.h"
#include "engine/ui/image.h"
#include "game/account/battles/event_stage_data.h"
#include "game/account/battles/stage_plays.h"
#include "game/account/inventory_net.h"
#include "game/account/resource_data.h"
#include "game/account/runtime_data_manager.h"
#include "game/core/config/game_config.h"
#include "game/tables/item_info.h"
#include "game/tables/stages/stage_info.h"
#include "game/tables/static_res_manager.h"
#include "game/tables/units/pilot_info.h"
#include "game/tables/units/unit_info.h"
#include "game/ui/framework/popup_panel.h"
#include "game/ui/framework/row_list.h"
#include "game/ui/framework/ui_middle_panel.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/ui_inv_item_slot.h"
#include "texts/PanelTitleText.h"
#include "texts/PopupText.h"
#include "texts/UIText.h"

#include <algorithm>

DESCRIBE(UIDropShardMissionBtn)
{
    FIELDS(m_ButtonText, m_ButtonImage);
    OPERATIONS(OnPress);
}
DESCRIBE(DropSourceList)
{
    FIELDS(m_Buttons, m_NoStage, m_NotEachDay, m_NoStageDropGroup, m_OnGoStage, m_OnGoEventStage, m_OnGoDrawEggStage,
           m_OnGoNormalShop, m_OnGoStarWarShop, m_OnGoPvpShop, m_OnGoCoop);
    OPTIONAL_FIELDS(gone);
    OPERATIONS(OpenScreen);
}
DESCRIBE(UIDropInfoPopup) { FIELDS(m_ItemName, m_ItemCount, m_ItemIcon, m_Sources); }

using Place = DropSource::Kind;

// ---- where it is

static bool gives(const StageInfo& stage, const ResourceData& wanted)
{
    // Only rewards marked for display count, so a hidden drop does not give its stage away.
    return std::ranges::any_of(stage.rewardRandomItems, [&](const RewardItemRec& item) {
        return item.displayOnUI && item.resourceType == wanted.GetTypeEnum() && item.resourceId == wanted.ResourceId;
    });
}

static DropSource sourceOf(StageInfo& stage)
{
    return {Place::Stage, &stage, account().IsStageRequirementPass(stage) < 1};
}

// A place without a limit of its own gets 0, which locks it for nobody of level 0 or above.
static int levelFor(Place kind)
{
    switch (kind) {
    case Place::StarWarShop: return GameConfig::STAR_WAR_LV_LIMIT;
    case Place::PvpShop: return GameConfig::PVP_LV_LIMIT;
    case Place::Coop: return GameConfig::NETWORK_MODE_LEVEL_LIMIT;
    default: return 0;
    }
}

template<class Info>
static void addOthers(std::vector<DropSource>& sources, const Info* info)
{
    // Called for unit, pilot and item alike; a record that the resource does not have is null and
    // adds nothing.
    if (!info) return;
    for (const auto& [isThere, kind] : {std::pair(info->showEggDraw, Place::DrawEgg),
                                        {info->showShop, Place::NormalShop},
                                        {info->showStarWarShop, Place::StarWarShop},
                                        {info->showPvpShop, Place::PvpShop},
                                        {info->showCoop, Place::Coop}})
        if (isThere) sources.push_back({kind, nullptr, player().Level < levelFor(kind)});
}

std::vector<DropSource> dropSourcesOf(const ResourceData& wanted)
{
    std::vector<DropSource> sources;
    StageInfo* event = nullptr;
    for (const Ref<StageInfo>& stage : StaticResManager::GetInfoList<StageInfo>()) {
        if (!stage || !gives(*stage, wanted)) continue;
        if (stage->stageType == StageType::Normal) sources.push_back(sourceOf(*stage));
        // Takes just the first shard stage whose event is running; later ones are passed over.
        if (stage->stageType == StageType::CharShardStage && !event && activeEventOf(stage->stageId))
            event = stage.get();
    }
    // Puts the event stage in front of the normal ones, which keep the order of the table. Since
    // the other places are added afterwards, stages always come first, and DropSourceList::Show
    // relies on that.
    if (event) sources.insert(sources.begin(), sourceOf(*event));
    addOthers(sources, wanted.GetCharInfo());
    addOthers(sources, wanted.GetPilotInfo());
    addOthers(sources, wanted.GetItemInfo());
    constexpr size_t ROOM = 12;
    // Cuts from the end, so shops and the like go before stages: an event, 11 normal stages and 2
    // shops make 14, and both shops are dropped.
    if (sources.size() > ROOM) sources.resize(ROOM);
    return sources;
}

// ---- the way there

void UIDropShardMissionBtn::SetButton(const DropSource& source)
{
    m_Source = source;
    // Indexed by the kind of the source, so the order must match that of DropSource::Kind. The
    // first entry is empty because a stage brings its own name.
    constexpr TextName<> NAMES[] = {{},
                                    PanelTitleText::EGGS,
                                    PanelTitleText::DAILY_SHOP,
                                    PanelTitleText::SORTIE_SHOP,
                                    PanelTitleText::ARENA_SHOP,
                                    PanelTitleText::COOP};
    m_ButtonText->setText(source.stage ? source.stage->DisplayName() : say(NAMES[size_t(source.kind)]));
    constexpr Color NIGHT{0.79f, 0.71f, 1}, DAY{1, 0.71f, 0.33f}, LOCKED{0.36f, 0.42f, 0.5f};
    const bool isNight = source.stage && source.stage->hardMode > 0;
    // Locked outweighs the rest: a locked hard stage gets the locked colour, not the night one.
    m_ButtonImage->setColor(source.isLocked ? LOCKED : isNight ? NIGHT : DAY);
    m_ButtonText->setColor(source.isLocked ? LOCKED : Color());
}

void UIDropShardMissionBtn::OnPress() { object().getAbove<DropSourceList>()->Go(m_Source); }

void DropSourceList::Show(const ResourceData& wanted, bool isForNewcomer)
{
    const std::vector<DropSource> sources = dropSourcesOf(wanted);
    m_Buttons->Fill(sources, &UIDropShardMissionBtn::SetButton);
    // Looking at the first source is enough: if that is no stage, there is none at all.
    m_NoStage->setOn(isForNewcomer && !sources.empty() && !sources.front().stage); // stages come first
    m_NotEachDay->setOn(std::ranges::any_of(sources, [](const DropSource& source) {
        return source.kind == Place::NormalShop || source.kind == Place::PvpShop || source.kind == Place::Coop;
    }));
    m_NoStageDropGroup->setOn(sources.empty());
}

void DropSourceList::Go(const DropSource& source)
{
    // A locked source only explains itself, by the stage's own lock or by the level needed. The
    // list stays open, as gone is called further down.
    if (source.isLocked) {
        popups().Confirm(source.stage ? lockOf(*source.stage) : say(PopupText::OPENS_AT_LEVEL, levelFor(source.kind)));
        return;
    }
    gone();
    if (source.stage) {
        // Set before the operation is called, so that the screen it opens can find the chosen
        // stage.
        state().battleStageInfo = source.stage;
        return source.stage->stageType == StageType::Normal ? m_OnGoStage() : m_OnGoEventStage();
    }
    switch (source.kind) {
    // A source of this kind with a stage has already returned above; without one there is nowhere
    // to go.
    case Place::Stage: return;
    case Place::DrawEgg: return m_OnGoDrawEggStage();
    case Place::NormalShop: return m_OnGoNormalShop();
    case Place::StarWarShop: return m_OnGoStarWarShop();
    case Place::PvpShop: return m_OnGoPvpShop();
    case Place::Coop: return m_OnGoCoop();
    }
}

void DropSourceList::OpenScreen(const std::string& way) { UIMiddlePanel::Instance()->GoTo(way); }

// ---- the popup

void UIDropInfoPopup::Open(const ResourceData& wanted, int count, int needed)
{
    // The cast gives null if the popup is missing or of another type, and then nothing opens.
    if (auto* popup = dynamic_cast<UIDropInfoPopup*>(popups().GetPopup("DropInfoPopup")))
        popup->Show(wanted, count, needed);
}

void UIDropInfoPopup::Ask(TextName<> why, const ResourceData& wanted, int count, int needed)
{
    // The values are captured by copy, because the button is pressed after Ask has returned and
    // its references may be gone.
    popups().ConfirmDropItem(
        say(why), [wanted, count, needed] { Open(wanted, count, needed); }, say(UIText::WHERE_TO_FIND));
}

void UIDropInfoPopup::Show(const ResourceData& wanted, int count, int needed)
{
    FadeInPanel();
    m_ItemName->setText(wanted.GetDisplayName());
    m_ItemIcon->SetItemInfo(&wanted, false);
    // Red while too few are owned, lime from the needed number on: 3/10 is red, 10/10 lime. Only
    // the owned number is coloured, as the tag closes before the slash.
    m_ItemCount->setText(format("{0}{1}{2}</color>/{3}", say(UIText::OWNED),
                                count < needed ? "<color=red>" : "<color=lime>", count, needed));
    m_Sources->Show(wanted);
}
