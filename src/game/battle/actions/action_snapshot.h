#pragma once
#include "engine/math/vector.h"

// What the other players of a room need to know of an action that was queued. Lengths travel as ten-thousandths.
struct NLPendingActionSnapShot {
    int snapShotPositionX = 0;
    int snapShotPositionY = 0;
    int snapShotPositionZ = 0;
    int actionEnum = 0;
    int actionPara = 0; // combo step or skill slot
    int actionVectorX = 0;
    int actionVectorY = 0;
    int actionVectorZ = 0;
    float actionAngleY = 0;
    int curHp = 0;

    static constexpr float SCALE = 10000;
    void setSnapShotPosition(const Vector3& position)
    {
        snapShotPositionX = int(position.x * SCALE);
        snapShotPositionY = int(position.y * SCALE);
        snapShotPositionZ = int(position.z * SCALE);
    }
    Vector3 snapShotPosition() const { return Vector3(snapShotPositionX, snapShotPositionY, snapShotPositionZ) / SCALE; }
    void setActionVector(const Vector3& vector)
    {
        actionVectorX = int(vector.x * SCALE);
        actionVectorY = int(vector.y * SCALE);
        actionVectorZ = int(vector.z * SCALE);
    }
    Vector3 actionVector() const { return Vector3(actionVectorX, actionVectorY, actionVectorZ) / SCALE; }
};
