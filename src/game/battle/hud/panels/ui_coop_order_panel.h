#pragma once
#include "engine/data/date.h"
#include "engine/object/component.h"

class ClipPlayer;
class UIButton;
class UICoopOrderBtn;
class UILabel;

// Short messages to the other players of a room. After each one the player has to wait.
class UICoopOrderPanel : public Component {
public:
    static constexpr int MAX_ORDER_COUNT = 11;
    static constexpr int COOL_DOWN_SECONDS = 5; // by the server's clock

    void OnTitleBtnPressed();
    void OnOrderBtnPressed(const UICoopOrderBtn& button);

protected:
    void shown() override;

private:
    void makeButtons();
    void setUsable(bool isUsable);
    void slide(bool in);
    Task EnableAgain();

    Ref<ClipPlayer> m_PanelAnimation;
    Ref<UIButton> m_OrderTitleBtn;
    Ref<UILabel> m_OrderTitleText;
    std::vector<Ref<UICoopOrderBtn>> m_OrderBtnList;
    Ref<UICoopOrderBtn> m_OrderBtnPrefab;
    Ref<SceneObject> m_OrderBtnPos;
    bool isShow = false;
    Date sendAgainDateTime;

    DESCRIBED(UICoopOrderPanel, Component)
};
