#pragma once
#include "engine/event/event.h"
#include "engine/object/component.h"
#include "game/account/guild/guild_activity_records.h"
#include "game/account/guild/guild_records.h"

// The player's guild, and all commands about guilds:
//
//     GuildManager::I()->KickMember(friendCode, {this, [this](bool isDone) { ... }});
//
// The guild is up to date when the callback runs; onGuildUpdate has told everybody else before. Without a server
// nothing happens, and nobody is called back. The callback may stay away when the game leads back to the sign-in.
class GuildManager : public Component {
public:
    // Made on first use. Null once it is destroyed, until the game has restarted.
    static GuildManager* I();
    static bool IsDestroy();

    Event<> onGuildUpdate;
    const std::shared_ptr<GuildSlot>& MyGuild() const { return m_MyGuild; } // none: he has no guild
    void setMyGuild(std::shared_ptr<GuildSlot> guild);
    int m_BattlePoint = 0; // of the guild

    std::shared_ptr<GuildActivityStatus> ActivityStatus;
    std::shared_ptr<GuildQuestSetting> QuestSetting;
    std::shared_ptr<GuildBattleFrontSetting> BattleFrontSetting;
    std::shared_ptr<GuildBattleFrontOverviewRecord> BattleOverviewRecord;

    // ---- for the server. A callback gets whether it went well, 0 or the code of the refusal, or what was found; none
    // when it failed.
    using Done = Callback<bool>;
    using Code = Callback<int>;
    template<class T>
    using Found = Callback<const T*>;
    struct Profile {
        int IconId = 0;
        std::string GuildName;
        std::string GuildDesc;
        int RecruitSetting = 0;
        int RecruitLimitLevel = 0;
        int RecruitLimitBattlePoint = 0;
    };

    void GetMyGuildDetail(Done finishLoadEvent);
    void CreateGuild(const Profile& profile, Code finishLoadEvent);
    void EditDetail(const Profile& profile, Done finishLoadEvent);
    void LevelUp(Done finishLoadEvent);
    void LeaveGuild(Done finishLoadEvent);

    void SearchGuild(int searchType, int guildId, const std::string& guildName, int recruitSetting,
                     Found<std::vector<GuildOverview>> finishLoadEvent);
    void SearchGuildDetail(int guildId, Found<GuildSlot> finishLoadEvent);
    void RequestJoinGuild(
        int GuildId,
        Code finishLoadEvent); // if MyGuild() is still empty afterwards, the request waits for the guild's answer
    void AcceptJoinGuild(int targetFriendCode, Code finishLoadEvent);
    void RejectJoinGuild(int targetFriendCode, Done finishLoadEvent);

    void KickMember(int targetFriendCode, Done finishLoadEvent);
    void SwitchLeader(int targetFriendCode, Done finishLoadEvent);
    void EditMemberRank(int targetFriendCode, int rankDiff, Done finishLoadEvent); // 1 up or -1 down

    void SupplyReceive(int supplyTypeId, Done finishLoadEvent);
    void GetGuildActivityDetail(Done finishLoadEvent);
    void GetGuildActivityQuestReward(int targetQuestPoint, Found<std::vector<ResourceData>> finishLoadEvent);
    void StartActivityQuestBonus(int usePibocoin, Done finishLoadEvent); // 0: the guild pays with its resources
    void GetGuildBattleFrontDetail(Done finishLoadEvent);
    void StartGuildBattleFrontBonus(int usePibocoin, Done finishLoadEvent);
    void GuildBattleFrontReset(Code finishLoadEvent);
    void RecoverXServerBossEnergy(int expectedCost, Code finishLoadEvent);

protected:
    void created() override;
    void destroyed() override;

private:
    // Updates the guild with the parts that a reply has.
    enum class Told { OVERVIEW, MEMBERS_TOO };
    void Merge(const std::optional<GuildSlot>& told, Told parts);
    void MergeQuietly(const std::optional<GuildSlot>& told, Told parts);
    void DropRequest(int friendCode);

    std::shared_ptr<GuildSlot> m_MyGuild;

    DESCRIBED(GuildManager, Component)
};
