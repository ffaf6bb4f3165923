#pragma once
#include "engine/data/date.h"
#include "engine/text/format.h"

#include <memory>
#include <vector>

class SaveSerializer;

// Something that can write itself into a saved text: its values one after the other, always in the same order.
class ISaveSerializable {
public:
    virtual ~ISaveSerializable() = default;
    virtual void AppendSaveString(SaveSerializer& serializer) const = 0;
};

// The signs that writer and reader agree on.
struct SaveSerializerConstant {
    static constexpr char FIELD_SEP = ',';
    static constexpr char CLASS_OBJECT_START = '{', CLASS_OBJECT_END = '}';
    static constexpr char ARRAY_START = '[', ARRAY_END = ']';
    static constexpr char STRING_START = '"', STRING_END = '"', STRING_ESCAPE = '\\';
    static constexpr std::string_view NULL_MARK = "nil", TRUE_MARK = "1", FALSE_MARK = "0";
    // These end a word that stands without quotes.
    static constexpr std::string_view tokenEndCharsetS = " \t\n\r,}]";
    // In quotes these are written as a backslash and the sign at the same place of the second list.
    static constexpr std::string_view charNeedEscapeCharsetS{"\\\"\0\t\n\r", 6};
    static constexpr std::string_view escapedNextCharsetS = "\\\"0tnr";
    static Date SAVE_ZERO_DATE() { return Date(2000, 1, 1); }
};

// Writes values as one short text without names: 1,"ab",nil,[3,1,2,3],{}
// SaveDeserializer reads the same values in the same order. Null (nullptr, nullopt) is a value, too.
class SaveSerializer : SaveSerializerConstant {
public:
    void writeBool(bool val) { writeWord(val ? TRUE_MARK : FALSE_MARK); }
    void writeChar(char32_t val);
    // Reads back as the very same value, unless a form such as "F2" asks for less. With the commas of "N0" it stands in
    // quotes and is read by readNumString().
    void writeNum(Number auto val, std::string_view format = {})
    {
        std::string text;
        if (format.empty() || !FormatArgument(val).print(text, format)) text = exactText(val);
        if (text.find_first_of(tokenEndCharsetS) == text.npos)
            writeWord(text);
        else
            appendEscaped(text);
    }
    void writeDateTimeSec(Date val) { writeNum((val - SAVE_ZERO_DATE()).steps() / Span::SECOND); }
    void writeString(const std::optional<std::string>& valStr);
    void writeClassObject(const ISaveSerializable* valClassObj);

    template<Number T>
    void writeNumArray(const std::vector<T>* valArray, std::string_view format = {})
    {
        writeArray(valArray, [&](T value) { writeNum(value, format); });
    }
    void writeStringArray(const std::vector<std::optional<std::string>>* valArray)
    {
        writeArray(valArray, [&](const auto& text) { writeString(text); });
    }
    template<std::derived_from<ISaveSerializable> T>
    void writeClassObjectArray(const std::vector<std::shared_ptr<T>>* valArray)
    {
        writeArray(valArray, [&](const auto& object) { writeClassObject(object.get()); });
    }

    const std::string& ToString() const { return strBld; }

private:
    static std::string exactText(std::integral auto value) { return toText(value); }
    static std::string exactText(std::floating_point auto value) { return toExactText(value); }

    void separate();
    void writeWord(std::string_view word);
    void appendEscaped(std::string_view text);
    void open(char bracket);
    void close(char bracket);

    template<class T, class WriteElement>
    void writeArray(const std::vector<T>* values, WriteElement writeElement)
    {
        if (!values) return writeWord(NULL_MARK);
        open(ARRAY_START);
        writeNum(int(values->size()));
        for (const T& value : *values) writeElement(value);
        close(ARRAY_END);
    }

    std::string strBld;
    bool needSep = false;
};
