/*
 * Lets a player send one of several ready-made messages and then blocks the buttons for a while.
 * shown() makes the buttons once; a press runs through OnOrderBtnPressed(), which sets
 * sendAgainDateTime, hands the message's number to the room and slides the list away.
 * EnableAgain() waits for that same date, so the check on a press and the unlocking rest on one
 * value.
 */
#include "engine/animation/clip_player.h"
#include "engine/object/component.h"
#include "engine/ui/button.h"
#include "engine/ui/label.h"
#include "game/account/server_clock.h"
#include "game/battle/modes/battle_coop_manager.h"
#include "game/core/text/say.h"
#include "game/core/text/text_res_lang.h"
#include "texts/UIText.h"

// A button that sends a short message to the other players of a room.
class UICoopOrderBtn : public Component {
public:
    void SetButton(int OrderID); // the text's number in TextResGroupEnum::CoopMessage
    int getCoopOrderId() const { return m_orderId; }

    Ref<UIButton> m_Btn;

private:
    Ref<UILabel> m_OrderText;
    Ref<SceneObject> m_SpeakerIcon;
    int m_orderId = 0;

    DESCRIBED(UICoopOrderBtn, Component)
};

DESCRIBE(UICoopOrderBtn) { FIELDS(m_Btn, m_OrderText, m_SpeakerIcon); }

void UICoopOrderBtn::SetButton(int OrderID)
{
    m_orderId = OrderID;
    m_OrderText->setText(TextResLang::get(TextResGroupEnum::CoopMessage, OrderID));
    m_SpeakerIcon->setOn(true);
}

// All of them in a list. After each message the player has to wait.
class UICoopOrderPanel : public Component {
public:
    // The numbers run from 1 up to and including this one, and each needs a text in the
    // CoopMessage group.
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
    // Changes as the clip starts, not when it ends; presses are ignored while it plays.
    bool isShow = false;
    Date sendAgainDateTime;

    DESCRIBED(UICoopOrderPanel, Component)
};

DESCRIBE(UICoopOrderPanel)
{
    FIELDS(m_PanelAnimation, m_OrderTitleBtn, m_OrderTitleText, m_OrderBtnPrefab, m_OrderBtnPos);
    OPERATIONS(OnTitleBtnPressed);
}

void UICoopOrderPanel::shown()
{
    isShow = false;
    m_OrderTitleText->setText(say(UIText::CALLS));
    if (m_OrderBtnList.empty()) makeButtons();
    start(EnableAgain()); // hiding the panel has stopped the former task
}

void UICoopOrderPanel::makeButtons()
{
    for (int order = 1; order <= MAX_ORDER_COUNT; ++order) {
        UICoopOrderBtn& button = SceneObject::copy(*m_OrderBtnPrefab, *m_OrderBtnPos);
        button.SetButton(order);
        // The handler holds a reference to the copy, which therefore has to live as long as its
        // button can be pressed.
        button.m_Btn->onClick->add(this, [this, &button] { OnOrderBtnPressed(button); });
        m_OrderBtnList.push_back(&button);
    }
}

void UICoopOrderPanel::setUsable(bool isUsable)
{
    // The title button is locked as well, so the list cannot be opened during the wait.
    m_OrderTitleBtn->setInteractable(isUsable);
    for (const Ref<UICoopOrderBtn>& button : m_OrderBtnList) button->m_Btn->setInteractable(isUsable);
}

void UICoopOrderPanel::slide(bool in)
{
    m_PanelAnimation->play(in ? "ShowEmotionPanel" : "HideEmotionPanel");
    isShow = in;
}

void UICoopOrderPanel::OnTitleBtnPressed()
{
    if (!m_PanelAnimation->isPlaying()) slide(!isShow);
}

void UICoopOrderPanel::OnOrderBtnPressed(const UICoopOrderBtn& button)
{
    if (m_PanelAnimation->isPlaying() || serverTime() < sendAgainDateTime) return;
    sendAgainDateTime = serverTime() + Span::ofSeconds(COOL_DOWN_SECONDS);
    setUsable(false);
    // Ends a wait that may still be running, so that no more than one task unlocks the buttons.
    stopAllTasks();
    start(EnableAgain());
    // Outside a room battle the cast gives null: nothing is sent, but the wait has begun all the
    // same.
    if (auto* room = dynamic_cast<BattleCoopManager*>(BattleManager::I())) room->SendEmotion(button.getCoopOrderId());
    if (isShow) slide(false);
}

// Unlocks at once if the date has passed. A panel hidden two seconds after a message and shown one
// second later waits for the remaining two.
Task UICoopOrderPanel::EnableAgain()
{
    while (serverTime() < sendAgainDateTime) co_await nextFrame();
    setUsable(true);
}
