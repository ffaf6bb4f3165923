#include "engine/math/color.h"
#include "engine/math/vector.h"
#include "engine/object/component.h"
#include "engine/render/camera.h"
#include "engine/ui/image.h"
#include "engine/ui/rect.h"
#include "game/battle/hud/battle_freeze.h"
#include "game/battle/hud/radar_edge.h"
#include "game/battle/units/unit.h"

class Texture;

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

DESCRIBE(RadarObjectHost)
{
    OPTIONAL_FIELDS(radarObjectPrefab);
    FIELDS(textureRange, textureArray, colorArray, objectRadius);
}

void RadarObjectHost::created()
{
    auto* unit = get<Unit>();
    if (!unit) return;
    unit->dieEvent.add(this, [this](IAttacker*) { setEnabled(false); });
    unit->reviveEvent.add(this, [this] { setEnabled(true); });
}

bool RadarObjectHost::calcRadarObjectOn(Vector3& viewportEdgePos, int& rangeGrade) const
{
    constexpr float LEVEL = 0.01f; // a flatter ray never reaches the unit's height
    const Camera* camera = Camera::main();
    if (!camera) return false;
    const Vector3 position = object().position();
    const auto edge = radarEdge(*camera, position, objectRadius);
    if (!edge) return false;
    viewportEdgePos = {(edge->x + 1) / 2, (edge->y + 1) / 2, 0};

    // How far the unit stands from the point at the screen's edge where one sees the ground.
    const Ray ray = camera->rayThrough(Vector2(viewportEdgePos));
    const float way = std::abs(ray.direction.y) > LEVEL ? (position.y - ray.origin.y) / ray.direction.y
                                                        : dot(position - ray.origin, ray.direction);
    const float away = distance(position, ray.at(std::max(way, 0.0f)));
    rangeGrade = int(std::lower_bound(textureRange.begin(), textureRange.end(), away) - textureRange.begin());
    return size_t(rangeGrade) < std::max(textureArray.size(), colorArray.size());
}

void RadarObjectHost::lateFrame()
{
    if (!radarObjectPrefab) return;
    Vector3 edge{0, 0, 0};
    int grade = 0;
    if (!BattleFreeze::isHeld() && calcRadarObjectOn(edge, grade)) // a close-up shows nothing but the one who comes
        radarObjectOn(edge, grade);
    else
        radarObjectOff(true);
}

void RadarObjectHost::radarObjectOn(const Vector3& viewportEdgePos, int rangeGrade)
{
    if (!radarObjectInst) {
        if (!radarObjectPrefab) return;
        SceneObject& made = SceneObject::copy(*radarObjectPrefab);
        radarObjectInst = made.getFirstBelow<UIPicture>();
        const UIRect& rect = radarObjectInst->rect();
        m_Height = rect.anchorMax().y - rect.anchorMin().y;
    }
    const Camera* camera = Camera::main();
    if (!camera) return;
    radarObjectInst->object().root().setOn(true);
    const Vector2 half = Vector2(m_Height / camera->aspect(), m_Height) / 2.0f;
    const Vector2 place = clamp(Vector2(viewportEdgePos), half, Vector2(1) - half);
    radarObjectInst->rect().setAnchors(place - half, place + half);
    const auto of = [&](const auto& looks) { return looks[std::min(size_t(rangeGrade), looks.size() - 1)]; };
    if (!textureArray.empty()) radarObjectInst->setTexture(of(textureArray));
    if (!colorArray.empty()) radarObjectInst->setColor(of(colorArray));
}

void RadarObjectHost::radarObjectOff(bool shortTimeHide)
{
    if (!radarObjectInst) return;
    SceneObject& mark = radarObjectInst->object().root();
    if (shortTimeHide) return mark.setOn(false);
    mark.destroy();
    radarObjectInst = nullptr;
}
