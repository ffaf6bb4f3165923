/*
 * Hands its callers the same shared instance, held in a function-local static.
 */
#include "game/core/util/game_info.h"

#include "engine/object/static.h"

GameInfo& GameInfo::GetInstance()
{
    static Static<GameInfo> s_Instance;
    return *s_Instance;
}
