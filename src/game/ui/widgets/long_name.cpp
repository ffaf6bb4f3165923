#include "engine/object/scene_object.h"
#include "engine/ui/label.h"
#include "engine/ui/rect.h"

// Beside the label for a player's name, where there is little room: a long name gets smaller letters until its lines
// fit.
class LongName : public Component {
protected:
    void created() override
    {
        m_Label = get<UILabel>();
        m_Size = m_Label->size();
    }
    void lateFrame() override
    {
        if (m_Shown == m_Label->text()) return;
        m_Shown = m_Label->text();
        constexpr float SMALLEST = 15;
        const float room = m_Label->rect().height();
        m_Label->setSize(m_Size);
        for (float size = m_Size; size > SMALLEST && m_Label->preferredHeight() > room;) m_Label->setSize(--size);
    }

private:
    Ref<UILabel> m_Label;
    float m_Size = 0; // of names that fit
    std::string m_Shown;

    DESCRIBED(LongName, Component)
};
DESCRIBE(LongName) {}
