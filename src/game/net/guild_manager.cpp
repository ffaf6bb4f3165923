/*
 * Keeps the client's copy of the player's guild and sends what the player wants done with it. Each
 * public operation fills a command and passes it to ask(), which merges the reply into the copy,
 * or to find(), which just shows a result to the caller. Replies may bring only a part of the
 * guild, so merging replaces what came and leaves the rest. Listeners of onGuildUpdate hear of
 * changes to the guild; activity and battle front data are set without that signal, so there the
 * callback tells the caller.
 */
#include "game/net/guild_manager.h"

#include "engine/object/single.h"
#include "game/account/social/social_records.h"
#include "game/net/commands/guild_activity_commands.h"
#include "game/net/http_command_executer.h"

DESCRIBE(GuildManager) {}

// One manager serves the whole game; created() and destroyed() claim and release that place.
GuildManager* GuildManager::I() { return Single<GuildManager>::once("GuildManager"); }

bool GuildManager::IsDestroy() { return Single<GuildManager>::isGone(); }

void GuildManager::created()
{
    // A second manager stops here, so it is neither named nor kept when the world changes.
    if (!Single<GuildManager>::claim(this)) return;
    object().setName("GuildManager");
    World::current().survive(object());
}

void GuildManager::destroyed() { Single<GuildManager>::release(this); }

// Null means that the player is in no guild. The signal comes after the change, so listeners
// already see the new state.
void GuildManager::setMyGuild(std::shared_ptr<GuildSlot> guild)
{
    m_MyGuild = std::move(guild);
    onGuildUpdate.raiseGuarded();
}

// ---- asking

static void tell(const GuildManager::Done& callback, int code) { callback(code == 0); }
// The type of the callback picks the overload. After a refusal with code 7, a Done hears false and
// a Code hears 7; success is true or 0.
static void tell(const GuildManager::Code& callback, int code) { callback(code); }

// Calls `merge` with the result, or `lose` after a refusal, and then the callback.
template<class Command, class Callback, class Merge>
static void ask(
    GuildManager* guild, std::shared_ptr<Command> cmd, Callback callback, Merge merge,
    std::function<void()> lose = [] {})
{
    // Holds the command, so its result is still there when the reply comes. The merge goes first
    // because the callback may look at the manager and has to find the new state.
    const auto taken = [cmd, callback, merge] {
        merge(cmd->Result());
        tell(callback, 0);
    };
    // The state is put right before the callback here too. Most operations give no `lose`, and a
    // refusal then leaves the copy alone.
    const auto refused = [callback, lose](int code) {
        lose();
        tell(callback, code);
    };
    HttpCommandExecuter::ExcuteCmd(cmd, {guild, taken}, {guild, refused});
}
// For answers that do not belong to the own guild. The callback gets a pointer into the command's
// result, or null after a refusal, whose code is dropped. The command is held by this handler, so
// a caller copies what it wants to keep. `part` has to return a reference, as its address is
// taken.
template<class Command, class Found, class Part>
static void find(GuildManager* guild, std::shared_ptr<Command> cmd, Found callback, Part part)
{
    HttpCommandExecuter::ExcuteCmd(cmd, {guild, [cmd, callback, part] { callback(&part(cmd->Result())); }},
                                   {guild, [callback](int) { callback(nullptr); }});
}

template<class Command>
static std::shared_ptr<Command> make()
{
    return std::make_shared<Command>();
}
// For commands aimed at one player; what else the request holds keeps its default unless the
// caller sets it.
template<class Command>
static std::shared_ptr<Command> to(int friendCode)
{
    auto cmd = make<Command>();
    cmd->Data().TargetFriendCode = friendCode;
    return cmd;
}
// Creating and editing send the same full profile, so an edit must also carry the values that did
// not change.
template<class Command>
static std::shared_ptr<Command> with(const GuildManager::Profile& profile)
{
    auto cmd = make<Command>();
    GuildCreateData& data = cmd->Data();
    data.IconId = profile.IconId;
    data.GuildName = profile.GuildName;
    data.GuildDesc = profile.GuildDesc;
    data.RecruitSetting = profile.RecruitSetting;
    data.RecruitLimitLevel = profile.RecruitLimitLevel;
    data.RecruitLimitBattlePoint = profile.RecruitLimitBattlePoint;
    return cmd;
}

// Makes a copy that no longer depends on the command and its result. What the reply left out
// becomes null.
template<class T>
static std::shared_ptr<T> shared(const std::optional<T>& told)
{
    return told ? std::make_shared<T>(*told) : nullptr;
}
// None when the overview is missing.
static std::shared_ptr<GuildSlot> wholeGuild(const std::optional<GuildSlot>& told)
{
    // Every guild that is taken over whole passes through here, and merging never removes an
    // overview. So code in this class that finds m_MyGuild set can count on one.
    return told && told->m_GuildOverview ? shared(told) : nullptr;
}

// ---- the own copy

void GuildManager::MergeQuietly(const std::optional<GuildSlot>& told, Told parts)
{
    // With no copy yet there is nothing to merge into: the reply is taken whole, whatever `parts`
    // says, if it has an overview.
    if (!m_MyGuild) {
        m_MyGuild = wholeGuild(told);
        return;
    }
    if (!told) return;
    if (told->m_GuildOverview) m_MyGuild->m_GuildOverview = told->m_GuildOverview;
    // With Told::OVERVIEW a member list in the reply is passed over and the known one stays. Join
    // requests are not merged in either case, which is why DropRequest exists.
    if (parts == Told::MEMBERS_TOO && told->m_GuildMemberList) m_MyGuild->m_GuildMemberList = told->m_GuildMemberList;
}

// Signals even if the reply brought nothing new.
void GuildManager::Merge(const std::optional<GuildSlot>& told, Told parts)
{
    MergeQuietly(told, parts);
    onGuildUpdate.raiseGuarded();
}

// Changes the list without a signal, so the caller raises it. A player who is not in the list, or
// a guild without one, is no error.
void GuildManager::DropRequest(int friendCode)
{
    if (!m_MyGuild || !m_MyGuild->m_GuildRequestList) return;
    auto& requests = *m_MyGuild->m_GuildRequestList;
    const auto place =
        std::ranges::find_if(requests, [&](const auto& player) { return player->FriendCode == friendCode; });
    if (place != requests.end()) requests.erase(place);
}

// ---- the guild itself

void GuildManager::GetMyGuildDetail(Done finishLoadEvent)
{
    ask(
        this, make<CmdGuildGetDetail>(), finishLoadEvent,
        [this](const GuildGetDetailResult& result) {
            // Set before setMyGuild, whose listeners may read it.
            m_BattlePoint = result.m_BattlePoint;
            setMyGuild(wholeGuild(result.m_GuildDetail));
        },
        [this] {
            // A refusal is taken to mean that there is no guild, so the old copy goes and
            // listeners are told.
            m_BattlePoint = 0;
            setMyGuild(nullptr);
        });
}

void GuildManager::CreateGuild(const Profile& profile, Code finishLoadEvent)
{
    ask(this, with<CmdGuildCreate>(profile), finishLoadEvent, [this](const GuildGetDetailResult& result) {
        // The points of an earlier guild must not carry over to the new one.
        m_BattlePoint = 0;
        setMyGuild(wholeGuild(result.m_GuildDetail));
    });
}

void GuildManager::EditDetail(const Profile& profile, Done finishLoadEvent)
{
    ask(this, with<CmdGuildEditDetail>(profile), finishLoadEvent,
        [this](const auto& result) { Merge(result.m_GuildDetail, Told::MEMBERS_TOO); });
}

void GuildManager::LevelUp(Done finishLoadEvent)
{
    // A new level concerns the overview; the member list stays as it was last told.
    ask(this, make<CmdGuildLevelUp>(), finishLoadEvent,
        [this](const auto& result) { Merge(result.m_GuildDetail, Told::OVERVIEW); });
}

void GuildManager::LeaveGuild(Done finishLoadEvent)
{
    // The reply is not looked at: success alone ends the membership.
    ask(this, make<CmdGuildLeave>(), finishLoadEvent, [this](const auto&) { setMyGuild(nullptr); });
}

// ---- finding one, and coming in

void GuildManager::SearchGuild(int searchType, int guildId, const std::string& guildName, int recruitSetting,
                               Found<std::vector<GuildOverview>> finishLoadEvent)
{
    auto cmd = make<CmdGuildSearch>();
    cmd->Data().SearchType = searchType;
    cmd->Data().GuildId = guildId;
    cmd->Data().GuildName = guildName;
    cmd->Data().RecruitSetting = recruitSetting;
    // The guilds that were found go to the caller and do not touch the own copy.
    find(
        this, cmd, finishLoadEvent, [](auto& result) -> auto& { return result.m_GuildSearchResultList; });
}

void GuildManager::SearchGuildDetail(int guildId, Found<GuildSlot> finishLoadEvent)
{
    auto cmd = make<CmdGuildGetDetailById>();
    cmd->Data().GuildId = guildId;
    find(
        this, cmd, finishLoadEvent, [](auto& result) -> auto& { return *result.m_GuildDetail; });
}

void GuildManager::RequestJoinGuild(int GuildId, Code finishLoadEvent)
{
    auto cmd = make<CmdGuildRequestJoin>();
    cmd->Data().GuildId = GuildId;
    ask(this, cmd, finishLoadEvent, [this](const auto& result) {
        // A reply without a whole guild changes nothing and raises no signal, yet the callback
        // still gets 0. So 0 means that the request went through, not that the player is in.
        if (auto joined = wholeGuild(result.m_GuildDetail)) setMyGuild(joined);
    });
}

void GuildManager::AcceptJoinGuild(int targetFriendCode, Code finishLoadEvent)
{
    auto cmd = to<CmdGuildResponseRequest>(targetFriendCode);
    cmd->Data().IsAccept = 1;
    ask(this, cmd, finishLoadEvent, [this, targetFriendCode](const auto& result) {
        // Merged quietly so that both changes share one signal; otherwise listeners would see the
        // player as a member and still among the requests.
        MergeQuietly(result.m_GuildDetail, Told::MEMBERS_TOO);
        DropRequest(targetFriendCode);
        onGuildUpdate.raiseGuarded();
    });
}

void GuildManager::RejectJoinGuild(int targetFriendCode, Done finishLoadEvent)
{
    // The same command as for accepting, but IsAccept is left at its default.
    ask(this, to<CmdGuildResponseRequest>(targetFriendCode), finishLoadEvent, [this, targetFriendCode](const auto&) {
        // The copy may have gone while the reply was on its way. Then there is nothing to drop or
        // to signal, but the callback still hears of the success.
        if (!m_MyGuild) return;
        DropRequest(targetFriendCode);
        onGuildUpdate.raiseGuarded();
    });
}

// ---- members

void GuildManager::KickMember(int targetFriendCode, Done finishLoadEvent)
{
    // The reply brings the members after the change, so the player is not taken out by hand.
    ask(this, to<CmdGuildKickMember>(targetFriendCode), finishLoadEvent,
        [this](const auto& result) { Merge(result.m_GuildDetail, Told::MEMBERS_TOO); });
}

void GuildManager::SwitchLeader(int targetFriendCode, Done finishLoadEvent)
{
    ask(this, to<CmdGuildSwitchLeader>(targetFriendCode), finishLoadEvent,
        [this](const auto& result) { Merge(result.m_GuildDetail, Told::MEMBERS_TOO); });
}

void GuildManager::EditMemberRank(int targetFriendCode, int rankDiff, Done finishLoadEvent)
{
    auto cmd = to<CmdGuildEditMemberRank>(targetFriendCode);
    // A difference, not the rank that is wanted.
    cmd->Data().RankDiff = rankDiff;
    ask(this, cmd, finishLoadEvent, [this](const auto& result) { Merge(result.m_GuildDetail, Told::MEMBERS_TOO); });
}

// ---- what a guild does together

void GuildManager::SupplyReceive(int supplyTypeId, Done finishLoadEvent)
{
    auto cmd = make<CmdGuildSupplyReceive>();
    cmd->Data().SupplyTypeId = supplyTypeId;
    ask(this, cmd, finishLoadEvent, [this](const auto& result) { Merge(result.m_GuildDetail, Told::OVERVIEW); });
}

void GuildManager::GetGuildActivityDetail(Done finishLoadEvent)
{
    ask(
        this, make<CmdGuildGetActivityDetail>(), finishLoadEvent,
        [this](const auto& result) {
            // A part that the reply leaves out becomes null here, unlike in Merge, where the old
            // one would stay.
            ActivityStatus = shared(result.m_ActivityStatus);
            QuestSetting = shared(result.m_QuestSetting);
        },
        [this] { QuestSetting = nullptr; });
}

void GuildManager::GetGuildActivityQuestReward(int targetQuestPoint, Found<std::vector<ResourceData>> finishLoadEvent)
{
    auto cmd = make<CmdGuildGetActivityQuestReward>();
    cmd->Data().TargetQuestPoint = targetQuestPoint;
    // The resources are just shown to the caller; nothing in the manager changes.
    find(
        this, cmd, finishLoadEvent, [](auto& result) -> auto& { return result.Resources; });
}

void GuildManager::StartActivityQuestBonus(int usePibocoin, Done finishLoadEvent)
{
    auto cmd = make<CmdGuildStartActivityQuestBonus>();
    cmd->Data().UsePibocoin = usePibocoin;
    ask(this, cmd, finishLoadEvent, [this](const auto& result) {
        Merge(result.m_GuildDetail, Told::OVERVIEW);
        // The bonus changes the status too, so it is taken from the same reply without asking for
        // the details again.
        ActivityStatus = shared(result.m_ActivityStatus);
    });
}

void GuildManager::StartGuildBattleFrontBonus(int usePibocoin, Done finishLoadEvent)
{
    auto cmd = make<CmdGuildStartGBFBonus>();
    cmd->Data().UsePibocoin = usePibocoin;
    ask(this, cmd, finishLoadEvent, [this](const auto& result) {
        Merge(result.m_GuildDetail, Told::OVERVIEW);
        ActivityStatus = shared(result.m_ActivityStatus);
    });
}

void GuildManager::GetGuildBattleFrontDetail(Done finishLoadEvent)
{
    ask(
        this, make<CmdGuildGetBattleFrontDetail>(), finishLoadEvent,
        [this](const auto& result) {
            BattleFrontSetting = shared(result.m_BattleFrontSetting);
            BattleOverviewRecord = shared(result.m_BattleOverviewRecord);
            ActivityStatus = shared(result.m_ActivityStatus);
        },
        [this] {
            // Cleared together, so no setting is left beside a record that is gone. ActivityStatus
            // stays.
            BattleFrontSetting = nullptr;
            BattleOverviewRecord = nullptr;
        });
}

// Takes a Code, so the caller can tell one refusal from another. The same holds for the next
// operation.
void GuildManager::GuildBattleFrontReset(Code finishLoadEvent)
{
    ask(this, make<CmdGuildResetBattleFrontBoss>(), finishLoadEvent,
        [this](const auto& result) { Merge(result.m_GuildDetail, Told::OVERVIEW); });
}

void GuildManager::RecoverXServerBossEnergy(int expectedCost, Code finishLoadEvent)
{
    auto cmd = make<CmdGuildRecoverXServerBossEnergy>();
    cmd->Data().ExpectedCost = expectedCost;
    ask(this, cmd, finishLoadEvent, [this](const auto& result) { Merge(result.m_GuildDetail, Told::OVERVIEW); });
}
