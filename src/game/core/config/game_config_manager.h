#pragma once
#include "engine/object/component.h"
#include "game/core/config/auto_play.h"
#include "game/core/config/gc_value.h"
#include "game/core/config/unit_pilot_obj.h"

enum class SavedTeamType { EventBFTeam, ExpeditionAttackTeam, WorldBossTeam, SeverBossTeam, FactionWarTeam };

// The player's options and last choices on this device. It is destroyed with its scene, and so are the handlers of its
// values; the next scene creates a new one.
//
//     GameConfigManager::I()->EnableBGM = slider;
//     GameConfigManager::I()->EnableBGM.editEvent.add(this, &Jukebox::OnBGMSettingChanged);
class GameConfigManager : public Component {
public:
    static Ref<GameConfigManager> I();
    // Whether there is one. Ask this while a scene ends, because `I` would create a new one.
    static bool IsValid();
    // Destroys this one if `I` answers another one.
    bool CheckInstance();

    std::vector<UnitPilotObj> GetSavedTeamList(SavedTeamType teamType);
    void SaveTeam(const std::vector<UnitPilotObj>& teamList, SavedTeamType teamType);

    // ---- options
    GCValue<float> EnableBGM{"BGMusic", 1}; // volumes, from 0 to 1
    GCValue<float> EnableSFX{"SoundEffect", 1};
    GCValue<bool> EnableSkillSlowMotion{"BattleSkillZoom", true};
    GCValue<float> CameraZoomLevel{"CameraZoomLevel", 1};
    GCValue<int> EnableAIPlay{"BattleAIMode", AutoPlay::OFF};
    GCValue<bool> EnableNormalAttackAutoAim{"BattleNormalAttackAutoAim", true};
    GCValue<bool> EnableSkillAttackAutoAim{"BattleSkillAttackAutoAim", true};
    GCValue<bool> EnableBossSkillAnimation{"BattleBossSkillAnimation", true};

    // ---- the last sign-in
    GCValue<std::string> LoginServerId{"LoginServerId", ""};
    GCValue<std::string> LoginType{"LoginType", ""}; // "guest" for a guest account, which the next two belong to
    GCValue<std::string> LoginIdentifier{"LoginIdentifier", ""};
    GCValue<std::string> LoginCredential{"LoginCredential", ""}; // a secret: only in the form of device().protect()

    // ---- how lists are sorted and filtered
    GCValue<int> GuildListShowLimitType{"GuildListShowLimitType", 0};
    GCValue<int> GuildListShowJoinType{"GuildListShowJoinType", 0};
    GCValue<int> GuildListSortType{"GuildListSortType", 0};
    GCValue<int> GuildMemberListSortType{"GuildMemberListSortType", 0};
    GCValue<int> GuildInviteMsgListSortType{"GuildInviteMsgListSortType", 0};
    GCValue<int> TarvexListSortType{"TarvexListSortType", 0};
    GCValue<int> TarvexListElementSortType{"TarvexListElementSortType", 0};
    GCValue<int> PilotListSortType{"PilotListSortType", 0};

    // ---- teams and their ships; see GetSavedTeamList
    GCValue<std::string> EventBFTeamStr{"EventBFTeam", ""};
    GCValue<std::string> WorldBossTeamStr{"WorldBossTeam", ""};
    GCValue<std::string> ServerBossTeamStr{"ServerTeam", ""};
    GCValue<int> TeamShipId{"TeamShipID", 0};
    GCValue<int> EventBFTeamShipId{"EventBFTeamShipId", 0};
    GCValue<int> WorldBossTeamShipId{"WorldBossTeamShipId", 0};
    GCValue<int> ServerBossTeamShipId{"ServerBossTeamShipId", 0};
    GCValue<int> GuildBFTeamShipId{"GuildBFTeamShipId", 0};
    GCValue<int> ChallengeShipId{"ChallengeTeamShipId", 0};
    GCValue<std::string> FactionWarTeamStr{"FactionWarTeam", ""};
    GCValue<int> FactionWarShipId{"FactionWarShipId", 0};
    GCValue<int> JoinedFactionWarId{"JoinedFactionWarId", 0};

    // ---- what the hub has shown already
    GCValue<int> SavedRankTitle{"SavedRankTitle", -1}; // -1 = none yet
    GCValue<std::string> SavedPlayerId{"SavedPlayerId", ""};

protected:
    void destroyed() override;

private:
    GCValue<std::string>* teamText(SavedTeamType teamType);

    DESCRIBED(GameConfigManager, Component)
};
