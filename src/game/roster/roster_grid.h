#pragma once
#include "engine/object/scene_object.h"
#include "game/core/config/character_kinds.h"

class RowList;
class UIGuildSortPopup;

// A collection as a grid of its members. A tap opens the screen of one of them, where one browses through all that are
// shown. The grid is there as long as its screen can be used, and follows the account.
class RosterGrid : public Component {
public:
    // ---- told by the screen
    void FadeInFinish();
    void FadeOutStart();

    virtual void ReloadDisplay() = 0;

protected:
    using Order = std::vector<int>; // what counts most stands first; the greatest comes first
    template<class Info>
    using Places = std::vector<std::pair<Order, const Info*>>;
    template<class Info>
    void Fill(Places<Info> places);

    void created() override;

    CharacterPanelType m_IsPilotList = CharacterPanelType::Tarvex; // whose collection

private:
    Ref<SceneObject> m_Title;
    Ref<SceneObject> m_Nobody; // in place of an empty grid
    Ref<RowList> m_Grid;

    DESCRIBED(RosterGrid, Component)
};

// Those whom the player has, in the order that he has chosen. The grid that names the screen.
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

// Those who are still to be won; first of all those who can be won now.
class UICharacterUnlockViewPanel : public RosterGrid {
public:
    void ReloadDisplay() override;

private:
    template<class Info>
    void Show();

    DESCRIBED(UICharacterUnlockViewPanel, RosterGrid)
};

// Ships and captains behind two buttons. The choice stays.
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
    bool isShip = true;

    DESCRIBED(UIShipListGroup, Component)
};
