#pragma once
#include "engine/event/event.h"
#include "engine/object/component.h"
#include "engine/ui/pointer.h"

class Wires;

// The developers' room, opened by `./play --scene Workbench`: things stand there to be picked, and tools look at the
// one that is picked. Tools that need a place of their own are scenes; a SceneDoor leads there.
class Workbench : public Component, public IPointerClick {
public:
    static Workbench* live();

    SceneObject* Picked() const { return m_Picked.get(); }
    void Pick(SceneObject* object); // none lets go
    // On the screen: the whole thing first, with the next press the part of it that was hit.
    void PickAt(const Vector2& place);
    Event<> onPicked;

    const SceneObject& Things() const { return *m_Things; }
    SceneObject* SeenAt(const Vector2& place) const; // the nearest that is drawn there, if any

    void PickAbove(); // the one that holds it

protected:
    void created() override;
    void destroyed() override;
    void enabled() override;
    void disabled() override;
    void OnPointerClick(PointerEvent& event) override { PickAt(event.position); }

private:
    void MarkPicked(Wires& wires) const;

    Ref<SceneObject> m_Things; // what can be picked
    Ref<SceneObject> m_Picked;

    DESCRIBED(Workbench, Component)
};
