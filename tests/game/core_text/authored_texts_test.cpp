#include "game/core/text/authored_texts.h"

#include "engine/device/files.h"
#include "engine/text/number.h"
#include "engine/text/unicode.h"
#include "game/core/text/language_string.h"

#include <filesystem>
#include <gmock/gmock.h>

using testing::Contains;
using testing::HasSubstr;

static AuthoredTexts written(const std::string& file)
{
    const std::string folder = testing::TempDir() + "authored_texts";
    makeFolder(folder);
    writeFile(folder + "/Popup.txt", file);
    AuthoredTexts texts;
    texts.read(folder);
    return texts;
}

TEST(AuthoredTexts, BecomeALanguageFile)
{
    const AuthoredTexts texts = written("# notes\n2 (price, goods) a purchase\nzh 花{0}\nzh 买{1}\nen {1} for {0}\n4\nzh \" 末\"\nen \"\\nend \"\n");
    LanguageString::LangStringContent english;
    ASSERT_TRUE(english.LoadFileText(texts.languageFile(1)));
    EXPECT_EQ(english._langType, "ENG");
    EXPECT_EQ(english._groupContent.size(), 42u);
    EXPECT_EQ(english[size_t(TextResGroupEnum::Popup)]._textArray, (std::vector<std::string>{"", "", "{1} for {0}", "", "\nend "}));
    EXPECT_EQ(texts.group(TextResGroupEnum::Popup).at(2).words[0], "花{0}\n买{1}");
    EXPECT_EQ(texts.group(TextResGroupEnum::Popup).at(4).words[0], " 末");
}

TEST(AuthoredTexts, AreCheckedBeforeAPlayerSeesThem)
{
    const std::pair<const char*, const char*> cases[] = {
        {"1\nzh 好\n", "no words in en"},
        {"1\nzh 好\nen good\n1\nzh 好\nen good\n", "stands in Popup.txt line 1 already"},
        {"1 (price)\nzh {0}和{1}\nen {0} and {1}\n", "zh fills {1}, which the game does not give"},
        {"1 (a, b)\nzh {0}和{1}\nen {0}\n", "en fills other places than zh"},
        {"1 (a)\nzh {0:X}\nen {0}\n", "a brace in zh is no place to fill"},
        {"1 (a)\nzh {0\nen {0}\n", "a brace in zh is no place to fill"},
        {"1 (a)\nzh 好\nen good\n", "nothing is filled in"},
        {"1\nzh <color=red>好\nen good\n", "a colour in zh never ends"},
        {"one\nzh 好\nen good\n", "a number or a language is expected"},
    };
    for (const auto& [file, fault] : cases) EXPECT_THAT(written(file).faults(), Contains(HasSubstr(fault))) << file;
}

// The commas up to the end of the call around this place.
static size_t furtherArguments(std::string_view code)
{
    size_t commas = 0;
    int depth = 0;
    bool quoted = false;
    for (size_t i = 0; i < code.size() && depth >= 0; ++i) {
        if (code[i] == '"' && (i == 0 || code[i - 1] != '\\')) quoted = !quoted;
        if (quoted) continue;
        if (code[i] == '(' || code[i] == '{') ++depth;
        if (code[i] == ')' || code[i] == '}') --depth;
        if (code[i] == ',' && depth == 0) ++commas;
    }
    return commas;
}

// Code names texts by group and number. One without words would show as nothing at all, and a forgotten filling as "{1}".
TEST(AuthoredTexts, HoldWhatTheCodeAsksFor)
{
    constexpr std::string_view GET = "TextResLang::get(", FORMAT = "format(", ENUM = "TextResGroupEnum::";
    AuthoredTexts texts;
    texts.read();
    texts.read("build/made/texts"); // those of the tables
    for (const auto& entry : std::filesystem::recursive_directory_iterator("src/game")) {
        if (entry.path().extension() != ".cpp") continue;
        const std::string file = readFile(entry.path().string()).value_or("");
        for (size_t at = file.find(GET); at != file.npos; at = file.find(GET, at + 1)) {
            std::string_view call = std::string_view(file).substr(at + GET.size());
            const std::string_view arguments = call.substr(0, call.find(')'));
            const std::vector<std::string> parts = split(arguments.substr(arguments.starts_with(ENUM) ? ENUM.size() : 0), ", ");
            const auto group = enumerationOf(TextResGroupEnum()).valueOf(parts[0]);
            const std::optional<int> number = readNumber<int>(parts.back());
            if (!group || !number) continue; // worked out at run time

            const std::string place = entry.path().string() + ": " + std::string(arguments);
            const auto& all = texts.group(TextResGroupEnum(*group));
            ASSERT_TRUE(all.contains(*number)) << place;
            if (!std::string_view(file).substr(0, at).ends_with(FORMAT)) continue;
            EXPECT_EQ(all.at(*number).fillings.size(), furtherArguments(call.substr(arguments.size() + 1))) << place;
        }
    }
}
