/*
 * Draws the shape of each collider in that collider's own space whenever the wires are drawn, as
 * long as the component is enabled. Draw picks the shape by type, with the mesh as the last
 * resort, and a collider that has none is passed over. Colour and matrix belong to the shared
 * Wires object, so they are saved first and put back at the end.
 */
#include "engine/object/scene_object.h"
#include "engine/physics/colliders.h"
#include "engine/render/wires.h"

// Outlines all colliders on its object and below it. The sides of boxes go on as grey lines, to show what they are in
// line with.
class DrawColliderWire : public Component {
protected:
    void enabled() override { Wires::onDraw().add(this, &DrawColliderWire::Draw); }
    void disabled() override { Wires::onDraw().remove(this, &DrawColliderWire::Draw); }

private:
    void Draw(Wires& wires) const;
    void DrawBox(Wires& wires, const BoxCollider& box) const;
    static void DrawCapsule(Wires& wires, const CapsuleCollider& capsule);

    Color wireColor{0, 1, 0, 1};
    Color extendColor{0.5f, 0.5f, 0.5f, 1};
    float extendLineLength = 4; // in the box's own units; 0 leaves these lines out

    DESCRIBED(DrawColliderWire, Component)
};

DESCRIBE(DrawColliderWire) { FIELDS(wireColor, extendColor, extendLineLength); }

void DrawColliderWire::Draw(Wires& wires) const
{
    const Color color = std::exchange(wires.color, wireColor);
    const Matrix4 matrix = wires.matrix;
    for (const Collider* collider : object().getBelow<Collider>(false)) {
        // Centres and sizes are local values; this matrix adds the object's place, turn and scale.
        wires.matrix = collider->object().world().matrix();
        if (const auto* box = dynamic_cast<const BoxCollider*>(collider))
            DrawBox(wires, *box);
        else if (const auto* sphere = dynamic_cast<const SphereCollider*>(collider))
            wires.sphere(sphere->center(), sphere->radius());
        else if (const auto* capsule = dynamic_cast<const CapsuleCollider*>(collider))
            DrawCapsule(wires, *capsule);
        else if (const TriangleMesh* mesh = collider->mesh())
            wires.mesh(mesh->triangles().positions, mesh->triangles().indices);
    }
    wires.color = color;
    wires.matrix = matrix;
}

void DrawColliderWire::DrawBox(Wires& wires, const BoxCollider& box) const
{
    wires.box(box.center(), box.size());
    if (extendLineLength <= 0) return;
    // The grey must be undone at the end of this method, because the next collider is drawn
    // without setting the colour again.
    wires.color = extendColor;
    const Vector3 forward = FORWARD * (box.size().z * 0.5f), right = RIGHT * (box.size().x * 0.5f);
    // Two lines leave each of the four upright edges, at the height of the box's centre, and both
    // point away from the box. For a box of size 2 around 0, the edge at x 1, z 1 gets one line to
    // x 5 and one to z 5.
    for (const Vector3& way : {RIGHT, FORWARD})
        for (const float front : {1.0f, -1.0f})
            for (const float side : {-1.0f, 1.0f})
                wires.ray(box.center() + forward * front + right * side,
                          way * ((way == RIGHT ? side : front) * extendLineLength));
    wires.color = wireColor;
}

void DrawColliderWire::DrawCapsule(Wires& wires, const CapsuleCollider& capsule)
{
    // The height includes both round ends: height 2 and radius 0.5 put the sphere centres 0.5 from
    // the middle.
    const float radius = capsule.radius(), toEnd = capsule.height() * 0.5f - radius;
    Vector3 end(0), side(0), otherSide(0);
    // The end runs along the capsule's axis, and the two sides along the remaining axes.
    switch (capsule.axis()) {
    case 0: end = RIGHT * toEnd, side = UP * radius, otherSide = FORWARD * radius; break;
    case 1: end = UP * toEnd, side = RIGHT * radius, otherSide = FORWARD * radius; break;
    case 2: end = FORWARD * toEnd, side = RIGHT * radius, otherSide = UP * radius; break;
    }
    const Vector3 first = capsule.center() - end;
    wires.sphere(first, radius);
    wires.sphere(capsule.center() + end, radius);
    // Four lines join the spheres where they are widest. Each spans the distance between their
    // centres, which is twice the end vector.
    for (const Vector3& beside : {-side, side, -otherSide, otherSide}) wires.ray(first + beside, end * 2.0f);
}
