/*
 * Moves one label at a time across a strip by shifting its parent. frame advances m_LayoutOffset
 * from -uiWidth to the label's width, then destroys the label and takes the next message: the
 * pending ones first, each once, then the looping ones in turn. A message that finds the strip
 * free starts at once.
 */
#include "game/hub/ui_horse_light.h"

#include "engine/time/clocks.h"
#include "engine/ui/label.h"
#include "engine/ui/rect.h"

DESCRIBE(UIHorseLight) { FIELDS(movingLabelPrefab, layoutParent, movingSpeed, uiWidth); }

void UIHorseLight::created()
{
    // A negative speed would never bring a message to its end.
    movingSpeed = std::max(movingSpeed, 0.0f);
    movingLabelPrefab->object().setOn(false);
    m_LayoutOffset = -uiWidth;
}

bool UIHorseLight::PushToDisplayList(const std::string& message)
{
    if (IsShowingMessage()) return false;
    m_Label = &SceneObject::copy(*movingLabelPrefab, layoutParent->object());
    m_Label->object().setOn(true);
    m_Label->setText(message);
    m_Label->rect().setSize({m_Label->preferredWidth(), m_Label->rect().height()});
    Place();
    return true;
}

void UIHorseLight::InsertMessage(const std::string& message, bool loop)
{
    const bool isShown = PushToDisplayList(message);
    if (loop)
        m_LoopMsg.push_back(message);
    else if (!isShown)
        m_PendingMsg.push_back(message);
}

void UIHorseLight::Place() { layoutParent->setAnchoredPosition({-m_LayoutOffset, 0}); }

void UIHorseLight::frame()
{
    if (!m_Label) return;
    m_LayoutOffset += float(clocks().step()) * movingSpeed;
    // With a uiWidth of 600 and a label of 200, the parent goes from 600 to -200, which takes 16
    // seconds at speed 50.
    if (m_LayoutOffset >= m_Label->rect().width()) {
        m_Label->object().destroy();
        m_Label = nullptr;
        m_LayoutOffset = -uiWidth;
        if (!m_PendingMsg.empty()) {
            // Shown before it is erased, because the message is passed as a reference into the
            // list.
            PushToDisplayList(m_PendingMsg.front());
            m_PendingMsg.erase(m_PendingMsg.begin());
        } else if (!m_LoopMsg.empty()) {
            PushToDisplayList(m_LoopMsg[m_LoopMsgIndex]);
            m_LoopMsgIndex = (m_LoopMsgIndex + 1) % m_LoopMsg.size();
        }
    }
    Place();
}
