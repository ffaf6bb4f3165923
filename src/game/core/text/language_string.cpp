/*
 * Holds the texts of several languages in named groups and converts them to and from lines: the
 * language first, then a header in square brackets for each group, with one escaped text per line
 * below it. Loading splits the source, parses it into new groups and then replaces the old ones as
 * a whole. Lookups by language call loadWhenDue() first, so the sources are read at the first
 * question if automatic loading is on. What is not found comes back as -1 or null.
 */
#include "game/core/text/language_string.h"

#include "engine/render/font.h"

#include <algorithm>

DESCRIBE(LanguageString::LangStringGroupContent) { FIELDS(_groupName, _textArray); }

DESCRIBE(LanguageString::LangStringContent)
{
    FIELDS(_langType);
    OPTIONAL_FIELDS(_font, _sourceTextFile, _groupContent);
}

DESCRIBE(LanguageString)
{
    FIELDS(_langArray, _defLangIndex, autoLoadTextFile);
    RUN_TIME_FIELDS(loadTextFileDone);
}

static constexpr char ESCAPE = '\\';
// This list and the next belong together by position: the line break at place 0 is written with
// the n at place 0.
static constexpr std::string_view NEED_ESCAPE = "\n\r\\";
static constexpr std::string_view REPLACE_ESCAPE = "nr\\";

// The last of several matches counts, in groups as in languages.
template<class List, class Name>
static int lastWith(const List& list, Name List::value_type::*name, std::string_view wanted)
{
    // Counts in int so that the loop can pass 0 and end; an empty list starts at -1 and is left at
    // once.
    for (int i = int(list.size()) - 1; i >= 0; --i)
        if (list[i].*name == wanted) return i;
    return -1;
}

template<class List>
static auto at(const List& list, int place)
{
    // Takes the -1 of lastWith() as it comes and turns it into null.
    return place >= 0 && place < int(list.size()) ? &list[place] : nullptr;
}

int LanguageString::LangStringContent::getGroupIndex(std::string_view groupName) const
{
    return lastWith(_groupContent, &LangStringGroupContent::_groupName, groupName);
}

const LanguageString::LangStringGroupContent*
LanguageString::LangStringContent::getGroupContent(std::string_view groupName) const
{
    return at(_groupContent, getGroupIndex(groupName));
}

bool LanguageString::LangStringContent::LoadFileText(std::string_view text)
{
    return LoadTextLines(SplitFileLine(text), true);
}

bool LanguageString::LangStringContent::LoadFileText()
{
    return _sourceTextFile && LoadFileText(_sourceTextFile->text());
}

bool LanguageString::LangStringContent::LoadTextLines(const std::vector<std::string>& lines, bool dropLastBlankLine)
{
    // Without a language in the first line nothing is changed, so the texts from before stay.
    if (lines.empty() || lines[0].empty()) return false;

    std::vector<LangStringGroupContent> groups;
    for (size_t i = 1; i < lines.size(); ++i) {
        const std::string& line = lines[i];
        if (line.starts_with('[')) {
            // For "[Popup]" the end is 6, and 5 letters from place 1 are the name. Searching from
            // the back lets a name contain a bracket; without a closing one the rest of the line
            // is taken.
            const size_t end = line.rfind(']');
            groups.push_back({line.substr(1, end == line.npos ? end : end - 1), {}});
        } else if (!groups.empty() && !(dropLastBlankLine && line.empty() && i + 1 == lines.size())) {
            // Blank lines are texts, too, because the position in the group is the number of a
            // text; dropping one would shift all behind it. Lines before the first header are
            // ignored.
            groups.back()._textArray.push_back(FromEscapedString(line));
        }
    }
    // The type is taken from the file as well, so a load can change under which name the language
    // is found.
    _langType = lines[0];
    _groupContent = std::move(groups);
    return true;
}

std::vector<std::string> LanguageString::LangStringContent::DumpTextLines() const
{
    std::vector<std::string> lines{_langType};
    for (const LangStringGroupContent& group : _groupContent) {
        lines.push_back('[' + group._groupName + ']');
        // A text that begins with a square bracket would be read back as a header, so it gets a
        // backslash, which FromEscapedString() removes again.
        for (const std::string& text : group._textArray)
            lines.push_back((text.starts_with('[') ? "\\" : "") + ToEscapedString(text));
    }
    return lines;
}

std::string LanguageString::ToEscapedString(std::string_view line)
{
    std::string escaped;
    for (const char letter : line) {
        // A line break inside a text becomes a backslash and n, which keeps every text on one
        // line.
        const size_t place = NEED_ESCAPE.find(letter);
        if (place == NEED_ESCAPE.npos)
            escaped += letter;
        else
            (escaped += ESCAPE) += REPLACE_ESCAPE[place];
    }
    return escaped;
}

std::string LanguageString::FromEscapedString(std::string_view text)
{
    std::string plain;
    for (size_t i = 0; i < text.size(); ++i) {
        // A backslash at the very end has nothing to escape and stays.
        if (text[i] != ESCAPE || i + 1 == text.size()) {
            plain += text[i];
            continue;
        }
        const char next = text[++i];
        const size_t place = REPLACE_ESCAPE.find(next);
        // A sign that is not in the list stands for itself.
        plain += place == REPLACE_ESCAPE.npos ? next : NEED_ESCAPE[place];
    }
    return plain;
}

std::vector<std::string> LanguageString::SplitFileLine(std::string_view text)
{
    constexpr std::string_view BYTE_ORDER_MARK = "\uFEFF";
    constexpr char END_OF_TEXT = '\x1A';
    if (text.starts_with(BYTE_ORDER_MARK)) text.remove_prefix(BYTE_ORDER_MARK.size());

    std::vector<std::string> lines;
    while (!text.empty()) {
        // Ends a line at either kind of break or at the end-of-text sign, behind which nothing is
        // read. A break at the end of the text adds no empty line.
        const size_t end = text.find_first_of("\r\n\x1A");
        lines.emplace_back(text.substr(0, end));
        if (end == text.npos || text[end] == END_OF_TEXT) break;
        // A carriage return with a line feed is one break. Taken as two it would add an empty
        // line, and with it a text, after each line.
        text.remove_prefix(end + (text.substr(end).starts_with("\r\n") ? 2 : 1));
    }
    return lines;
}

void LanguageString::loadWhenDue()
{
    if (autoLoadTextFile && !loadTextFileDone) ReloadAllSourceTextFile();
}

void LanguageString::ReloadAllSourceTextFile()
{
    // A language whose source is missing or faulty keeps its texts. The flag is set all the same,
    // so loadWhenDue() does not try again. Pointers to groups from before do not outlast a reload.
    for (LangStringContent& language : _langArray) language.LoadFileText();
    loadTextFileDone = true;
}

void LanguageString::ChooseLanguage(std::string_view langType)
{
    // An unknown language leaves the choice as it was. Nothing is loaded here, so the types are
    // compared as they stand at this moment.
    if (const int index = lastWith(_langArray, &LangStringContent::_langType, langType); index >= 0)
        _defLangIndex = index;
}

const LanguageString::LangStringContent* LanguageString::defLang()
{
    loadWhenDue();
    return at(_langArray, _defLangIndex);
}

const LanguageString::LangStringContent* LanguageString::operator[](size_t language)
{
    loadWhenDue();
    return at(_langArray, int(language));
}

int LanguageString::getLangIndex(std::string_view langType)
{
    loadWhenDue();
    return lastWith(_langArray, &LangStringContent::_langType, langType);
}

const LanguageString::LangStringContent* LanguageString::getContent(std::string_view langType)
{
    // getLangIndex() has loaded the sources by the time the entry is taken.
    return at(_langArray, getLangIndex(langType));
}

const LanguageString::LangStringGroupContent* LanguageString::getGroupContent(std::string_view langType,
                                                                              std::string_view groupName)
{
    const LangStringContent* content = getContent(langType);
    return content ? content->getGroupContent(groupName) : nullptr;
}

const LanguageString::LangStringGroupContent* LanguageString::getDefLangGroupContent(std::string_view groupName)
{
    const LangStringContent* content = defLang();
    return content ? content->getGroupContent(groupName) : nullptr;
}

void LanguageString::AddLangContent(const LangStringContent* content)
{
    // Adds a copy, even if the language is there already; searches by type then find the new one,
    // as the last match counts.
    if (content) _langArray.push_back(*content);
}
