#pragma once
#include "engine/object/component.h"

class UILabel;

// One half of DrawEggPanel: the eggs for cash, or those for Pibo coins. Folded it shows a picture and the price;
// unfolded it has a button for one egg and one for ten. The button for one offers the cheapest way at this moment:
// free, with a ticket, or for the price.
class DrawEggSide : public Component {
public:
    void ShowFaces();
    void Unfold(bool isOpen);

    void OnOpenSubBtnPress() { Unfold(true); }
    void OnCloseSubBtnPress() { Unfold(false); }
    void OnDrawOneBtn();
    void OnDrawTenBtn();

private:
    enum class Face { FREE, TICKET, PRICE };
    Face face() const;
    int tickets() const;
    void Draw(int count, bool isFree, bool isTicket);

    bool m_IsPibo = false;
    Face m_Face = Face::PRICE; // as it was last shown

    Ref<SceneObject> m_BigBtn, m_SubPanel;
    Ref<SceneObject> m_FreeBtn, m_PriceBtn, m_TicketIcon; // the button for one egg shows one of these
    Ref<SceneObject> m_PriceTen, m_TicketObj_Ten, m_RedPoint_Ten;
    Ref<SceneObject> m_FreeText1, m_Hints1, m_Hints2, m_PriceTag;
    Ref<UILabel> m_FreeDrawCount, m_FreeTime1, m_TicketText, m_TicketText_Ten, m_PriceText, m_PriceText_Ten,
        m_PriceText_BigBtn;

    DESCRIBED(DrawEggSide, Component)
};
