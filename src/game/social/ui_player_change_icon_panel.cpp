/*
 * Shows the faces that the player may choose and saves the choice when the list is disabled.
 * Enabling remembers the current face and fills the grid; each press changes the local player data
 * and fills the grid again to move the mark. Disabling compares the face with the remembered one
 * and starts a request only if they differ, so trying several faces costs at most one request.
 */
#include "engine/ui/button.h"
#include "game/account/inventory_net.h"
#include "game/net/commands/player_commands.h"
#include "game/net/sending.h"
#include "game/tables/item_info.h"
#include "game/ui/framework/popup_panel.h"
#include "game/ui/framework/row_list.h"
#include "game/ui/widgets/ui_player_face_icon.h"

// The faces that the player can choose: his machines, pilots and captains, and face items. The choice is shown at once;
// the server gets it when the list is closed.
class UIPlayerChangeIconPanel : public Component {
protected:
    void enabled() override
    {
        m_OldFaceIconId = player().FaceIconId;
        UpdateFaceIconList();
    }
    void disabled() override
    {
        // When the account data is already being torn down there is no player left to read, so
        // nothing is compared or sent.
        if (!InventoryNet::IsDestroy()) FaceIconChanged();
    }

private:
    void UpdateFaceIconList()
    {
        m_ScrollGrid->Fill<UIPlayerFaceIcon>(Candidates(), [this](UIPlayerFaceIcon& face, int id) {
            face.SetupBtn(id, id == player().FaceIconId, -1);
            // Cleared after SetupBtn and before adding, so that a press runs this handler alone,
            // with the id of this filling.
            face.m_IconBtn->onClick->removeAll();
            face.m_IconBtn->onClick->add(this, [this, id] { OnFaceBtnPress(id); });
        });
    }
    void OnFaceBtnPress(int id)
    {
        if (id == player().FaceIconId) return;
        player().UpdateFaceIcon(id);
        UpdateFaceIconList();
    }
    void FaceIconChanged()
    {
        // Takes the new face as the remembered one and keeps the former for undoing. Opened with 7
        // and closed with 9, this calls Save(9, 7); going from 7 to 9 and back to 7 sends nothing.
        const int before = std::exchange(m_OldFaceIconId, player().FaceIconId);
        if (before != m_OldFaceIconId && GameConfig::EnableOnlineMode && PopupPanel::Instance())
            popups().start(Save(m_OldFaceIconId, before));
    }
    // Static and started by popups(), because the panel is being disabled and must not be needed
    // while the answer is awaited. The account may be gone by then, hence the second check before
    // the old face is put back.
    static Task Save(int id, int before)
    {
        Sending<CmdChangeFaceIcon> change{{.FaceIconId = id}};
        co_await change.send();
        if (change.refused() && !InventoryNet::IsDestroy()) player().UpdateFaceIcon(before);
    }
    static std::vector<int> Candidates();

    int m_OldFaceIconId = -1;
    Ref<RowList> m_ScrollGrid;

    DESCRIBED(UIPlayerChangeIconPanel, Component)
};
DESCRIBE(UIPlayerChangeIconPanel) { FIELDS(m_ScrollGrid); }

// Ids from four tables go into one list, grouped in the order units, face items, pilots, captains.
// Nothing is sorted or made unique.
std::vector<int> UIPlayerChangeIconPanel::Candidates()
{
    constexpr int WELL_KNOWN = 5; // a pilot needs so many stars
    std::vector<int> ids;
    for (const auto& unit : account().unitGroup.GetNetObjectList())
        if (unit->isUnlocked()) ids.push_back(unit->CharInfoId);
    for (const auto& item : account().itemGroup.GetNetObjectList())
        if (item->Qty > 0 && item->itemInfo() && item->itemInfo()->itemSubClass == ItemSubClass::FACEICON_UNLOCK)
            ids.push_back(item->ItemInfoId);
    for (const auto& pilot : account().pilotGroup.GetNetObjectList())
        if (pilot->isUnlocked() && pilot->Star >= WELL_KNOWN) ids.push_back(pilot->PilotInfoId);
    for (const auto& captain : account().shipCaptainGroup.GetNetObjectList())
        if (captain->isUnlocked()) ids.push_back(captain->ShipCaptainInfoId);
    return ids;
}
