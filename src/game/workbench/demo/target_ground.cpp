/*
 * Lays one copy of the template plate over each area, sized to the box around its places. Plates
 * from the last call are destroyed first, so an empty list clears the ground.
 */
#include "game/workbench/demo/target_ground.h"

#include "engine/math/box.h"
#include "engine/ui/rect.h"

DESCRIBE(TargetGround) { FIELDS(m_Plate); }

void TargetGround::Show(const std::vector<std::vector<Vector3>>& areas)
{
    constexpr float AROUND_A_MACHINE = 1.7f;
    for (const Ref<SceneObject>& plate : std::exchange(m_Shown, {}))
        if (plate) plate->destroy();
    for (const std::vector<Vector3>& places : areas) {
        // An area must hold at least one place, since the box starts from the first.
        Box covered{places.front(), Vector3(AROUND_A_MACHINE)};
        for (const Vector3& place : places) covered = covered.with({place, Vector3(AROUND_A_MACHINE)});
        SceneObject& plate = SceneObject::copy(*m_Plate, object());
        plate.setPosition({covered.center.x, plate.position().y, covered.center.z});
        // Extents are half sizes: places at x 0 and 4 give 2 + 1.7 = 3.7, so the plate is 7.4 wide
        // before its own scale is divided out.
        UIRect::of(plate)->setSize(Vector2(covered.extents.x, covered.extents.z) * 2.0f / plate.localScale().x);
        m_Shown.push_back(&plate);
    }
}
