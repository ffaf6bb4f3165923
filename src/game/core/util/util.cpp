/*
 * Turns typed words, server texts and records into other forms: words filtered and weighed,
 * hexadecimal digits made into colours, records written as CSV. The filters share one loop,
 * without(), which walks UTF-8 text character by character. A name passes through
 * ReplaceWhitespace() and then the message rule, which itself begins with ReplaceEmoji().
 * writeCsv() asks the reflected type for its columns and lets cellOf() turn each value into text.
 * Nothing here keeps state between calls.
 */
#include "game/core/util/util.h"

#include "engine/crypto/bytes.h"
#include "engine/device/device.h"
#include "engine/device/files.h"
#include "engine/device/log.h"
#include "engine/object/component.h"
#include "engine/reflect/fill.h"
#include "engine/render/sprite.h"
#include "engine/text/format_error.h"
#include "engine/text/unicode.h"
#include "game/core/config/game_config.h"

#include <filesystem>

// ---- what players type

static std::string without(bool (*isUnwanted)(char32_t), std::string_view text)
{
    // takeCharacter() cuts the character it returns off the front of the view, which is what ends
    // the loop. Going by characters rather than bytes keeps longer UTF-8 sequences whole.
    std::string kept;
    while (!text.empty())
        if (const char32_t character = takeCharacter(text); !isUnwanted(character)) appendCharacter(kept, character);
    return kept;
}

std::string Util::AsPrinted(std::string words)
{
    // Wide marks bring the blank that follows them.
    constexpr std::pair<std::string_view, const char*> PRINT[] = {
        {". ", "\uFF0E"}, {"? ", "\uFF1F"}, {"! ", "\uFF01"}, {": ", "\uFF1A"}, {".", "\uFF0E"}, {"?", "\uFF1F"},
        {"!", "\uFF01"},  {":", "\uFF1A"},  {",", "\u201A"},  {"-", "\u2013"},  {"'", "\u2032"}, {" ", "\u00A0"}};
    for (const auto& [typed, printed] : PRINT)
        for (size_t place; (place = words.find(typed)) != std::string::npos;)
            words.replace(place, typed.size(), printed);
    return words;
}

std::string Util::TypedWords(std::string words)
{
    return *GameConfig::GameLangVersion == GameConfig::LangVersion::ENG ? AsPrinted(std::move(words)) : words;
}

std::string Util::ReplaceWhitespace(std::string_view input) { return without(isWhiteSpace, input); }

std::string Util::ReplaceEmoji(std::string_view input)
{
    // The test is for code points that need more than 16 bits. Rare ideographs up there go too,
    // while symbols below, such as U+2764, stay.
    return without([](char32_t character) { return character > 0xFFFF; }, input);
}

int Util::GetValidNameStr(std::string_view checkStr, int maxLength, std::string& outputString)
{
    return GetValidMessageStr(ReplaceWhitespace(checkStr), maxLength, outputString);
}

int Util::GetValidMessageStr(std::string_view checkStr, int maxLength, std::string& outputString)
{
    const std::string cleaned = ReplaceEmoji(checkStr);
    outputString.clear();
    int weight = 0;
    // The weight keeps growing past maxLength, so a caller can tell from an answer above maxLength
    // that something was cut. As it never falls, the output is an unbroken beginning of the valid
    // text: with maxLength 3, "ab" and one wide character weigh 4 and leave "ab".
    for (std::string_view rest = cleaned; !rest.empty();) {
        const char32_t character = takeCharacter(rest);
        if (character < 128 && !std::isalnum(int(character))) continue;
        weight += character < 128 ? 1 : 2;
        if (weight <= maxLength) appendCharacter(outputString, character);
    }
    return weight;
}

// ---- time and colours

Date Util::ConvertStringToDateTime(std::string_view timeString)
{
    return timeString.empty() ? Date::now() : Date::parse(timeString);
}

int64_t Util::GetUnixTimeStamp()
{
    // floor rounds towards the past even before 1970, where a plain cast would round towards zero.
    return std::chrono::floor<std::chrono::seconds>(device().calendar()).time_since_epoch().count();
}

Color Util::ColorFromHex(std::string_view hexString)
{
    // Parts without two digits of their own keep these values. "ff8000" fills three parts, since
    // the fourth would need 8 digits, and stays opaque at 255.
    uint8_t parts[] = {0, 0, 0, 255};
    for (size_t part = 0; part < std::size(parts) && 2 * part + 2 <= hexString.size(); ++part) {
        const std::optional<Bytes> byte = fromHex(hexString.substr(2 * part, 2));
        if (!byte) throw FormatError("a colour that is not hexadecimal");
        parts[part] = byte->front();
    }
    return toFloats(Color32{parts[0], parts[1], parts[2], parts[3]});
}

Ref<Sprite> Util::TextureToSprite(const Ref<Texture>& texture) { return Sprite::over(texture); }

// ---- files and log

std::string Util::GetStreamingAssetsPath(std::string_view filename)
{
    return std::filesystem::path(device().programFolder) / filename;
}

static void log(Log::Level level, std::string_view msg, const Component* context)
{
    Log::write(level, msg, context ? context->pathText() : std::string());
}

void Util::EditorLog(std::string_view msg, const Component* context) { log(Log::Level::Info, msg, context); }

void Util::EditorLogWarning(std::string_view msg, const Component* context) { log(Log::Level::Warning, msg, context); }

void Util::EditorLogError(std::string_view msg, const Component* context) { log(Log::Level::Error, msg, context); }

static std::string cellOf(const Field& field, const void* record)
{
    // The value is tried as flag, whole number, fraction and text in turn; whatever is none of
    // these gives an empty cell.
    const Value value = authored(field.in(record), *field.kind);
    if (auto flag = value.as<bool>()) return *flag ? "True" : "False";
    // Whole numbers arrive as int64_t. Those of an unsigned kind are cast back, or a uint64_t
    // above the signed range would be written as negative.
    if (auto whole = value.as<int64_t>()) return field.kind->isSigned ? toText(*whole) : toText(uint64_t(*whole));
    // A float is narrowed again before it is written, because widening 0.1f gives 0.10000000149
    // and not 0.1.
    if (auto number = value.as<double>())
        return field.kind->size == sizeof(float) ? toText(float(*number)) : toText(*number);
    const std::string* text = value.as<std::string>();
    if (!text || text->find_first_of(",\"\r\n") == text->npos) return text ? *text : "";

    // Commas, quotes and line breaks would split the cell, so such a text is put in quotes and its
    // own quotes are doubled: a "b" becomes "a ""b""".
    std::string quoted = "\"";
    for (char c : *text) quoted.append(c == '"' ? 2 : 1, c);
    return quoted + '"';
}

bool Util::writeCsv(const Type& type, const void* records, size_t count, const std::string& fileName)
{
    // Heading and rows both run over this one list, so that they cannot disagree about the columns
    // or their order.
    std::vector<const Field*> columns;
    for (const Field& field : type.fields())
        if (!field.is(Field::RUN_TIME)) columns.push_back(&field);

    std::string text;
    for (const Field* column : columns) text.append(column == columns.front() ? "" : ",").append(column->name);
    text += '\n';
    // The records come without their C++ type, so the step is the size that the type reports. They
    // must lie side by side and be of exactly this type. With a count of 0 only the heading is
    // written.
    for (const char* record = static_cast<const char*>(records); count > 0; --count, record += type.kind().size) {
        for (const Field* column : columns)
            text.append(column == columns.front() ? "" : ",").append(cellOf(*column, record));
        text += '\n';
    }
    return writeFile(fileName, text);
}
