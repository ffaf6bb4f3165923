/*
 * Tries out queries on the walkable ground from the position of its object. Each frame asks for
 * the nearest ground point and for the place where the line to rayEnd is cut, and puts the answers
 * into marker objects by moving them and switching them on or off. Draw asks nothing itself but
 * reads the markers, and only while this object is the picked one.
 */
#include "engine/navigation/ground.h"
#include "engine/render/wires.h"
#include "game/workbench/workbench.h"

// Shows the nearest point of the walkable ground, and how far a straight line across that ground leads.
class NavMeshTest : public Component {
protected:
    void enabled() override { Wires::onDraw().add(this, &NavMeshTest::Draw); }
    void disabled() override { Wires::onDraw().remove(this, &NavMeshTest::Draw); }
    void frame() override;

private:
    void Draw(Wires& wires) const;

    float scanRange = 0;
    Ref<SceneObject> rayEnd;
    int navMeshLayerMask = 0; // areas of the ground; -1 are all
    Ref<SceneObject> nearPoint;
    Color nearPointColor{0, 0, 0, 0};
    Ref<SceneObject> rayHitPoint; // set to the point where the line ends, facing back
    Color rayColor{0, 0, 0, 0};
    Color rayNormalColor{0, 0, 0, 0};

    DESCRIBED(NavMeshTest, Component)
};

DESCRIBE(NavMeshTest)
{
    FIELDS(scanRange, rayEnd, navMeshLayerMask, nearPoint, nearPointColor, rayHitPoint, rayColor, rayNormalColor);
}

void NavMeshTest::frame()
{
    const Vector3& from = object().position();
    Vector3 place, back;
    const bool isNear = Ground::nearest(from, scanRange, place, navMeshLayerMask);
    if (nearPoint) nearPoint->setOn(isNear);
    if (nearPoint && isNear) nearPoint->setPosition(place);

    if (!rayHitPoint) return;
    const bool isCut = rayEnd && Ground::isCut(from, rayEnd->position(), place, back, navMeshLayerMask);
    rayHitPoint->setOn(isCut);
    if (!isCut) return;
    rayHitPoint->setPosition(place);
    // A direction close to straight up or down would be almost parallel to UP and leave the turn
    // around it open, so the x axis is used instead: (0, 1, 0) gets (1, 0, 0).
    rayHitPoint->setForward(back, std::abs(back.y) > 0.9f ? Vector3(1, 0, 0) : UP);
}

void NavMeshTest::Draw(Wires& wires) const
{
    if (!Workbench::live() || Workbench::live()->Picked() != &object()) return;
    const auto isShown = [](const Ref<SceneObject>& marker) { return marker && marker->isActive(); };
    // Kept to be put back at the end, since wires is passed in and may be used by others
    // afterwards.
    const Color color = wires.color;
    if (isShown(nearPoint)) {
        wires.color = nearPointColor;
        wires.ball(nearPoint->position(), 0.1f);
    }
    if (isShown(rayHitPoint)) {
        wires.color = rayNormalColor;
        wires.ray(rayHitPoint->position(), rayHitPoint->forward());
    }
    wires.color = rayColor;
    // The line stops at the cut if there is one and otherwise runs to rayEnd; without either, none
    // is drawn.
    if (const Ref<SceneObject>& end = isShown(rayHitPoint) ? rayHitPoint : rayEnd)
        wires.line(object().position(), end->position());
    wires.color = color;
}
