#include "engine/ui/scroll_view.h"

// Two buttons beside a list that is longer than its view. Each is there while there is more on its side.
class ScrollArrows : public Component {
public:
    void Back(); // to the left, or up
    void Forth();

protected:
    void lateFrame() override;

private:
    void Move(float way);

    Ref<UIScrollView> m_List;
    Ref<SceneObject> m_Back, m_Forth;
    bool upright = false; // the list runs from top to bottom
    float m_Step = 0.1f;  // of the whole way

    DESCRIBED(ScrollArrows, Component)
};

DESCRIBE(ScrollArrows)
{
    FIELDS(m_List, m_Back, m_Forth);
    FIELD_NAMED(step, m_Step);
    OPTIONAL_FIELDS(upright);
    OPERATIONS(Back, Forth);
}

void ScrollArrows::lateFrame()
{
    constexpr float EDGE = 0.001f;
    const bool isLonger = m_List->scrolls(upright ? Vector2(0, 1) : Vector2(1, 0));
    const float place = upright ? 1 - m_List->position().y : m_List->position().x;
    m_Back->setOn(isLonger && place > EDGE);
    m_Forth->setOn(isLonger && place < 1 - EDGE);
}

void ScrollArrows::Move(float way)
{
    const Vector2 place = m_List->position();
    if (upright)
        m_List->setPosition({place.x, std::clamp(place.y - way, 0.0f, 1.0f)});
    else
        m_List->setPosition({std::clamp(place.x + way, 0.0f, 1.0f), place.y});
}

void ScrollArrows::Back() { Move(-m_Step); }
void ScrollArrows::Forth() { Move(m_Step); }
