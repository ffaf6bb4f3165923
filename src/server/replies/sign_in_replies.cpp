/*
 * Answers what the game asks until the player is signed in. A guest enrolls for an identifier and
 * a credential, asks for a login key, and sends credential and key back encrypted to guestLogin.
 * Players of the stores come through storeLogin, which needs neither. Both ways meet in playerOf,
 * which finds or creates the account, and in whole, which gathers everything the game needs to
 * start.
 */
#include "engine/crypto/digest.h"
#include "engine/crypto/rsa.h"
#include "game/core/config/game_config.h"
#include "server/replies/replies.h"
#include "server/world/rankings.h"

#include <fstream>

// ---- the front end

// The list of servers; all of them are this one. The newest stands at the end.
static const struct {
    const char *chinese, *english;
    // An index into STATES in addServers, so it has to be 0, 1 or 2.
    int state;
} SERVERS[] = {
    {"灯港", "Lantern Port", 2}, {"奥鲁", "Oru", 2},         {"船坞", "The Docks", 1},         {"海岚", "Hailan", 0},
    {"德姆", "Mount Demm", 1},   {"盐漠", "Salt Desert", 1}, {"第一盏灯", "First Lantern", 0},
};

static void addServers(Realm& realm, Json& reply)
{
    static constexpr const char* STATES[] = {"closed", "open", "full"};
    std::vector<std::vector<std::string>> servers, names;
    for (const auto& [chinese, english, state] : SERVERS) {
        // Ids are counted from 1 in the order of SERVERS. playerOf stores the chosen one with the
        // player, so a server inserted in the middle would shift what the stored ids mean.
        const std::string id = std::to_string(names.size() + 1), name = words(chinese, english);
        servers.push_back({id, name, STATES[state], std::to_string(state), id, realm.url("/Tarvex.php?")});
        names.push_back({id, name});
    }
    reply.add("ServerList", table("Id Name Status StatusFlag OrderIndex ServerAddressURL", servers));
    reply.add("ServerNameList", table("Id Name", names));
}

static Json status(Turn& turn)
{
    Json reply = object({
        {"VersionInfo", object({{"BuildVersion", 41},
                                {"BuildDownloadURL", turn.realm.url("/download")},
                                {"ABVersion", 1},
                                {"ABMainfestURL", turn.realm.url("/bundles/{0}/")},
                                {"ABSourceURL", turn.realm.url("/bundles/{0}/")}})},
        {"News", turn.realm.news()},
    });
    addServers(turn.realm, reply);
    return reply;
}

// ---- guests

// The private key to GameConfig::RsaPublicKey.
static const std::string& privateKeyText()
{
    // Read at the first call and then kept. The path is relative, so the server must run in the
    // directory that holds content. With another key, all guest credentials change, and those
    // handed out before are refused.
    static const std::string text = [] {
        std::ifstream file("content/development-keys.yaml");
        // The prefix has 17 characters. The copy starts at 18 and is 19 shorter than the line,
        // which leaves out one character at each end of the value, where its quotes stand.
        for (std::string line; std::getline(file, line);)
            if (line.starts_with("rsa_private_key: ")) return line.substr(18, line.size() - 19);
        throw std::runtime_error("the server has no key");
    }();
    return text;
}

// Computed from the identifier, so that nothing has to be stored for a guest.
static std::string credentialOf(const std::string& identifier) { return md5(identifier + privateKeyText()).text(); }

// Creates no account; that happens in playerOf at the first login.
static Json enroll(Turn&)
{
    const std::string identifier = "guest" + Realm::anyNumber();
    return object({{"Type", "guest"}, {"LoginIdentifier", identifier}, {"LoginCredential", credentialOf(identifier)}});
}

static Json loginKey(Turn& turn)
{
    constexpr size_t LONGEST = 64, MOST = 10'000; // keys that nobody uses are forgotten
    auto& keys = turn.realm.loginKeys;
    const std::string identifier = turn.text("LoginIdentifier"), key = Realm::anyNumber();
    // The identifier is about to become a key in the map, so its length is limited before anything
    // is stored.
    refuseUnless(identifier.size() <= LONGEST);
    // A full map is emptied completely. A guest who was just about to use his key is then answered
    // with SIGNED_OUT and starts again.
    if (keys.size() >= MOST) keys.clear();
    // Replaces the whole entry, its marks of use included, so only the latest key of an identifier
    // works.
    keys[identifier] = {key};
    return object({{"LoginKey", key}});
}

static Json whole(Realm& realm, Account& account)
{
    realm.pass(account);
    Json all = account.everything();
    // Called only for its effect: the full copy taken above already contains what has changed so
    // far.
    account.takeChanges();
    addAll(all, realm.friends(account));
    all.add("ServerTime", std::to_string(int64_t(realm.now())));
    all.add("GameLoginSetting", rankingSettings(realm));
    all.add("ActivityData", offersFor(realm, account));
    all.add("ItemmallInfo", realm.itemmall());
    all.add("ItemmallGiftInfo", realm.itemmallGifts());
    all.add("ServerRecordSimpleInfo", realm.records());
    all.add("ChallengeChestInfo", challengeChests());
    all.add("PlayerOldHandActivityInfo", realm.welcomeBack());
    all.add("PlayerGuildInviteList", realm.invitations(account));
    // Without a guild these fields are left out entirely, not sent empty.
    if (Guild* guild = realm.guildOf(account)) {
        all.add("PlayerGuildOverview", guild->overview());
        if (account.own("Level") >= GameConfig::GUILD_EVENT_STAGE_LEVEL_LIMIT)
            all.add("PlayerGuildBattleFrontSetting", realm.guildFront());
        all.add("PlayerGuildActivityStatus", guild->status(realm));
    }
    all.add("Token", account.token);
    return all;
}

// Refuses unknown players unless the request creates one: the game asks for a name then.
static Account& playerOf(Turn& turn, const std::string& identifier)
{
    if (!turn.realm.hasPlayer(identifier) && !turn.number("AutoCreatePlayer")) throw Refusal{Refusal::NO_PLAYER};
    Account& account = turn.realm.player(identifier, turn.shownText("Nickname", GameConfig::NICKNAME_MAX_LENGTH));
    // A missing ServerId reads as 0 and leaves the stored one as it was.
    if (const int server = turn.number("ServerId")) account.record("PlayerInfo").set("ServerId", server);
    return account;
}

// The game repeats its request when the reply was lost; that opens again until the player has been heard of.
static bool isUsed(const Turn& turn, const Realm::LoginKey& key)
{
    // A key that nobody used is free. After that, only the same sign may use it again, and only
    // while the player's lastNumber is still 0; a different sign is refused at once.
    const Account* player = std::as_const(turn.realm).account(key.player);
    return !key.usedBy.empty() && (key.usedBy != turn.sign || (player && player->lastNumber > 0));
}

static Json guestLogin(Turn& turn)
{
    const std::string identifier = turn.text("LoginIdentifier");
    // The game encodes the text in Base64 before and after the encryption.
    static const RsaKey privateKey = *RsaKey::fromPrivateText(privateKeyText());
    // Each step that fails hands on nothing, so bad Base64 or a failed decryption ends as an empty
    // text. That can't start with the credential, and all these cases get the same refusal.
    const std::optional<Bytes> secret = fromBase64(turn.text("LoginCredential"));
    const std::optional<Bytes> inner = secret ? privateKey.decrypt(*secret) : std::nullopt;
    const std::string opened = inner ? textOf(fromBase64(textOf(*inner)).value_or(Bytes())) : "";
    const std::string credential = credentialOf(identifier) + ";";
    // The credential is checked before the key is looked up, so only somebody who knows it can
    // learn that the key is gone. Whatever follows the semicolon is compared further down.
    refuseUnless(opened.starts_with(credential), Refusal::WRONG_CREDENTIAL);
    const auto asked = turn.realm.loginKeys.find(identifier);
    if (asked == turn.realm.loginKeys.end())
        throw Refusal{Refusal::SIGNED_OUT}; // his key was given before a restart: the game signs in anew
    // A reference, so that the marks set below reach the map and isUsed finds them at the next
    // request.
    Realm::LoginKey& key = asked->second;
    refuseUnless(!isUsed(turn, key) && opened == credential + key.text, Refusal::WRONG_CREDENTIAL);
    key.usedBy = turn.sign;
    Account& account = playerOf(turn, identifier);
    // isUsed needs this to see whether the player has been heard of since.
    key.player = account.id;
    return whole(turn.realm, account);
}

// ---- players of the stores, whom their store has checked: the first thing that it told the game tells them apart

static Json storeLogin(Turn& turn)
{
    const std::string who = turn.data[0].text();
    if (who.empty())
        throw Refusal{Refusal::WRONG_CREDENTIAL}; // otherwise all players without an identifier would share one account
    // The method is part of the identifier: a player 42 of ucLogin and a player 42 of qiHu360Login
    // get separate accounts. Renaming a method would cut its players off from theirs.
    return whole(turn.realm, playerOf(turn, turn.method + who));
}

static Json storeLoginWith(Turn& turn, std::initializer_list<std::pair<const char*, const char*>> more)
{
    Json all = storeLogin(turn);
    // These fields come on top of the complete sign-in reply, for stores whose login is answered
    // with more than that.
    for (const auto& [name, value] : more) all.add(name, value);
    return all;
}

// The pattern *Login also fits guestLogin and iosLogin. Their exact names have to win, since
// storeLogin checks no credential.
const Replies SIGN_IN_REPLIES{
    {"ServerStatus getServerStatus", status},
    {"ServerStatus getServerNews",
     [](Turn& turn) {
         return object({{"News", turn.realm.news()}});
     }},
    {"ServerStatus getServerList",
     [](Turn& turn) {
         Json reply = object();
         addServers(turn.realm, reply);
         return reply;
     }},
    {"Enroll guestEnroll", enroll},
    {"Enroll userEnroll",
     [](Turn&) {
         // The same fixed answer for everybody; nothing is created or stored.
         return object({{"Type", "User"}, {"AccountId", 1}, {"PlayerId", "1"}});
     }},
    {"Login getLoginKey", loginKey},
    {"Login guestLogin", guestLogin},
    {"Login iosLogin", guestLogin},
    {"Login *Login", storeLogin},
    {"Login qiHu360Login",
     [](Turn& turn) {
         return storeLoginWith(
             turn, {{"QiHuUserId", "360"}, {"QiHuUsername", "somebody"}, {"QiHuNotifyUrl", "http://127.0.0.1/paid"}});
     }},
    {"Login ucLogin",
     [](Turn& turn) {
         return storeLoginWith(turn, {{"UCNotifyUrl", "http://127.0.0.1/paid"}, {"UCPlayerCreateOn", "1772366400123"}});
     }},
};
