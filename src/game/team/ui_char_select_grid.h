#pragma once
#include "engine/ui/pointer.h"
#include "game/ui/widgets/ui_face_icon.h"

class ITeamSeat;
class RowList;
class UIRect;
class UIScrollView;
struct PvpTeamUnitSlot;

// The player's machines to choose from, the strongest first. A tap seats one or takes it out; one on which a finger has
// rested can be dragged onto a seat. The story's grid changes the player's party itself; all others tell their owner,
// who keeps the team and says which ones are chosen.
class UICharSelectGrid : public Component, public IBeginDrag, public IDrag, public IEndDrag {
public:
    using Ids = std::vector<int>;
    static constexpr int BY_TAP = -1; // no seat in particular

    // All machines but the hidden ones. Without `selected` the marks of the chosen ones stay.
    void UpdateResTarvexList(const Ids* selected = nullptr, const Ids& hidden = {});
    // Exactly these, as far as the player has them.
    void UpdateCharDragBoxByShowId(const Ids* selected, const Ids& shown);
    std::vector<UIFaceIcon*> GetFaceIconList() const; // those in view, in their order
    void SetKind(SelectGridPanelType kind) { m_PanelType = kind; }
    // Machines that were lost in a long fight. The next update marks them.
    void SetDown(Ids down) { m_Down = std::move(down); }

    void OnBeginDrag(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;
    void OnEndDrag(PointerEvent& event) override;

protected:
    void created() override;
    void enabled() override;

private:
    bool isStory() const { return m_PanelType == SelectGridPanelType::Normal; }
    Vector3 IconScale() const;
    void UpdateCharDragBoxEvent();
    void Fill(const std::vector<std::shared_ptr<NetUnitInfo>>& units, const Ids* selected);
    void ShowUnit(UIFaceIcon& icon, const NetUnitInfo& unit, const Ids& busy, const Ids* selected);
    void OnCharSelectChanged(UIFaceIcon& icon, int unitId);
    void OnDropCharDetail(int seat, int unitId);
    void Follow(const PointerEvent& event);
    ITeamSeat* Aim(const Vector2* place);

    SelectGridPanelType m_PanelType = SelectGridPanelType::Normal;
    Event<int, int> m_SelectIconIDMethod; // the unit and its seat
    Ref<RowList> m_FaceIconList;
    Ref<UIFaceIcon> m_SelectBoxPrefab;
    Ref<UIRect> m_DropIconLayer;
    Ref<UIScrollView> m_ScrollRect;
    Ref<UIFaceIcon> m_DropIcon; // follows the finger
    Ref<SceneObject> m_Seat;    // under it
    bool isScroll = true;
    Ids m_Down;

    DESCRIBED(UICharSelectGrid, Component)
};

// The player's machines for a team of duels. Who stands in it already has a tick.
class UICharSelectGrid_Coliseum : public UICharSelectGrid {
public:
    void UpdateCharDragBox(const std::vector<PvpTeamUnitSlot>& team);

private:
    DESCRIBED(UICharSelectGrid_Coliseum, UICharSelectGrid)
};
