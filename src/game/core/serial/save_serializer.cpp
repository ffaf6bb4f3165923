/*
 * Appends values to one growing string, with a flag that tells whether the next value needs a
 * comma in front. Words, quoted strings and opening brackets all pass through separate(), while
 * open() and close() set the flag themselves, so no comma follows an opening bracket.
 */
#include "game/core/serial/save_serializer.h"

#include "engine/text/unicode.h"

void SaveSerializer::separate()
{
    if (needSep) strBld += FIELD_SEP;
    needSep = true;
}

void SaveSerializer::writeWord(std::string_view word)
{
    separate();
    strBld += word;
}

void SaveSerializer::appendEscaped(std::string_view text)
{
    separate();
    strBld += STRING_START;
    for (char c : text) {
        // A tab is at place 3 of the first list and is written as a backslash and the t at place 3
        // of the second.
        const size_t place = charNeedEscapeCharsetS.find(c);
        if (place == charNeedEscapeCharsetS.npos)
            strBld += c;
        else
            strBld += {STRING_ESCAPE, escapedNextCharsetS[place]};
    }
    strBld += STRING_END;
}

void SaveSerializer::writeChar(char32_t val)
{
    std::string character;
    appendCharacter(character, val);
    appendEscaped(character);
}

void SaveSerializer::writeString(const std::optional<std::string>& valStr)
{
    if (valStr)
        appendEscaped(*valStr);
    else
        writeWord(NULL_MARK);
}

void SaveSerializer::writeClassObject(const ISaveSerializable* valClassObj)
{
    if (!valClassObj) return writeWord(NULL_MARK);
    open(CLASS_OBJECT_START);
    valClassObj->AppendSaveString(*this);
    close(CLASS_OBJECT_END);
}

void SaveSerializer::open(char bracket)
{
    separate();
    strBld += bracket;
    needSep = false;
}

void SaveSerializer::close(char bracket)
{
    strBld += bracket;
    needSep = true;
}
