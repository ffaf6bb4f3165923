#pragma once
#include "engine/math/color.h"
#include "engine/math/vector.h"
#include "engine/object/component.h"

class Texture;
class UIPicture;

// Shows a mark at the edge of the screen while its unit is out of sight. The mark changes with the distance and
// disappears when the unit falls.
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
    Ref<SceneObject> radarObjectPrefab; // an overlay canvas with one picture, whose anchors give the mark's height
    std::vector<float> textureRange;    // the distances at which the look changes, ascending
    std::vector<Ref<Texture>> textureArray;
    std::vector<Color> colorArray;
    float objectRadius = 1;
    Ref<UIPicture> radarObjectInst;
    float m_Height = 0; // of the mark, as a fraction of the screen

    DESCRIBED(RadarObjectHost, Component)
};
