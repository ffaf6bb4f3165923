#include "game/battle/hud/panels/ui_coop_order_panel.h"

#include "engine/animation/clip_player.h"
#include "engine/ui/button.h"
#include "engine/ui/label.h"
#include "game/account/runtime_data_manager.h"
#include "game/battle/hud/panels/ui_coop_order_btn.h"
#include "game/battle/modes/battle_coop_manager.h"
#include "game/core/text/say.h"
#include "texts/UIText.h"

DESCRIBE(UICoopOrderPanel)
{
    FIELDS(m_PanelAnimation, m_OrderTitleBtn, m_OrderTitleText, m_OrderBtnPrefab, m_OrderBtnPos);
    OPERATIONS(OnTitleBtnPressed);
}

static const Date& serverTime() { return state().ServerDateTime; }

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
        button.m_Btn->onClick->add(this, [this, &button] { OnOrderBtnPressed(button); });
        m_OrderBtnList.push_back(&button);
    }
}

void UICoopOrderPanel::setUsable(bool isUsable)
{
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
    stopAllTasks();
    start(EnableAgain());
    if (auto* room = dynamic_cast<BattleCoopManager*>(BattleManager::I())) room->SendEmotion(button.getCoopOrderId());
    if (isShow) slide(false);
}

Task UICoopOrderPanel::EnableAgain()
{
    while (serverTime() < sendAgainDateTime) co_await nextFrame();
    setUsable(true);
}
