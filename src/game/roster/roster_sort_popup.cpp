/*
 * Sets toggles from the stored sort options when the popup opens, and writes them back only when
 * it closes. SetupSortPanel has to come first, since it stores the kind and the callback that
 * closing needs.
 */
#include "game/roster/roster_sort_popup.h"

#include "engine/ui/toggle.h"
#include "game/core/config/game_config_manager.h"
#include "game/ui/widgets/parts.h"

#include <algorithm>

DESCRIBE(RosterSortPopup)
{
    FIELDS(m_ShowTarvexListObj, m_SortTarvexElementToggle, m_SortTarvexListToggle);
    OPERATIONS(OnCloseBtnPress);
}

static GCValue<int>& orderOf(CharacterPanelType kind)
{
    GameConfigManager& options = *GameConfigManager::I();
    return kind == CharacterPanelType::Pilot ? options.PilotListSortType : options.TarvexListSortType;
}

static void choose(const std::vector<Ref<UIToggle>>& toggles, int choice)
{
    // The cast turns a negative choice into a huge number, so one test rejects both ends and
    // leaves the toggles as they are.
    if (size_t(choice) < toggles.size()) toggles[size_t(choice)]->setOn(true);
}

// True when it is another one than before.
static bool keep(const std::vector<Ref<UIToggle>>& toggles, GCValue<int>& kept)
{
    // The position of the first toggle that is on is the choice: off, off, on gives 2. With none
    // on, the stored value stays.
    const auto on = std::ranges::find_if(toggles, [](const auto& toggle) { return toggle->isOn(); });
    const int choice = int(on - toggles.begin());
    if (on == toggles.end() || choice == kept) return false;
    kept = choice;
    return true;
}

void RosterSortPopup::SetupSortPanel(CharacterPanelType kind, Callback<> changed)
{
    FadeInPanel();
    m_Kind = kind;
    m_SortCallBack = std::move(changed);
    m_ShowTarvexListObj->setOn(kind != CharacterPanelType::Pilot);
    choose(m_SortTarvexElementToggle, GameConfigManager::I()->TarvexListElementSortType);
    choose(m_SortTarvexListToggle, orderOf(kind));
}

void RosterSortPopup::OnCloseBtnPress()
{
    bool isChanged = keep(m_SortTarvexListToggle, orderOf(m_Kind));
    // The call to keep stands before the `||`, so the element is stored even when the order has
    // already changed.
    if (m_Kind != CharacterPanelType::Pilot)
        isChanged = keep(m_SortTarvexElementToggle, GameConfigManager::I()->TarvexListElementSortType) || isChanged;
    FadeOutPanel();
    // Called after both options are stored, so that a list reloaded by it reads the new ones.
    if (isChanged) m_SortCallBack();
}
