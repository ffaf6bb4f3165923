#pragma once
#include "engine/object/component.h"

class UILabel;
class UIRect;

// A strip over which one message after the other runs: first those that wait, then some again and again.
class UIHorseLight : public Component {
public:
    bool PushToDisplayList(const std::string& message); // false while another one runs
    bool IsShowingMessage() const { return bool(m_Label); }
    void InsertMessage(const std::string& message, bool loop);
    void CleanPendingMessage() { m_PendingMsg.clear(); }

protected:
    void created() override;
    void frame() override;

private:
    void Place();

    Ref<UILabel> movingLabelPrefab;
    Ref<UIRect> layoutParent;
    float movingSpeed = 50; // units per second
    float uiWidth = 0;

    std::vector<std::string> m_PendingMsg, m_LoopMsg;
    size_t m_LoopMsgIndex = 0;
    Ref<UILabel> m_Label; // the one that runs
    float m_LayoutOffset = 0;

    DESCRIBED(UIHorseLight, Component)
};
