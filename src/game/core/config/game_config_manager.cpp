/*
 * Hands out the one live manager, which I() makes if there is none, and turns teams into text and
 * back. destroyed() gives up the claim, so that a later I() can make a new one. SaveTeam() and
 * GetSavedTeamList() both find the stored value through teamText(), so a team type is read from
 * where it was written.
 */
#include "game/core/config/game_config_manager.h"

#include "engine/object/single.h"
#include "engine/text/format.h"
#include "engine/text/unicode.h"

DESCRIBE(GameConfigManager) {}

using Live = Single<GameConfigManager>;

Ref<GameConfigManager> GameConfigManager::I()
{
    GameConfigManager* live = Live::live();
    return live ? live : Live::make("GameConfigManager");
}

bool GameConfigManager::IsValid() { return Live::live(); }

void GameConfigManager::destroyed() { Live::release(this); }

bool GameConfigManager::CheckInstance()
{
    if (I() == this) return true;
    destroy();
    return false;
}

GCValue<std::string>* GameConfigManager::teamText(SavedTeamType teamType)
{
    switch (teamType) {
    case SavedTeamType::EventBFTeam: return &EventBFTeamStr;
    case SavedTeamType::WorldBossTeam: return &WorldBossTeamStr;
    case SavedTeamType::SeverBossTeam: return &ServerBossTeamStr;
    case SavedTeamType::FactionWarTeam: return &FactionWarTeamStr;
    default: return nullptr; // teams of expeditions are not kept
    }
}

// "101:5#102:0" are the units 101 and 102, the first with pilot 5.
std::vector<UnitPilotObj> GameConfigManager::GetSavedTeamList(SavedTeamType teamType)
{
    std::vector<UnitPilotObj> team;
    GCValue<std::string>* kept = teamText(teamType);
    if (!kept) return team;
    // A member without a pilot part is left out, while a number that cannot be read becomes 0.
    for (const std::string& member : split(**kept, "#")) {
        const std::vector<std::string> ids = split(member, ":");
        if (ids.size() >= 2) team.push_back({readNumber<int>(ids[0]).value_or(0), readNumber<int>(ids[1]).value_or(0)});
    }
    return team;
}

void GameConfigManager::SaveTeam(const std::vector<UnitPilotObj>& teamList, SavedTeamType teamType)
{
    GCValue<std::string>* kept = teamText(teamType);
    if (!kept) return;
    // Built in full first, because each assignment to the kept value saves and raises editEvent.
    // An empty team is saved as empty text.
    std::string text;
    for (const UnitPilotObj& member : teamList)
        text += format(text.empty() ? "{0}:{1}" : "#{0}:{1}", member.tarvexId, member.pilotId);
    *kept = text;
}
