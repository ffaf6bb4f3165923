/*
 * Walks once through a text with cPos and hands out values in the order in which the caller asks
 * for them. Reading a value starts with beginValue, which takes the separator if needSep says that
 * one is due and notes the start for error messages. Opening a bracket clears needSep, and closing
 * one sets it again. Between values, cPos rests behind any blanks.
 */
#include "game/core/serial/save_deserializer.h"

#include "engine/text/unicode.h"

// Names the start of the value, since cPos has already moved past it when a number turns out to be
// bad.
void SaveDeserializer::failAtStart() const { throw FormatError(format("formatting error at {0}", errorStartPos)); }

char SaveDeserializer::peek() const
{
    if (isEnd()) throw FormatError("EOF");
    return str[cPos];
}

// At the end of the text the search gives npos; the minimum turns that into the size, which isEnd
// understands.
void SaveDeserializer::skipWhitespace() { cPos = std::min(str.find_first_not_of(" \t\n\r", cPos), str.size()); }

void SaveDeserializer::skipChar(char tokenChar, bool skipLeadingWs, bool skipTrailingWs)
{
    if (skipLeadingWs) skipWhitespace();
    if (peek() != tokenChar) {
        std::string_view rest = std::string_view(str).substr(cPos);
        std::string found;
        appendCharacter(found, takeCharacter(rest));
        throw FormatError(format("unexpected character '{2}' at {0}, expecting '{1}'", cPos, tokenChar, found));
    }
    ++cPos;
    if (skipTrailingWs) skipWhitespace();
}

void SaveDeserializer::beginValue()
{
    if (needSep) skipChar(FIELD_SEP);
    needSep = true;
    peek();
    errorStartPos = cPos;
}

bool SaveDeserializer::compareToken(std::string_view word)
{
    const size_t end = cPos + word.size();
    if (str.compare(cPos, word.size(), word) != 0) return false;
    // A longer word that merely begins with the mark does not count. On a mismatch cPos stays put,
    // so the caller can try another mark.
    if (end < str.size() && tokenEndCharsetS.find(str[end]) == tokenEndCharsetS.npos) return false;
    cPos = end;
    skipWhitespace();
    return true;
}

bool SaveDeserializer::readBool()
{
    beginValue();
    if (compareToken(TRUE_MARK)) return true;
    if (compareToken(FALSE_MARK)) return false;
    throw FormatError(format("unexpected bool value at {0}", cPos));
}

char32_t SaveDeserializer::takeCharacterInQuotes()
{
    if (peek() == STRING_ESCAPE) {
        ++cPos;
        // The place in one set picks the character from the other, so both must keep the same
        // order. If the character is in neither, the escape sign is dropped and the character
        // stands for itself.
        const size_t place = escapedNextCharsetS.find(peek());
        if (place != escapedNextCharsetS.npos) return ++cPos, charNeedEscapeCharsetS[place];
    }
    std::string_view rest = std::string_view(str).substr(cPos);
    const char32_t character = takeCharacter(rest);
    // With 10 bytes in all, a three-byte character at 4 shrinks the rest from 6 to 3, so cPos
    // becomes 7.
    cPos = str.size() - rest.size();
    return character;
}

char32_t SaveDeserializer::readChar()
{
    beginValue();
    // Blanks behind the opening mark belong to the content and must not be skipped.
    skipChar(STRING_START, false, false);
    const char32_t character = takeCharacterInQuotes();
    skipChar(STRING_END, false);
    return character;
}

std::optional<std::string> SaveDeserializer::readString()
{
    beginValue();
    if (compareToken(NULL_MARK)) return {};
    skipChar(STRING_START, false, false);
    std::string text;
    while (peek() != STRING_END) appendCharacter(text, takeCharacterInQuotes());
    skipChar(STRING_END, false);
    return text;
}

std::string SaveDeserializer::readNumString()
{
    beginValue();
    if (peek() == STRING_START) {
        needSep = false; // the separator is behind us already
        return *readString();
    }
    const size_t end = std::min(str.find_first_of(tokenEndCharsetS, cPos), str.size());
    std::string word = str.substr(cPos, end - cPos);
    cPos = end;
    skipWhitespace();
    return word;
}

bool SaveDeserializer::openOrNone(char bracket, const char* refusal)
{
    beginValue();
    if (peek() == bracket) {
        skipChar(bracket);
        // The first value in a bracket has no separator before it.
        needSep = false;
        return true;
    }
    if (!compareToken(NULL_MARK)) throw FormatError(format(refusal, cPos));
    return false;
}

bool SaveDeserializer::readClassObjectStart()
{
    return openOrNone(CLASS_OBJECT_START, "unexpected class object at {0}");
}

int SaveDeserializer::readArrayStart()
{
    if (!openOrNone(ARRAY_START, "unexpected array object at {0}")) return -1;
    // The count is itself the first value in the bracket, so a separator stands before every
    // element, even the first.
    const int count = readNum<int>();
    if (count < 0) failAtStart();
    return count;
}

void SaveDeserializer::readEnd(char bracket)
{
    skipChar(bracket);
    // After an empty object needSep is still false from the opening, yet the next value outside
    // needs a separator.
    needSep = true;
}
