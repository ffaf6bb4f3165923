#pragma once
#include "engine/object/component.h"

class UIScrollView;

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
