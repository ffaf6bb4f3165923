#pragma once
#include "engine/object/component.h"

class IAttacked;
class Renderer;
class UnitPlayer;

// An arrow at the player's machine that points at the nearest enemy. It looks for the nearest one every few seconds.
class EnemyArrow : public Component {
public:
    static constexpr double DELAY_CHECK_TIME = 5;

    void setTarget(IAttacked* target);
    void show(bool shown); // with the machine's body

protected:
    void created() override;
    void enabled() override { nextCheckTime = 0; }
    void disabled() override { setTarget(nullptr); }
    void frame() override;
    void lateFrame() override;

private:
    void showArrow(bool isShown);

    Ref<SceneObject> arrowTransform;
    bool hasTarget = false;
    Ref<UnitPlayer> unitPlayer;
    Ref<IAttacked> unitTarget;
    double nextCheckTime = 0;

    DESCRIBED(EnemyArrow, Component)
};
