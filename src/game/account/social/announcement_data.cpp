/*
 * Builds the text of an announcement from its type, the player's name and up to two numbers. Msg()
 * prepares the names, picks a line of the Announcement texts by type and fills it in, with helpers
 * that look up units, pilots and chapters in the static tables. The meaning of MsgPara depends on
 * the type: an id for one, the number of the text line for another. A type without a case gives an
 * empty text.
 */
#include "game/account/social/announcement_data.h"

#include "engine/render/text.h"
#include "engine/text/format.h"
#include "game/account/battles/fortress.h"
#include "game/core/text/text_res_lang.h"
#include "game/tables/stages/stage_info.h"
#include "game/tables/static_res_manager.h"
#include "game/tables/units/pilot_info.h"
#include "game/tables/units/unit_info.h"

DESCRIBE(AnnouncementData) { FIELDS(Id, StartTime, Msg, LoopEveryMinutes); }
DESCRIBE(AdhocAnnouncementData) { FIELDS(MsgType, PlayerName, MsgPara, MsgParaExtra); }

static const std::string& words(int index) { return TextResLang::get(TextResGroupEnum::Announcement, index); }

static std::string unitNameWithRare(int infoId)
{
    const auto told = [](const auto& info) {
        return format(words(14), TextResLang::get(TextResGroupEnum::Attribute, info.rare + 18), info.DisplayName());
    };
    // Units come first, so an id found in both tables names the unit. One found in neither gives
    // an empty name, and the message is still built around it.
    if (const CharInfo* unit = StaticResManager::GetInfoByID<CharInfo>(infoId)) return told(*unit);
    if (const PilotInfo* pilot = StaticResManager::GetInfoByID<PilotInfo>(infoId)) return told(*pilot);
    return {};
}

// Each colour has its own text; the step within the colour is added as "+2".
static std::string refit(const std::string& player, int infoId, int quality)
{
    // Sorted from the highest start down, because the search takes the first row that the quality
    // reaches.
    static constexpr struct {
        int from, line;
    } COLORS[] = {{25, 24}, {18, 8}, {12, 7}, {7, 6}};
    size_t color = 0;
    while (color < 3 && quality < COLORS[color].from) ++color;
    const int step = quality - COLORS[color].from;
    return format(words(COLORS[color].line), player, unitNameWithRare(infoId), step > 0 ? format("+{0}", step) : "");
}

static std::string chapterDone(const std::string& player, int stageId)
{
    const StageInfo* stage = StaticResManager::GetInfoByID<StageInfo>(stageId);
    // Without the stage there is no chapter to name, so the whole message is dropped.
    if (!stage) return {};
    return format(words(stage->hardMode >= 1 ? 16 : 15), player,
                  TextResLang::get(TextResGroupEnum::Chapter, stage->chapterNameId));
}

std::string AdhocAnnouncementData::Msg() const
{
    // Guild messages carry several names in one field, parted by ";". The list starts with one
    // empty name, so "A;B" gives two names and an empty field gives one.
    std::vector<std::string> names{""};
    for (char letter : PlayerName)
        if (letter == ';')
            names.emplace_back();
        else
            names.back() += letter;
    // Done after the split, so that the result of literalText() is not searched for ";".
    for (std::string& name : names) name = literalText(name);
    const std::string player = literalText(PlayerName);
    switch (MsgType) {
    case EGG: return format(words(0), player, unitNameWithRare(MsgPara));
    // MsgPara is itself the number of the text line here.
    case VIP: return format(words(MsgPara), player);
    case LEVEL: return format(words(4), player, MsgPara);
    case NEW_MEMBER: return format(words(5), player, unitNameWithRare(MsgPara));
    case REFIT: return refit(player, MsgPara, MsgParaExtra);
    case STARS: return format(words(MsgParaExtra + (MsgParaExtra <= 5 ? 6 : 16)), player, unitNameWithRare(MsgPara));
    case ARENA: return format(words(12), player);
    case CHAPTER: return chapterDone(player, MsgPara);
    // Waves are shown counting from 1, so FIRST_FORTRESS_WAVE itself becomes 1.
    case FORTRESS: return format(words(13), player, MsgPara - FIRST_FORTRESS_WAVE + 1);
    // With fewer than three names the text is empty, which also keeps the indexes within the list.
    case GUILD_WON: return names.size() < 3 ? "" : format(words(17), names[0], names[1], names[2], MsgPara);
    case GUILD_PLACE: return names.size() < 2 ? "" : format(words(18), names[0], names[1], MsgPara);
    case WORLD_BOSS: return format(words(19), player, MsgPara);
    case TREASURE: return format(words(20), player, MsgPara);
    case WHEEL: return format(words(21), player, unitNameWithRare(MsgPara));
    default: return {};
    }
}
