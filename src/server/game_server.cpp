/*
 * Takes a request target with its form and turns it into a signed answer. Paths for developers,
 * payments, pictures and bundles are handled at once; the rest is unpacked into a Command, checked
 * against its signature and passed down through answerCommand(), replyOnce(), reply() and run() to
 * a handler from the reply tables. Handlers refuse by throwing, run() then puts the account and
 * the guilds back, and reply() makes JSON of the refusal. An answer that is bound is held back
 * until `keep` tells whether the world was saved.
 */
#include "server/game_server.h"

#include "engine/crypto/digest.h"
#include "engine/device/files.h"
#include "engine/device/log.h"
#include "engine/device/settings.h"
#include "engine/net/address.h"
#include "server/pictures.h"
#include "server/replies/replies.h"
#include "server/world/guild_life.h"
#include "server/world/rankings.h"
#include "server/world/seasons.h"

// Holds the fields as the text that arrived, numbers and JSON included, because the signature is
// computed over exactly these strings.
struct GameServer::Command {
    std::string controller, method, number, data, sign;
    std::string name() const { return controller + " " + method; }
};

// Cuts each pair at its first "=": "a=1&b&c=x=y" gives a as "1" and c as "x=y", and b is dropped.
// A name that comes twice keeps its last value. Names are not unescaped, values are.
static std::map<std::string, std::string> fieldsOf(const std::string& query)
{
    std::map<std::string, std::string> fields;
    for (const std::string& pair : split(query, "&")) {
        const size_t equals = pair.find('=');
        if (equals != std::string::npos) fields[pair.substr(0, equals)] = unescape(pair.substr(equals + 1), true);
    }
    return fields;
}

GameServer::GameServer(std::string address) : realm(address), m_Address(std::move(address)) {}

// ---- the front door

static std::string refused(const Refusal& refusal)
{
    Json answer = object({{"Status", "Refused"}, {"ErrorCode", refusal.code}});
    // The popup number goes along with this one code; other refusals consist of the code alone.
    if (refusal.code == Refusal::TOLD) answer.add("ErrorParam", object({{"PopupIndex", refusal.popup}}));
    return answer.write();
}

GameServer::Answer GameServer::answer(const std::string& target, const std::string& form)
{
    // Without a "?" find() gives npos, which is cut to the length, so the path is the whole
    // target. The start of the query is cut too, because substr() throws when it starts beyond the
    // end.
    const size_t question = std::min(target.find('?'), target.size());
    const std::string path = target.substr(0, question), query = target.substr(std::min(question + 1, target.size()));
    if (path == "/tell") return control(query);
    if (path == "/rooms") return controlRooms(query);
    if (path == "/paid") { // a store reports that an order is paid
        if (!realm.payOrder(unescape(query, true))) return {"", 404};
        return {.body = "Thank you.\n", .isBound = true};
    }
    if (path.starts_with("/pictures/")) return {pictureNamed(path.substr(10))};
    if (path.starts_with("/bundles/")) {
        if (path.find("..") != std::string::npos) return {"", 404};
        // What follows the last slash names the file, so "/bundles/a/b" reads "b" from this one
        // directory.
        const std::optional<std::string> file = readFile("build/packs/AssetBundle/" + path.substr(path.rfind('/') + 1));
        return file ? Answer{*file} : Answer{"", 404};
    }

    // The body of a POST goes before the query. Its field "p" is base64 of a second query string,
    // which holds the command itself.
    std::map<std::string, std::string> outer = fieldsOf(form.empty() ? query : form);
    const std::optional<Bytes> wrapped = fromBase64(outer["p"]);
    if (!wrapped || wrapped->empty()) return {"", 404};
    std::map<std::string, std::string> fields = fieldsOf(textOf(*wrapped));
    // A field that was not sent becomes an empty string here; the signature then has to match that
    // empty string.
    const Command command{fields["c"], fields["m"], fields["t"], fields["d"], fields["sign"]};

    const bool isFrontEnd = path.find("FrontEnd") != std::string::npos;
    return answerCommand(command, settings().text(isFrontEnd ? "frontend_md5_salt" : "md5_salt"));
}

// The request and the reply are signed with the salt.
GameServer::Answer GameServer::answerCommand(const Command& command, const std::string& salt)
{
    // The fields are joined in this order with the salt last, so a change to any of them gives
    // another sum. This comes before the troubles, so a wrongly signed request does not use one
    // up.
    if (command.sign != md5(command.controller + command.method + command.number + command.data + salt).text()) {
        ++refusedSignatures;
        Log::warning("A request for " + command.name() + " is not signed by our game");
        return {"", 403};
    }

    Answer answer;
    std::string json;
    // The earliest matching order wins, and one without a name matches whatever comes.
    const auto trouble = std::find_if(troubles.begin(), troubles.end(), [&](const Trouble& trouble) {
        return trouble.command.empty() || trouble.command == command.name();
    });
    if (trouble != troubles.end()) {
        // A copy, since erase() may destroy the original while its fields are still needed. With
        // times = 2 the first request leaves 1 and the second removes the order.
        const Trouble now = *trouble;
        if (--trouble->times == 0) troubles.erase(trouble);
        answer.late = now.late;
        answer.silent = now.silent;
        // Leaves before replyOnce(), so the command changes nothing.
        if (now.broken) return {"|00000000000000000000000000000000|{}"};
        // Filling `json` makes the code below skip replyOnce(). The command is not carried out and
        // its number not recorded, so the game may send the same request again. A trouble that is
        // merely late or silent still lets the command run.
        if (now.code) {
            Json refusal = object({{"Status", "Refused"}, {"ErrorCode", now.code}});
            if (now.param) refusal.add("ErrorParam", now.param);
            json = refusal.write();
        }
    }
    try {
        if (json.empty()) json = replyOnce(command);
    } catch (const std::exception& error) { // a fault in one command must not stop the server
        Log::error("The server has no answer to " + command.name() + ": " + error.what());
        json = refused(Refusal::NOT_THERE);
    }
    const auto sealed = [&](const std::string& text) { return "|" + md5(text + salt).text() + "|" + text; };
    answer.body = sealed(json);
    // Sealed now, because the salt is no longer at hand when the saving turns out to have failed.
    answer.unkept = sealed(refused({Refusal::NOT_KEPT}));
    answer.isBound = true;
    return answer;
}

void GameServer::answer(const std::string& target, const std::string& form, std::function<void(Answer)> tell)
{
    Answer answer = this->answer(target, form);
    if (!answer.isBound) return tell(std::move(answer));
    // The callback may run after this function has returned, so it owns both the answer and
    // `tell`. A payment has no `unkept` text and gets status 503 when saving fails; a command gets
    // its signed refusal with 200.
    keep([answer = std::move(answer), tell = std::move(tell)](bool isKept) {
        if (isKept) return tell(answer);
        // After a restart these changes would be lost, so the player must not see them.
        tell({.body = answer.unkept, .status = answer.unkept.empty() ? 503 : 200});
    });
}

StandInTransport::Reply GameServer::play(const Request& request)
{
    constexpr int FRAMES = 60; // per second
    if (!request.address.starts_with(m_Address)) return {.error = "no such server"};
    std::string form;
    for (const auto& [name, value] : request.form) form += name + "=" + escapeForm(value) + "&";
    Answer answer;
    // Relies on `keep` calling back before it returns, as the default one does: `answer` is a
    // local that the callback fills.
    this->answer(request.address.substr(m_Address.size()), form, [&](const Answer& told) { answer = told; });
    // Lateness is turned into polls at 60 a second: 0.5 seconds make 1 + 30 = 31 polls, no
    // lateness makes 1.
    return {
        .body = answer.body, .status = answer.status, .polls = 1 + int(answer.late * FRAMES), .silent = answer.silent};
}

// "/tell?command=Stage startStage&code=533&times=2&late=5&silent=1&broken=1", for developers.
GameServer::Answer GameServer::control(const std::string& query)
{
    std::map<std::string, std::string> fields = fieldsOf(query);
    // A value that is absent or can't be read as a number takes the given default.
    auto number = [&](const char* name, double missing) { return readNumber<double>(fields[name]).value_or(missing); };
    troubles.push_back({.command = fields["command"],
                        .times = int(number("times", 1)),
                        .code = int(number("code", 0)),
                        .late = number("late", 0),
                        .silent = number("silent", 0) != 0,
                        .broken = number("broken", 0) != 0});
    return {"So be it.\n"};
}

GameServer::Answer GameServer::controlRooms(const std::string& query)
{
    LineTroubles& troubles = rooms.troubles();
    // The pointers lead into the rooms' own settings, so a new value counts without any further
    // call.
    const std::map<std::string, double*> numbers{{"delay", &troubles.delay},
                                                 {"jitter", &troubles.jitter},
                                                 {"loss", &troubles.loss},
                                                 {"doubled", &troubles.doubled}};
    // Names come in alphabetical order, and those before an unknown one have already taken effect
    // when the 404 is returned. Text that is no number counts as 0, so "bots=no" turns the bots
    // off.
    for (const auto& [name, text] : fieldsOf(query)) {
        const double value = readNumber<double>(text).value_or(0);
        if (const auto number = numbers.find(name); number != numbers.end())
            *number->second = std::max(0.0, value);
        else if (name == "silent")
            rooms.isSilent = value != 0;
        else if (name == "bots")
            bots.areAllowed = value != 0;
        else if (name == "cut")
            rooms.cutOff(int(value));
        else
            return {"The rooms know no " + name + ".\n", 404};
    }
    return {"So be it.\n"};
}

// ---- commands

static const Reply* replyFor(const std::string& controller, const std::string& method)
{
    // Merged at the first call and not at program start, because the tables are globals of other
    // source files and the order in which those are built is not fixed.
    static const Replies replies = [] {
        Replies all;
        for (const Replies* some :
             {&SIGN_IN_REPLIES,      &PLAYER_REPLIES,       &SOCIAL_REPLIES,  &TALK_REPLIES,    &UPGRADE_REPLIES,
              &STAGE_REPLIES,        &EXPEDITION_REPLIES,   &ARENA_REPLIES,   &RANKING_REPLIES, &BOSS_REPLIES,
              &EVENT_BATTLE_REPLIES, &OFFER_REPLIES,        &CLAIM_REPLIES,   &EVENT_CLAIMS,    &DRAW_REPLIES,
              &RED_PACKET_REPLIES,   &WELCOME_BACK_REPLIES, &PAYMENT_REPLIES, &SHOP_REPLIES,    &GUILD_REPLIES,
              &GUILD_EVENT_REPLIES,  &GUILD_WAR_REPLIES})
            all.insert(some->begin(), some->end());
        return all;
    }();
    // An exact name goes before a pattern. A pattern row gives the end of the method: for "Guild"
    // the first 7 characters, "Guild *", are cut off the key and the method must end with what is
    // left. The first match in key order wins.
    if (const auto exact = replies.find(controller + " " + method); exact != replies.end()) return &exact->second;
    for (auto row = replies.lower_bound(controller + " *");
         row != replies.end() && row->first.starts_with(controller + " *"); ++row)
        if (method.ends_with(row->first.substr(controller.size() + 2))) return &row->second;
    return nullptr;
}

// The game repeats a request when the reply was lost. Then the old reply is sent again and nothing is done twice.
std::string GameServer::replyOnce(const Command& command)
{
    // Requests before the sign-in have no player: equal ones may come from different games.
    Account* asking = command.number.empty() ? nullptr : signedIn(command);
    // Must come before the check of the number, which would refuse a repeat because its number is
    // not above the last one. After number 7, the same request 7 gets the old reply, another
    // request 7 or a 6 is refused, and 8 or 10 runs.
    if (asking && asking->lastRequest == command.sign) return asking->lastReply;
    // Games number their requests. An old number means that somebody replays a recorded request.
    const int number = readNumber<int>(command.number).value_or(0);
    if (asking && number <= asking->lastNumber) return refused(Refusal::NOT_THERE);
    const std::string json = reply(command);
    // Refusals are recorded as well, since reply() returns them as ordinary text.
    if (asking) asking->lastRequest = command.sign, asking->lastReply = json, asking->lastNumber = number;
    return json;
}

std::string GameServer::reply(const Command& command)
{
    try {
        return run(command).write();
    } catch (const Refusal& refusal) {
        return refused(refusal);
    }
}

Account* GameServer::signedIn(const Command& command)
{
    const Json data = command.data.empty() ? Json() : Json::parse(command.data);
    Account* account = realm.account(data["PlayerId"].as<int>().value_or(0));
    // An account with an empty token matches nobody; otherwise a request with an empty token would
    // pass for it.
    return account && !account->token.empty() && account->token == data["Token"].text() ? account : nullptr;
}

Json GameServer::run(const Command& command)
{
    const Reply* reply = replyFor(command.controller, command.method);
    if (!reply) {
        Log::warning("Nobody has taught the server " + command.name());
        throw Refusal{Refusal::NOT_THERE};
    }
    // Handlers need an account even before the sign-in, so all open commands share this one.
    static Account nobody(0, "");
    const bool isOpen =
        command.controller == "ServerStatus" || command.controller == "Enroll" || command.controller == "Login";
    Account* player = isOpen ? &nobody : signedIn(command);
    if (!player) throw Refusal{Refusal::SIGNED_OUT};
    Account& me = *player;
    // Comes before the copy below, so a later refusal does not undo what it did to the account.
    if (!isOpen) realm.pass(me);
    Turn turn{realm, me, command.method, command.data.empty() ? Json() : Json::parse(command.data), command.sign};
    // Not for whoever only asks whether the servers are open. Before remember(), so that a refusal does not undo it.
    if (command.controller == "Guild" || (command.controller != "ServerStatus" && owesLetters(realm))) liveOn(realm);
    // The account and the guilds are what a failed command gets back, so a handler may change
    // these two before its last check. Each remember() is followed by either settle() or
    // takeBack().
    const Account before = me;
    realm.guilds.remember();
    Json member;
    try {
        member = (*reply)(turn);
        realm.guilds.settle();
    } catch (...) { // undoes everything
        me = before;
        realm.guilds.takeBack();
        throw;
    }
    if (!isOpen) me.recover(realm.now()); // starts the recovery of energy that was just spent
    Json made = object({{"Status", "Ok"}, {command.method, member}});
    if (!isOpen) {
        // Background commands are not repeated when a reply is lost, so changes wait for the next other command.
        const bool isHeard = command.controller != "BackgroundRequest";
        Json changes = isHeard ? me.takeChanges() : object();
        // For a background command the exchange is not reached, so the flag stays set until a
        // reply that can be repeated carries the lists.
        if (isHeard && std::exchange(me.isSought, false)) {
            const Json friends = realm.friends(me);
            for (const char* list : {"PlayerFriendInfo", "PlayerFriendRequestInfo"}) changes.add(list, friends[list]);
            changes.add("PlayerGuildInviteList", realm.invitations(me));
        }
        changes.add("ServerTime", std::to_string(int64_t(realm.now())));
        made.add("PlayerInfoSync", changes);
    }
    return made;
}
