/*
 * Follows texts from the files in which writers keep them to the label that shows them.
 * AuthoredTexts reads a folder, one file for a group, reports faults in wording and places to
 * fill, and produces the language file that LanguageString loads. The last test takes the built
 * texts and lets GameText find them by the names used in layouts.
 */
#include "game/core/text/authored_texts.h"

#include "engine/app/engine.h"
#include "engine/device/files.h"
#include "engine/scene/content.h"
#include "engine/ui/label.h"
#include "expect_error.h"
#include "game/core/text/language_string.h"
#include "texts/PopupText.h"

#include <gmock/gmock.h>

using testing::Contains;
using testing::HasSubstr;

// The file name decides the group, so these texts belong to Popup. Calls share one folder, and a
// later one overwrites the file.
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
    // An entry is a number, the names of its fillings in brackets and a note, then its words by
    // language. Repeated zh lines join with a line break, and quotes keep spaces at the ends.
    const AuthoredTexts texts = written(
        "# notes\n2 (price, goods) a purchase\nzh 花{0}\nzh 买{1}\nen {1} for {0}\n4\nzh \" 末\"\nen \"\\nend \"\n");
    LanguageString::LangStringContent english;
    ASSERT_TRUE(english.LoadFileText(texts.languageFile(1)));
    EXPECT_EQ(english._langType, "ENG");
    // All groups are written, also those without a file, and unused numbers become empty texts.
    // Both keep the positions equal to the numbers the game asks for.
    EXPECT_EQ(english._groupContent.size(), 42u);
    EXPECT_EQ(english[size_t(TextResGroupEnum::Popup)]._textArray,
              (std::vector<std::string>{"", "", "{1} for {0}", "", "\nend "}));
    EXPECT_EQ(texts.group(TextResGroupEnum::Popup).at(2).words[0], "花{0}\n买{1}");
    EXPECT_EQ(texts.group(TextResGroupEnum::Popup).at(4).words[0], " 末");
}

TEST(AuthoredTexts, AreCheckedBeforeAPlayerSeesThem)
{
    // Places are numbered from 0 in the order of the bracketed names, so with (price) alone {0} is
    // valid and {1} is not.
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

// Code and layouts use texts by name. The compiler checks the names in code, numberOf() finds those in layouts.
TEST(AuthoredTexts, AreCalledByName)
{
    const AuthoredTexts texts = written("2 TRADE (price, goods) every trade\nzh {0}{1}\nen {0}{1}\n3 VIP2 a level\nzh "
                                        "好\nen good\n4 note\nzh 好\nen good\n");
    EXPECT_EQ(texts.numberOf(TextResGroupEnum::Popup, "TRADE"), 2);
    EXPECT_EQ(texts.group(TextResGroupEnum::Popup).at(2).fillings.size(), 2u);
    EXPECT_EQ(texts.numberOf(TextResGroupEnum::Popup, "VIP2"), 3);
    // Text 4 has no name, since "note" is just a remark. An empty name must not find it.
    EXPECT_EQ(texts.numberOf(TextResGroupEnum::Popup, ""), std::nullopt);
    // This comes from the game's own texts, not from the file above, where TRADE is number 2.
    EXPECT_EQ(PopupText::TRADE.number, 68);
}

TEST(GameText, SaysWhatItsLayoutNames)
{
    Engine engine;
    Content content(std::vector<std::string>{"content", "build/made"});
    content.make("managers/TextResLang");
    const auto lettering = [&](const std::string& says) {
        // The name is part of the path too, which gives each layout a file of its own.
        content.put(says + "/Sign.yaml", "with: {Label: , GameText: {says: " + says + "}}");
        return content.make(says + "/Sign").get<UILabel>()->text();
    };
    EXPECT_EQ(lettering("BACK"), "返回");
    EXPECT_EQ(lettering("UIText.GO_THERE"), "前往");
    EXPECT_TRUE(content.problems().empty());

    // The expected error has to be announced before the call that raises it.
    expectError("no text is called BAKC, did you mean \"BACK\"?");
    lettering("BAKC");
    expectError("a text with places to fill needs code that fills them");
    lettering("PopupText.TRADE");
}
