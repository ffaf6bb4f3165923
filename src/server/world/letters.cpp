/*
 * Puts letters with gifts into an account's mail, and turns friend codes into invite codes and
 * back. Each letter is a row of PlayerMailInfo, numbered from the rows still held and from a note
 * in the account. The first set for an account goes through post() too, oldest letter first, so
 * that numbers rise with the dates. The two functions for invite codes are inverses of each other
 * and have to change together.
 */
#include "game/tables/static_res_manager.h"
#include "game/tables/units/pilot_info.h"
#include "game/tables/units/unit_info.h"
#include "server/world/realm.h"

// Letters to players, and the codes by which they invite others.

void Account::post(Letter reason, const std::string& fillings, const Gift& gift, const std::string& date)
{
    // Never uses a number again, because the game recognises new letters by it.
    const auto& held = rows("PlayerMailInfo");
    // The note still knows the highest number after that letter is gone: with letters up to 7 left
    // and LastLetter at 9, the next one is 10.
    const int id = std::max(held.empty() ? 0 : held.rbegin()->first, notes.number("LastLetter")) + 1;
    notes.set("LastLetter", id);
    Row& mail = row("PlayerMailInfo", id);
    mail.set("DescNameId", int(reason));
    mail.set("DescContent", fillings);
    mail.set("ResourceType", gift.type);
    mail.set("ResourceId", gift.id);
    mail.set("Qty", gift.qty);
    mail.set("CreateOn", date);
    // The values that it will have in the hangar.
    if (const auto* unit = gift.type == "CHAR" ? StaticResManager::GetInfoByID<CharInfo>(gift.id) : nullptr)
        mail.set("Level", 1), mail.set("Star", unit->initStar), mail.set("Quality", unit->initQuality);
    // A machine or pilot that the tables do not know leaves the letter without these values, but
    // it is posted all the same.
    if (const auto* pilot = gift.type == "PILOT" ? StaticResManager::GetInfoByID<PilotInfo>(gift.id) : nullptr)
        mail.set("Level", 1), mail.set("Star", pilot->initStar);
}

// Newcomers get only the last two, when they have found their way.
void Realm::sendFirstLetters(Account& account) const
{
    // The whole list is built even for newcomers, who get just two of its letters, so the
    // neighbours up to place 30 must exist before this runs.
    const auto nameOf = [this](size_t place) { return m_Neighbours[place].name; }; // 30 raids, the others are friends
    const struct {
        Letter reason;
        std::string fillings;
        Gift gift;
    } LETTERS[] = {
        {Letter::SORRY, "", {"PIBOCOIN", 0, 10}},
        {Letter::WELCOME_BACK, "12", {"CAP_SHARD", 6001, 5}},
        {Letter::GUILD_LEFT, guildName(8), {"CASH", 0, 500}},
        {Letter::GUILD_JOINED, guildName(1), {"ITEM", 3035, 5}},
        {Letter::FORTRESS, "7;48", {"ITEM", 3016, 6}},
        {Letter::MAINTENANCE, "", {"ITEM", 3034, 40}},
        {Letter::MACHINE_LENT, nameOf(5), {"CASH", 0, 5000}},
        {Letter::FACTION_LOST, words("红队", "Red Team"), {"CASH", 0, 2000}},
        {Letter::FACTION_WON, words("蓝队", "Blue Team"), {"PIBOCOIN", 0, 20}},
        {Letter::GUILD_FRONT, "3", {"ITEM", 3035, 250}},
        {Letter::SERVER_BOSS, "3;" + guildName(1), {"PIBOCOIN", 0, 18}},
        {Letter::WORLD_BOSS, std::to_string(FIRST_BOSS_SCORE), {"PIBOCOIN", 0, 16}},
        {Letter::LAST_HIT, "", {"ITEM", 3033, 1}},
        {Letter::EVENT, words("长夜", "The long night") + ";12", {"ITEM", 3075, 1}},
        {Letter::RAIDED, nameOf(30) + ";" + words("数集装箱", "Counting Containers"), {"CASH", 0, 1500}},
        {Letter::NEW_VIP_LEVEL, "8", {"CHAR_SHARD", 1133, 40}},
        {Letter::PURCHASE, words("60金币", "60 gold coins"), {"GOLDCOIN", 0, 60}},
        {Letter::BAGS_FULL, "", {"ITEM", 3027, 10}},
        {Letter::INVITED_CAME, nameOf(20), {"PIBOCOIN", 0, 50}},
        {Letter::ARENA, "50", {"ITEM", 3034, 60}},
        {Letter::WRITTEN_OUT, words("一个没有寄件人的包裹。", "A parcel without a sender."), {"EXP", 0, 200}},
        {Letter::WRITTEN_OUT,
         words("在你的机库里捡到的。是你的吧？——奥妲", "Found this in your hangar. Yours? – Odda"),
         {"CHAR", 1003, 1}},
        {Letter::MACHINE_LENT, nameOf(8), {"CASH", 0, 5000}},
        {Letter::WRITTEN_OUT,
         words("邮路通了，这是你的第一份路费。——奥妲",
               "The mail route is open. Here's your first travel money. – Odda"),
         {"PIBOCOIN", 0, 20}},
        {Letter::WRITTEN_OUT, words("欢迎来到灯廊。", "Welcome to the Lantern Reach."), {"CASH", 0, 14000}},
    };
    // Each letter is an hour younger than the one before: of 25, the first is dated 24 hours back
    // and the last one now. Only the last two, at 1 and 0 hours, come below 2, so letters for
    // newcomers have to stay at the end of the list.
    double hours = double(std::size(LETTERS));
    for (const auto& [reason, fillings, gift] : LETTERS)
        if (--hours < 2 || !newbies) account.post(reason, fillings, gift, date(-hours));
}

static constexpr int64_t FIRST_INVITE =
    9007199254740992; // 2^53: codes from here on need all digits of an int64, which a double would round

std::string Realm::inviteCodeOf(int friendCode)
{
    // The first friend code gives 2^53 itself and the second 9007199254740993, which a double
    // cannot hold. The sum starts with the int64, so it is not limited to the range of int.
    return std::to_string(FIRST_INVITE + friendCode - FIRST_FRIEND_CODE);
}

int Realm::whoInvites(int64_t inviteCode)
{
    // Smaller numbers were not made by inviteCodeOf; 0 means that nobody invites. This also keeps
    // the subtraction below from overflowing for negative input.
    if (inviteCode < FIRST_INVITE) return 0;
    const int64_t friendCode = inviteCode - FIRST_INVITE + FIRST_FRIEND_CODE;
    // A code that is too large for an int would turn into another player's number when cast.
    // Whether anybody has the resulting friend code is not looked up here.
    return friendCode < INT32_MAX ? int(friendCode) : 0;
}
