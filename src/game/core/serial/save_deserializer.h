#pragma once
#include "engine/text/format_error.h"
#include "game/core/serial/save_serializer.h"

#include <functional>

// Reads what a SaveSerializer wrote, value by value in the same order. Blanks may stand around all signs. A text that
// is not as expected throws a FormatError; the reader is of no use after it.
class SaveDeserializer : SaveSerializerConstant {
public:
    explicit SaveDeserializer(std::string text) : str(std::move(text)) {}

    // Reads the values of one object and makes it.
    template<class T>
    using LoadObjectDelegate = std::function<T(SaveDeserializer&)>;

    bool isEnd() const { return cPos >= str.size(); }

    bool readBool();
    char32_t readChar();
    template<Number T>
    T readNum()
    {
        const std::optional<T> value = readNumber<T>(readNumString());
        if (!value) failAtStart();
        return *value;
    }
    std::string readNumString();
    Date readDateTimeSec() { return SAVE_ZERO_DATE() + Span::ofSeconds(double(readNum<int64_t>())); }
    std::optional<std::string> readString();
    static std::optional<std::string> LoadString(SaveDeserializer& deserializer) { return deserializer.readString(); }

    // For a null object it returns an empty T.
    template<class T>
    T readClassObject(const LoadObjectDelegate<T>& loadObjCallback)
    {
        if (!readClassObjectStart()) return T();
        T object = loadObjCallback(*this);
        readClassObjectEnd();
        return object;
    }
    bool readClassObjectStart(); // false for null; otherwise the values of the object follow
    void readClassObjectEnd() { readEnd(CLASS_OBJECT_END); }

    // With a size the array has exactly so many elements: the rest is dropped, missing ones are empty.
    std::optional<std::vector<int>> readIntArray(int destArraySize = -1)
    {
        return readArray<int>([](SaveDeserializer& from) { return from.readNum<int>(); }, destArraySize);
    }
    std::optional<std::vector<std::optional<std::string>>> readStringArray(int destArraySize = -1)
    {
        return readArray<std::optional<std::string>>(LoadString, destArraySize);
    }
    template<class T>
    std::optional<std::vector<T>> readClassObjectArray(const LoadObjectDelegate<T>& loadObjCallback,
                                                       int destArraySize = -1)
    {
        return readArray<T>([&](SaveDeserializer& from) { return from.readClassObject<T>(loadObjCallback); },
                            destArraySize);
    }
    int readArrayStart(); // how many elements follow, or -1 for null
    void readArrayEnd() { readEnd(ARRAY_END); }

private:
    template<class T>
    std::optional<std::vector<T>> readArray(const LoadObjectDelegate<T>& readElement, int size)
    {
        const int count = readArrayStart();
        if (count < 0 && size < 0) return {};
        // No reserve(): a damaged text may have a much too large count.
        std::vector<T> values;
        for (int place = 0; place < count; ++place) {
            T value = readElement(*this);
            if (size < 0 || place < size) values.push_back(std::move(value));
        }
        if (count >= 0) readArrayEnd();
        if (size >= 0) values.resize(size);
        return values;
    }

    void beginValue();
    void skipWhitespace();
    char peek() const;
    void skipChar(char tokenChar, bool skipLeadingWs = true, bool skipTrailingWs = true);
    bool compareToken(std::string_view word);
    bool openOrNone(char bracket, const char* refusal);
    void readEnd(char bracket);
    char32_t takeCharacterInQuotes();
    [[noreturn]] void failAtStart() const;

    const std::string str;
    size_t cPos = 0;
    size_t errorStartPos = 0; // where the present value began
    bool needSep = false;
};
