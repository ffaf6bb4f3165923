#include "game/battle/stage/chest.h"

#include "engine/object/static.h"

DESCRIBE(Chest) {}

LayerMask& Chest::allChestsLayerMask()
{
    static Static<LayerMask> s_AllChestsLayerMask;
    return *s_AllChestsLayerMask;
}
