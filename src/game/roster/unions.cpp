/*
 * Shows the unions of machines and pilots, and announces those that reach a new level. The stars
 * of the members decide everything: their minimum gives a slot its level and tells whether a level
 * is complete. The panel refills its slots whenever the account's units change, and counts the
 * complete ones while doing so. The popup works on its own: it takes a list of news and shows one
 * entry for each press of its button until the list is empty.
 */
#include "game/roster/unions.h"

#include "engine/text/format.h"
#include "engine/text/unicode.h"
#include "engine/ui/image.h"
#include "game/account/follow.h"
#include "game/account/inventory_net.h"
#include "game/core/text/say.h"
#include "game/roster/member_icon.h"
#include "game/tables/static_res_manager.h"
#include "game/tables/units/pilot_info.h"
#include "game/tables/units/unit_info.h"
#include "game/team/member_records.h"
#include "game/ui/framework/popup_panel.h"
#include "game/ui/framework/row_list.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/ui_char_rare_star_bar.h"
#include "texts/UIText.h"

#include <algorithm>
#include <ranges>

DESCRIBE(UIFriendPowerSlot)
{
    FIELDS(m_FriendPowerNameText, m_BuffText, m_TarvexIconList, m_MaxLevelLight);
    OPTIONAL_FIELDS(m_UnionStar, m_LeftBtn, m_RightBtn);
    OPERATIONS(OnLeftBtnPress, OnRightBtnPress);
}
DESCRIBE(UIFriendPowerPanel)
{
    FIELDS(m_Unions, m_OwnedPowerText, m_TotalPowerText);
    OPERATIONS(FadeInFinish);
}
DESCRIBE(UIUnlockFriendPowerPopup)
{
    FIELDS(m_FriendPowerName, m_BuffText, m_FriendPowerLevel, m_TarvexIcons, m_ChainIcons);
    OPERATIONS(OnOKButtonPress);
}

// ---- members

// The stars of each member, units first; 0 for those that the player doesn't have.
static std::vector<int> starsIn(const CharUnionInfo& unionInfo)
{
    std::vector<int> stars;
    // The 0 for a missing member keeps its place in the list and pulls the minimum below 1, so
    // that no level of the union counts as complete.
    const auto add = [&](const auto& record) { stars.push_back(isOwned(record) ? record->Star : 0); };
    for (const Ref<CharInfo>& unit : unionInfo.reqOwnedCharInfo) add(recordOf(*unit));
    for (const Ref<PilotInfo>& pilot : unionInfo.reqOwnedPilotInfo) add(recordOf(*pilot));
    return stars;
}

static void showMembers(RowList& icons, const CharUnionInfo& unionInfo, int level)
{
    std::vector<std::pair<CharInfo*, PilotInfo*>> members;
    for (const Ref<CharInfo>& unit : unionInfo.reqOwnedCharInfo) members.emplace_back(unit.get(), nullptr);
    for (const Ref<PilotInfo>& pilot : unionInfo.reqOwnedPilotInfo) members.emplace_back(nullptr, pilot.get());
    // Exactly one pointer of each pair is set, and it picks the overload of Show for a machine or
    // for a pilot.
    icons.Fill<MemberIcon>(members, [&](MemberIcon& icon, const auto& member) {
        member.first ? icon.Show(*member.first, level) : icon.Show(*member.second, level);
    });
}

// ---- one union

void UIFriendPowerSlot::SetUnionInfo(CharUnionInfo* unionInfo)
{
    // A refresh with the same union keeps the level that the player has browsed to. A different
    // union, or a slot that was showing its present level, goes to the newly computed one.
    const bool looksAhead = m_UnionInfo == unionInfo && m_selectLevel != m_curLevel;
    m_UnionInfo = unionInfo;
    // At least 1, because std::clamp needs a lower bound that isn't above the upper one.
    const int highest = std::max(1, int(unionInfo->bonusBattlePoint.size()));
    // Stars of 3, 0 and 5 give level 1; stars of 6 and 7 with five bonus entries give level 5. The
    // union must have at least one member, since the minimum of an empty list is undefined.
    m_curLevel = std::clamp(std::ranges::min(starsIn(*unionInfo)), 1, highest);
    if (!looksAhead) m_selectLevel = m_curLevel;
    Show();
}

// The present level is never below 1, so this is false as soon as one member is missing, although
// the slot then shows level 1.
bool UIFriendPowerSlot::isUnlocked() const { return IsComplete(m_curLevel); }
bool UIFriendPowerSlot::IsComplete(int level) const { return std::ranges::min(starsIn(*m_UnionInfo)) >= level; }

void UIFriendPowerSlot::Browse(int step)
{
    // A step beyond either end stays at that end.
    m_selectLevel = std::clamp(m_selectLevel + step, 1, std::max(1, int(m_UnionInfo->bonusBattlePoint.size())));
    Show();
}

void UIFriendPowerSlot::Show()
{
    const bool isComplete = IsComplete(m_selectLevel);
    m_FriendPowerNameText->setText(m_UnionInfo->DisplayName());
    m_BuffText->setText(format("<color={0}>{1} +{2}</color>", isComplete ? "green" : "grey",
                               trimmed(say(UIText::POWER_GAIN)), m_UnionInfo->GetAttribByLevel(m_selectLevel)));
    showMembers(*m_TarvexIconList, *m_UnionInfo, m_selectLevel);
    m_MaxLevelLight->setOn(isComplete);
    if (m_UnionStar) m_UnionStar->Show(m_selectLevel, m_selectLevel);
    show(m_LeftBtn, m_selectLevel > 1);
    show(m_RightBtn, m_selectLevel < int(m_UnionInfo->bonusBattlePoint.size()));
}

// ---- all of them

void UIFriendPowerPanel::created() { follow(this, &UIFriendPowerPanel::UpdateCharData, account().unitGroup); }

void UIFriendPowerPanel::UpdateCharData()
{
    int complete = 0, all = 0;
    // SetUnionInfo has to come before isUnlocked, which reads the union and the level stored by
    // it. Both totals are ready only after the list has been filled.
    m_Unions->Fill<UIFriendPowerSlot>(StaticResManager::GetInfoList<CharUnionInfo>(),
                                      [&](UIFriendPowerSlot& slot, const Ref<CharUnionInfo>& unionInfo) {
                                          slot.SetUnionInfo(unionInfo.get());
                                          complete += slot.isUnlocked();
                                          ++all;
                                      });
    m_OwnedPowerText->setText(format("(<color=cyan>{0}</color>/{1})", complete, all));
    write(m_TotalPowerText, account().GetCharUnionBattlePoint());
}

// ---- telling of new levels

void UIUnlockFriendPowerPopup::CheckUnionUnlock(int id, bool isPilot)
{
    if (InventoryNet::IsDestroy() || !PopupPanel::Instance()) return; // called when a scene and its cards end
    const auto unit = isPilot ? nullptr : account().GetUnitInfo(id);
    const auto pilot = isPilot ? account().GetPilotInfo(id) : nullptr;
    if (!unit && !pilot) return;
    // At most one of the two records is set, and its star is the level that is looked for in the
    // unions it belongs to.
    const auto reached = account().GetUnlockUnionInfoListByStar(account().GetUnionInfoListByUnitId(id, isPilot),
                                                                unit ? unit->Star : pilot->Star);
    if (!reached.empty()) PopUpUnlockFriendPower(reached);
}

void UIUnlockFriendPowerPopup::PopUpUnlockFriendPower(const std::vector<UnlockFriendPowerData>& unlockList)
{
    // The cast also gives null for a popup of another class, and then nothing is shown.
    auto* popup = dynamic_cast<UIUnlockFriendPowerPopup*>(popups().GetPopup("UnlockFriendPowerPopup"));
    if (!popup) return;
    // Replaces whatever was still waiting to be shown.
    popup->m_ShowCharUnionList = unlockList;
    popup->ShowNext();
    popups().PlayDisplaySound();
}

// Needs at least one entry in the list; CheckUnionUnlock and OnOKButtonPress test for that before
// they lead here.
void UIUnlockFriendPowerPopup::ShowNext()
{
    FadeInPanel();
    // A copy, because pop_back destroys the entry while the lines below still need it.
    const UnlockFriendPowerData news = m_ShowCharUnionList.back();
    m_ShowCharUnionList.pop_back();
    m_FriendPowerName->setText(news.charUnionInfo->DisplayName());
    m_FriendPowerLevel->Show(news.unlockLevel, news.unlockLevel);
    showMembers(*m_TarvexIcons, *news.charUnionInfo, news.unlockLevel);
    // One link fewer than there are members: for three members the range is 1 and 2, which makes
    // two links.
    m_ChainIcons->Fill<UIImage>(std::views::iota(1, int(starsIn(*news.charUnionInfo).size())), [](UIImage&, int) {});
    m_BuffText->setText(
        format("{0} +{1}", trimmed(say(UIText::POWER_GAIN)), news.charUnionInfo->GetAttribByLevel(news.unlockLevel)));
}

void UIUnlockFriendPowerPopup::OnOKButtonPress()
{
    // A press during closing is ignored, so it can neither hide the popup again nor bring up
    // another entry.
    if (!IsClosing()) m_ShowCharUnionList.empty() ? Hide() : ShowNext();
}
