#include "game/battle/units/skills/marked_place.h"

#include "engine/math/rotation.h"
#include "engine/render/ground_mark.h"
#include "game/battle/units/unit.h"
#include "game/tables/units/unit_info.h"

void markPlace(GroundMark& mark, const Vector3& place, float reach, float share)
{
    constexpr float ABOVE = 3.3f; // as high as one can stand beside it, and below the hats of street lamps
    const Unit* player = Unit::controlUnit();
    const float body = player && player->charInfo() ? player->charInfo()->bodyRadius : 0;
    mark.halfSize.y = reach + body; // whose middle is outside is safe
    mark.filled = std::min(share, 1.0f);
    mark.object().setPosition(place + UP * ABOVE);
    mark.object().setRotation(rotationFromAngles(90, 0, 0));
}
