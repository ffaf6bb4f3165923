/*
 * Loads language files, in which a language code is followed by bracketed groups of one text per
 * line, and dumps them again. A text's line within its group is its number, so blank lines count.
 */
#include "game/core/text/language_string.h"

#include <gtest/gtest.h>

using Language = LanguageString::LangStringContent;

TEST(LanguageFile, IsReadInGroupsAndLines)
{
    Language language;
    // Lines before the first group are dropped, and reading stops at the \x1A. A header may lack
    // its closing bracket. A backslash before an unknown letter vanishes, but one at the end of a
    // line stays.
    ASSERT_TRUE(language.LoadFileText(
        "\uFEFFCHS\r\nnobody's line\r\n[Attribute]\ra\\nb\n\\[x]\n\n\r\\q\\\n[Item\n[a]b]\nlast\n\n\x1Anot read"));
    EXPECT_EQ(language._langType, "CHS");
    ASSERT_EQ(language._groupContent.size(), 3u);
    EXPECT_EQ(language[0]._textArray, (std::vector<std::string>{"a\nb", "[x]", "", "", "q\\"}));
    EXPECT_EQ(language[1]._groupName, "Item");
    EXPECT_EQ(language[2]._groupName, "a]b");
    EXPECT_EQ(language[2]._textArray, (std::vector<std::string>{"last", ""}));

    EXPECT_FALSE(language.LoadFileText(""));
    EXPECT_FALSE(language.LoadFileText("\n[Attribute]\nx"));
    // A failed load leaves the former groups.
    EXPECT_EQ(language._groupContent.size(), 3u);
}

TEST(LanguageFile, ComesBackAsItWasWritten)
{
    // Texts that need escaping: "[head" would pass for a group, and a real line break must differ
    // from a written \n.
    const std::vector<std::string> texts{"", "plain", "[head", "two\r\nlines\\n", "\\", " 中文 "};
    const Language written{"ENG", {}, {}, {{"Popup", texts}, {"Empty", {}}, {"Popup", {"later"}}}};

    Language read;
    ASSERT_TRUE(read.LoadTextLines(written.DumpTextLines(), false));
    EXPECT_EQ(read[0]._textArray, texts);
    EXPECT_EQ(read.DumpTextLines(), written.DumpTextLines());
    // Of two groups with one name the later counts.
    EXPECT_EQ(read.getGroupIndex("Popup"), 2);
    EXPECT_EQ(read.getGroupContent("Popup")->_textArray[0], "later");
    EXPECT_EQ(read.getGroupContent("popup"), nullptr);
}
