#pragma once
#include "engine/event/event.h"
#include "engine/object/scene_object.h"

class Animator;

// A refit is done: before and after, side by side. It can be closed when the show is nearly over.
class RefitShow : public Component {
public:
    bool IsReady() const;
    void OnCloseBtn();

protected:
    void Begin(Callback<> okHandler);
    void disabled() override; // when the player leaves, the show ends

private:
    Ref<Animator> m_AdvancedAnim;
    Callback<> m_Callback;

    DESCRIBED(RefitShow, Component)
};
