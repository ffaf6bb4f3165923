#pragma once
#include "engine/math/color.h"
#include "engine/math/vector.h"
#include "engine/object/component.h"

class Texture;
class UIPicture;

// Keeps a mark at the edge of the screen for a unit out of sight that looks different near and far. It is off while the
// unit is down.
class RadarObjectHost : public Component {
public:
    // From (0, 0) at the bottom left of the screen to (1, 1); z stays 0.
    bool calcRadarObjectOn(Vector3& viewportEdgePos, int& rangeGrade) const;
    void radarObjectOn(const Vector3& viewportEdgePos, int rangeGrade);
    void radarObjectOff(bool shortTimeHide);

protected:
    void created() override;
    void lateFrame() override;
    void disabled() override { radarObjectOff(false); }
    void destroyed() override { radarObjectOff(false); }

private:
    Ref<SceneObject> radarObjectPrefab; // a canvas over everything with one picture, whose anchors give its height
    std::vector<float> textureRange;    // where the next look begins, nearest first
    std::vector<Ref<Texture>> textureArray;
    std::vector<Color> colorArray;
    float objectRadius = 1;
    Ref<UIPicture> radarObjectInst;
    float m_Height = 0; // of the mark, as a fraction of the screen

    DESCRIBED(RadarObjectHost, Component)
};
