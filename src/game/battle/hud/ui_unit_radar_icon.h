#pragma once
#include "engine/math/vector.h"
#include "engine/object/component.h"

class UIImage;
class UIRect;

enum class RADAR_DIRECTION { FACE_NONE, FACE_TOP, FACE_RIGHT, FACE_BOT, FACE_LEFT };
ENUM_NAMES(RADAR_DIRECTION, FACE_NONE, FACE_TOP, FACE_RIGHT, FACE_BOT, FACE_LEFT)

// A sign at the edge of the screen for somebody out of sight. As drawn it points up.
class UIUnitRadarIcon : public Component {
public:
    // x and y from -1 to 1, one of them at an end.
    void SetViewportPos(const Vector3& viewportEdgePos);
    virtual void SetFaceDirection(RADAR_DIRECTION dir);
    static Quaternion RadarFaceDirToQuaternion(RADAR_DIRECTION dir);

protected:
    void created() override;
    void started() override { SetFaceDirection(RADAR_DIRECTION::FACE_TOP); }

    RADAR_DIRECTION m_OldDir = RADAR_DIRECTION::FACE_NONE;
    Ref<UIRect> rectTransform;

private:
    DESCRIBED(UIUnitRadarIcon, Component)
};

// One with a picture that must stay upright, and so has an arrow for each edge.
class UIUnitRadarIconWDesc : public UIUnitRadarIcon {
public:
    void SetFaceDirection(RADAR_DIRECTION dir) override;

private:
    Ref<SceneObject> m_TopArrowImage, m_RightArrowImage, m_BotArrowImage, m_LeftArrowImage;
    Ref<UIImage> m_DescImage;

    DESCRIBED(UIUnitRadarIconWDesc, UIUnitRadarIcon)
};
