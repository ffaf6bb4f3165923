/*
 * Picks the battle scene for a type of stage; several types share one scene.
 */
#include "game/scenes/battle_scenes.h"

#include "game/tables/stages/stage_info.h"

std::string battleSceneOf(StageType type)
{
    using enum StageType;
    switch (type) {
    case StarWarStage: return "Tarvex_StarWarBattleScene";
    case GuildBattleFrontStage: return "Tarvex_GBFBattleScene";
    case SpecialEventStage: return "Tarvex_SpecialEventBattleScene";
    case PVPStage: return "Tarvex_PvpBattleScene";
    case WorldBossStage:
    case XServerBossStage:
    case FactionWarStage: return "Tarvex_WorldBossBattleScene";
    case NetworkInfiniteStage:
    case NetworkProtectStage:
    case NetworkOccupyStage:
    case NetworkTargetStage: return "Tarvex_NetBattleScene";
    // Every type without a case of its own lands here, so a new type gets the story battle until
    // it is given a case.
    default: return "Tarvex_StoryBattleScene";
    }
}
