#pragma once
#include "engine/math/vector.h"
#include "engine/object/component.h"
#include "game/battle/units/fight_sign.h"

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

// Holds the signs of those out of sight. If there are several, the newest one is used.
class UIUnitRadarCanvas : public Component {
public:
    Ref<UIUnitRadarIcon> m_RadarNPCPrefab, m_RadarNPCBossPrefab;

protected:
    void created() override;
    void destroyed() override;

private:
    DESCRIBED(UIUnitRadarCanvas, Component)
};

// Shows a sign at the edge of the screen while its unit is out of sight.
class UIUnitRadarClient : public Component, public IFightSign {
public:
    static Ref<UIUnitRadarCanvas>& defaultHostPanel(); // none outside a battle

    void Init(bool isBoss) override;
    void takeAway() override { destroy(); }
    // None stands for the battle's panel, and for the present sign.
    void Init(UIRect* hostPanel, UIUnitRadarIcon* icon);

    virtual void radarObjectOn(const Vector3& viewportEdgePos, int rangeGrade);
    virtual void radarObjectOff(bool shortTimeHide);
    bool calcRadarObjectOn(Vector3& viewportEdgePos, int& rangeGrade) const;

protected:
    void started() override;
    void lateFrame() override;
    void disabled() override { radarObjectOff(false); }
    void destroyed() override { radarObjectOff(false); }

private:
    Ref<UIUnitRadarIcon> m_RadarObjectPrefab;
    float m_PrefabRadius = 0;
    Ref<UIUnitRadarIcon> m_RadarObjectInst;
    Ref<UIRect> m_HostPanel;

    DESCRIBED(UIUnitRadarClient, Component)
};
