#include "engine/physics/colliders.h"
#include "engine/physics/physics_world.h"
#include "engine/render/camera.h"
#include "engine/ui/pointer.h"
#include "game/workbench/demo/battle_unit_select_trigger.h"

// Lies behind all controls. A press there goes to the machine under the finger: the nearest that can be chosen, since
// those before it often cover the rest.
class FieldTouch : public Component, public IPointerDown {
protected:
    void OnPointerDown(PointerEvent& event) override
    {
        const Camera* eye = Camera::main();
        if (!eye) return;
        const Ray ray = eye->rayThroughPixel(event.position);
        BattleUnitSelectTrigger* nearest = nullptr;
        float way = eye->farthest;
        for (const Hit& hit : physics().alongRay(ray.origin, ray.direction * way)) {
            auto* trigger = hit.collider ? hit.collider->object().getAbove<BattleUnitSelectTrigger>() : nullptr;
            if (!trigger || !trigger->m_CanTarget || hit.distance >= way) continue;
            nearest = trigger;
            way = hit.distance;
        }
        if (nearest) nearest->OnPress();
    }

    DESCRIBED(FieldTouch, Component)
};
DESCRIBE(FieldTouch) {}
