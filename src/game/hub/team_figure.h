#pragma once
#include "engine/object/scene_object.h"
#include "engine/ui/pointer.h"

class Animator;
class DynLoadedAnimator;
struct NetUnitInfo;

// A machine of the player's team on its platform in the hangar. It stands at ease and answers a touch.
class TeamFigure : public Component {
public:
    void Show(const NetUnitInfo& unit);
    void Act(); // one blow or one of its poses; nothing while it still moves

protected:
    void enabled() override;
    void disabled() override;
    void destroyed() override;

private:
    Task Load();
    Task Perform();
    void Release();

    Ref<DynLoadedAnimator> m_Wanted; // the model of the unit that stands here
    Ref<DynLoadedAnimator> m_Loaded; // what is held for it
    Ref<Animator> m_Model;
    TaskHandle m_Acting;

    DESCRIBED(TeamFigure, Component)
};

// A touch area that turns what stands behind it.
class TurnByDrag : public Component, public IBeginDrag, public IDrag {
public:
    void OnBeginDrag(PointerEvent&) override {}
    void OnDrag(PointerEvent& event) override;

private:
    Ref<SceneObject> target;

    DESCRIBED(TurnByDrag, Component)
};
