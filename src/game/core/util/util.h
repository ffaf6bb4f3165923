#pragma once
#include "engine/data/date.h"
#include "engine/data/records.h"
#include "engine/math/color.h"

class Component;
class Sprite;
class Texture;

// Small things that many screens and replies need.
class Util {
public:
    // ---- what players type. Names and messages keep letters, digits and everything beyond code 127 but emoji; names
    // also lose wide blanks. A character beyond code 127 weighs 2, others 1. The answer is the weight of all that is
    // valid, the output as much of it as fits.
    static int GetValidNameStr(std::string_view checkStr, int maxLength, std::string& outputString);
    static int GetValidMessageStr(std::string_view checkStr, int maxLength, std::string& outputString);
    // English words need what the rule drops: blanks, apostrophes, stops and commas, here as in print, which are beyond
    // code 127.
    static std::string AsPrinted(std::string words);
    // What somebody has typed into a message: printed in an English game, as it is in a Chinese one.
    static std::string TypedWords(std::string words);
    static std::string ReplaceWhitespace(std::string_view input);
    static std::string ReplaceEmoji(std::string_view input);

    // ---- replies. Lists arrive as rows of texts below a row of field names: see readTable.
    template<Described T>
    static std::vector<T> ReadPackedJsonObjectArray(const Json& jsonObject)
    {
        return readTable<T>(jsonObject);
    }
    static std::string DecodeEncodedNonAsciiCharacters(std::string_view value) { return resolveUnicodeEscapes(value); }

    // ---- time, as the device shows it
    static Date ConvertStringToDateTime(std::string_view timeString); // now for an empty text
    static Date UnixTimeStampToDateTime(double unixTimeStamp) { return Date::fromUnix(unixTimeStamp).toLocal(); }
    static int64_t GetUnixTimeStamp();

    // "ff8000" or "ff800080": red, green, blue and perhaps alpha. Throws a FormatError for other digits.
    static Color ColorFromHex(std::string_view hexString);
    static Ref<Sprite> TextureToSprite(const Ref<Texture>& texture);

    // ---- files and log
    static std::string GetStreamingAssetsPath(std::string_view filename);
    static void EditorLog(std::string_view msg, const Component* context = nullptr);
    static void EditorLogWarning(std::string_view msg, const Component* context = nullptr);
    static void EditorLogError(std::string_view msg, const Component* context = nullptr);
    // One line a record below a line of field names. False when the file cannot be written.
    template<Described T>
    static bool WriteCSV(const std::vector<T>& dataList, const std::string& saveFileName)
    {
        return writeCsv(T::type(), dataList.data(), dataList.size(), saveFileName);
    }

private:
    static bool writeCsv(const Type& type, const void* records, size_t count, const std::string& fileName);
};
