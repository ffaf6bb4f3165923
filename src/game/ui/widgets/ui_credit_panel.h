#pragma once
#include "engine/object/component.h"

class Animator;
class UILabel;

// Who made the game, scrolling by.
class UICreditPanel : public Component {
protected:
    void started() override;

private:
    Ref<UILabel> m_CreditText;
    Ref<Animator> m_ScrollAnimation;

    DESCRIBED(UICreditPanel, Component)
};
