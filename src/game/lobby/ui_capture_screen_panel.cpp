/*
 * Shows the players of the battle, takes a picture of them for the loading screen and then begins
 * the sortie. SetupPanel fills the seats through RoomSeats and hands the number of players to
 * CaptureScreen, a task that waits for the cards before it takes the picture.
 */
#include "game/lobby/ui_capture_screen_panel.h"

#include "engine/object/scene_object.h"
#include "engine/render/drawing.h"
#include "game/account/roster/net_unit_info.h"
#include "game/account/runtime_data_manager.h"
#include "game/hub/ui_main_menu_top_bar.h"
#include "game/net/room/nl_room_manager.h"
#include "game/tables/units/unit_info.h"
#include "game/team/sortie.h"
#include "game/team/ui_char_detail_box.h"
#include "game/ui/framework/popup_panel.h"
#include "game/ui/framework/ui_middle_panel.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/ui_card_graphic_image.h"

DESCRIBE(UICaptureScreenPanel) { FIELDS(m_PlayerBoxs, m_PlayerImage, m_PlayerNames); }

std::vector<std::pair<int, std::shared_ptr<NLPlayerClient>>> RoomSeats::Fill() const
{
    std::vector<std::pair<int, std::shared_ptr<NLPlayerClient>>> seated;
    for (const auto& [place, player] : NLRoomManager::I()->m_RoomPlayerMap) {
        const size_t seat = seated.size();
        // The seat is the number of players placed so far, so skipped entries leave no gap: if
        // place 2 has no player, the one from place 3 gets the second seat. Players beyond the
        // last seat are left out.
        if (!player || seat >= boxes.size()) continue;
        const NetUnitInfo* unit = player->m_UnitInfo.get();
        boxes[seat]->object().setOn(true);
        boxes[seat]->UpdateCoopDisplay(unit, player->m_PilotInfo.get());
        images[seat]->SetCardGraphic(unit ? unit->charInfo() : static_cast<const CharBaseInfo*>(nullptr));
        write(names[seat], literalText(player->m_PlayerName));
        seated.emplace_back(place, player);
    }
    for (size_t seat = seated.size(); seat < boxes.size(); ++seat) boxes[seat]->object().setOn(false);
    return seated;
}

void UICaptureScreenPanel::SetupPanel()
{
    const int playerCount = int(RoomSeats{m_PlayerBoxs, m_PlayerImage, m_PlayerNames}.Fill().size());
    // The top bar and the panel title would otherwise be in the picture.
    if (UIMainMenuTopBar* bar = UIMainMenuTopBar::Instance()) bar->object().setOn(false);
    UIMiddlePanel::ShowPanelTitle(false);
    start(CaptureScreen(playerCount));
}

// Waits until all cards have loaded and the last dialog has faded out.
Task UICaptureScreenPanel::CaptureScreen(int playerCount)
{
    // Looks only at the first playerCount cards, since Fill has given the later ones nothing to
    // load.
    const auto isReady = [&] {
        return !popups().GetConfirmPanel()->IsDisplay() &&
               std::all_of(m_PlayerImage.begin(), m_PlayerImage.begin() + playerCount,
                           [](const auto& card) { return card->IsLoaded(); });
    };
    // At least one frame passes before the first check, even if everything is loaded already.
    do co_await nextFrame();
    while (!isReady());
    // At the end of the frame the cards have been drawn and can be copied.
    co_await endOfFrame();
    state().CaptureLoadingScreen = Drawing::takePicture();
    co_await nextFrame();
    Sortie::begin();
}
