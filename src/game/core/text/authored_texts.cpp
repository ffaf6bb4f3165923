/*
 * Reads text files into one map per group, keyed by number, and collects complaints instead of
 * stopping at them. read() hands each file to readGroup(), which cuts it into entries and stores
 * them through put(). faults() adds its checks of the maps to the collected complaints, and
 * languageFile() writes one language of them in the line format of LanguageString. Both take the
 * maps as they stand, so the reading has to come first.
 */
#include "game/core/text/authored_texts.h"

#include "engine/device/files.h"
#include "engine/text/format.h"
#include "engine/text/unicode.h"
#include "game/core/text/language_string.h"

#include <algorithm>
#include <filesystem>
#include <set>

void AuthoredTexts::read(const std::string& folder)
{
    std::vector<std::filesystem::path> files;
    for (const auto& entry : std::filesystem::directory_iterator(folder))
        if (entry.path().extension() == ".txt") files.push_back(entry.path());
    // A directory is listed in no fixed order; sorting keeps the order of the complaints the same
    // from run to run.
    std::sort(files.begin(), files.end());

    for (const auto& file : files) {
        const auto group = enumerationOf(TextResGroupEnum()).valueOf(file.stem().string());
        // A file that cannot be read counts as empty, so faults() reports its group as one without
        // texts unless put() fills it from elsewhere.
        if (group)
            readGroup(TextResGroupEnum(*group), file.filename().string(), readFile(file.string()).value_or(""));
        else
            m_Faults.push_back(file.filename().string() + ": there is no such group of texts");
    }
}

// "Quoted" words keep the blanks at their ends, which editors like to cut off.
static std::string unquoted(std::string_view words)
{
    // A lone quote is both the first and the last sign, so the length is asked first. The quotes
    // go before the escapes are resolved.
    if (words.size() >= 2 && words.front() == '"' && words.back() == '"') words = words.substr(1, words.size() - 2);
    return LanguageString::FromEscapedString(words);
}

static std::string_view takeWord(std::string_view& line)
{
    const std::string_view word = line.substr(0, line.find(' '));
    // Takes the blank along with the word: "12 BACK" leaves "BACK". After the last word there is
    // no blank, and min() keeps the cut within the line.
    line.remove_prefix(std::min(word.size() + 1, line.size()));
    return word;
}

// NO_PARTY, as the headers of names call it too (tools/texts/names.py).
static bool isName(std::string_view word)
{
    const auto fits = [](char c) { return (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') || c == '_'; };
    return !word.empty() && word[0] >= 'A' && word[0] <= 'Z' && std::all_of(word.begin(), word.end(), fits);
}

// An entry is open from its header until the next header or the end of the text. The header "12
// BACK (name, count)" gives index 12, the name BACK and two fillings; the lines marked zh or en
// below it hold the words. While index is negative no entry is open, and finish() stores nothing.
void AuthoredTexts::readGroup(TextResGroupEnum group, const std::string& name, std::string_view text)
{
    Text entry;
    int index = -1;
    std::set<size_t> begun;
    const auto finish = [&] {
        if (index >= 0) put(group, index, std::move(entry));
        entry = {}, begun.clear();
    };

    int number = 0;
    for (const std::string& line : split(text, "\n")) {
        // Counts before blank lines and remarks are skipped, so that the place matches what an
        // editor shows.
        const std::string place = name + " line " + std::to_string(++number);
        if (line.empty() || line.starts_with('#')) continue;

        const auto language = std::find_if(std::begin(LANGUAGES), std::end(LANGUAGES), [&](const Language& one) {
            return line.starts_with(std::string(one.mark) + ' ');
        });
        // Without an open entry a language line falls through to the header code, where its mark
        // is no number and is reported. The same happens to the lines below a faulty header.
        if (language != std::end(LANGUAGES) && index >= 0) {
            const size_t which = size_t(language - LANGUAGES);
            // Further lines of one language are joined by line breaks. Asking begun, not whether
            // the words are empty, keeps the break after a first line such as en "".
            if (!begun.insert(which).second) entry.words[which] += '\n';
            entry.words[which] += unquoted(std::string_view(line).substr(language->mark.size() + 1));
            continue;
        }

        finish();
        std::string_view rest = line;
        index = readNumber<int>(takeWord(rest)).value_or(-1);
        entry.place = place;
        if (index < 0) m_Faults.push_back(place + ": a number or a language is expected");
        if (isName(rest.substr(0, rest.find(' ')))) entry.name = takeWord(rest);
        // Without a closing bracket there are no fillings; what follows the bracket is ignored.
        if (const size_t end = rest.find(')'); rest.starts_with('(') && end != rest.npos)
            entry.fillings = split(rest.substr(1, end - 1), ", ");
    }
    finish();
}

void AuthoredTexts::put(TextResGroupEnum group, int index, Text text)
{
    // Built before try_emplace(), which may move the text away. The first text under a number
    // stays, and a later one is only reported.
    const std::string name = nameOf(group) + ' ' + std::to_string(index) + " (" + text.place + ')';
    const auto [present, isNew] = m_Groups[size_t(group)].try_emplace(index, std::move(text));
    if (!isNew) m_Faults.push_back(name + " stands in " + present->second.place + " already");
}

std::optional<int> AuthoredTexts::numberOf(TextResGroupEnum group, std::string_view name) const
{
    // The map is ordered, so of several texts with one name the lowest number wins. An empty name
    // finds nothing, although texts without a name exist.
    for (const auto& [index, text] : m_Groups[size_t(group)])
        if (!name.empty() && text.name == name) return index;
    return {};
}

std::optional<TextResGroupEnum> AuthoredTexts::groupOfNames(std::string_view title)
{
    const Enumeration& groups = enumerationOf(TextResGroupEnum());
    std::optional<int64_t> group = groups.valueOf(title);
    // The whole title goes first, so UIText finds its own group before "Text" is cut off;
    // PopupText is then tried as Popup.
    if (!group && title.ends_with("Text")) group = groups.valueOf(title.substr(0, title.size() - 4));
    return group ? std::optional(TextResGroupEnum(*group)) : std::nullopt;
}

// The numbers of the places in a text; -1 for a brace that is none.
static std::set<int> placesIn(std::string_view text)
{
    std::set<int> places;
    // "{0:D2} of {1}" gives 0 and 1. A brace that never closes gives -1 and ends the search, as
    // does a form that is not known.
    for (size_t i = text.find_first_of("{}"); i != text.npos; i = text.find_first_of("{}", i)) {
        const size_t end = text.find('}', i);
        const std::string_view place = text.substr(i + 1, end == text.npos ? 0 : end - i - 1);
        const size_t colon = std::min(place.find(':'), place.size());
        const std::string_view form = place.substr(colon);
        // The colon belongs to the form, so ":D2" has the three signs asked for here.
        const bool known = form.empty() || form == ":0.00" || (form.size() == 3 && (form[1] == 'D' || form[1] == 'F'));
        places.insert(text[i] == '{' && known ? readNumber<int>(place.substr(0, colon)).value_or(-1) : -1);
        i = end == text.npos ? text.size() : end + 1;
    }
    return places;
}

static size_t count(std::string_view text, std::string_view part)
{
    size_t found = 0;
    // Goes on behind each match, so matches do not overlap.
    for (size_t i = text.find(part); i != text.npos; i = text.find(part, i + part.size())) ++found;
    return found;
}

std::vector<std::string> AuthoredTexts::faults() const
{
    std::vector<std::string> faults = m_Faults;
    for (size_t group = 0; group < m_Groups.size(); ++group) {
        const std::string groupName = nameOf(TextResGroupEnum(group));
        if (m_Groups[group].empty()) faults.push_back(groupName + " has no texts");

        for (const auto& [index, text] : m_Groups[group]) {
            const auto complain = [&](std::string_view what) {
                faults.push_back(format("{0} {1} ({2}): {3}", groupName, index, text.place, what));
            };
            // The first language sets the places that the others are compared with.
            const std::set<int> places = placesIn(text.words[0]);
            for (size_t language = 0; language < text.words.size(); ++language) {
                const std::string& words = text.words[language];
                const std::string mark(LANGUAGES[language].mark);
                if (words.empty()) complain("no words in " + mark);
                for (const int place : placesIn(words)) {
                    if (place < 0) complain("a brace in " + mark + " is no place to fill");
                    // With two fillings the places 0 and 1 are given, and {2} is reported.
                    if (place >= int(text.fillings.size()))
                        complain(format("{0} fills {{{1}}}, which the game does not give", mark, place));
                }
                // Empty words are left out here, as they have been reported already.
                if (!words.empty() && placesIn(words) != places)
                    complain(mark + " fills other places than " + std::string(LANGUAGES[0].mark));
                if (count(words, "<color=") != count(words, "</color>"))
                    complain("a colour in " + mark + " never ends");
            }
            // Looks at the first language only; if another one does use a place, the comparison
            // above has reported that.
            if (!text.fillings.empty() && places.empty()) complain("nothing is filled in");
        }
    }
    return faults;
}

std::string AuthoredTexts::languageFile(size_t language) const
{
    LanguageString::LangStringContent content;
    content._langType = LANGUAGES[language].tag;
    for (size_t group = 0; group < m_Groups.size(); ++group) {
        auto& texts = content._groupContent.emplace_back(nameOf(TextResGroupEnum(group)))._textArray;
        for (const auto& [index, text] : m_Groups[group]) {
            // The position in the array is the number of the text. Numbers come in rising order,
            // so each resize makes this text the last one and fills gaps with empty texts: after 0
            // and 3, places 1 and 2 are empty lines.
            texts.resize(size_t(index) + 1);
            texts.back() = text.words[language];
        }
    }
    std::string file;
    for (const std::string& line : content.DumpTextLines()) (file += line) += '\n';
    return file;
}
