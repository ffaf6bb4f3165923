/*
 * Checks the word table at three depths: the shape of its tree, its searches and masking on chosen
 * texts, and its agreement with a plain search over random words. Add() builds the tree, in which
 * words with a common beginning share a node, and the lookups then walk it from the root. Texts
 * are compared in a plain form, so width, case and spaces between letters do not hide a word,
 * while Replace() still has to mask the characters as they were typed.
 */
#include "game/core/names/ban_name_table.h"

#include <algorithm>
#include <gtest/gtest.h>
#include <random>
#include <set>

static BanNameTable tableOf(std::initializer_list<const char*> words)
{
    BanNameTable table;
    for (const char* word : words) table.Add(word);
    return table;
}

TEST(BannedWords, ShareTheirBeginnings)
{
    BanNameTable table = tableOf({"abc", "abd"});
    EXPECT_EQ(table.rootNode()->portion, u"ab");
    EXPECT_FALSE(table.rootNode()->isName);
    table.Add("ab");
    EXPECT_TRUE(table.rootNode()->isName);
    table.Add("xyz");
    // "xyz" shares no letter with "ab", so the root has to split: its portion becomes empty and
    // the old root moves under u'a' with its two children, c and d.
    EXPECT_EQ(table.rootNode()->portion, u"");
    ASSERT_EQ(table.rootNode()->children.size(), 2u);
    EXPECT_EQ(table.rootNode()->children.at(u'a')->children.size(), 2u);
}

TEST(BannedWords, AreFoundAnywhereAndInEveryDress)
{
    EXPECT_FALSE(BanNameTable().ContainsAny("abc"));
    const BanNameTable table = tableOf({"ab", "abcd", "代充"});
    EXPECT_TRUE(table.Contains("ABCD"));
    EXPECT_FALSE(table.Contains("abc"));
    EXPECT_FALSE(table.Contains("abcde"));
    EXPECT_TRUE(table.ContainsAny("xxＡｂxx"));
    EXPECT_TRUE(table.ContainsAny("我代充你"));
    EXPECT_FALSE(table.ContainsAny("代你充"));
    for (const char* spread : {"an a b", "A\u00A0B", "我代\u3000充你"})
        EXPECT_TRUE(table.ContainsAny(spread)) << spread;
    EXPECT_FALSE(table.ContainsAny("a bee")) << "only whole words";
    int end;
    // Both "ab" and "abcd" begin here. The longest one wins, and end is the index just behind it:
    // 4, not 2.
    EXPECT_TRUE(table.StartsWithAny(u"abcdz", 0, end));
    EXPECT_EQ(end, 4);
    EXPECT_FALSE(table.StartsWithAny(u"abcdz", 1, end));
    EXPECT_EQ(end, -1);
}

TEST(BannedWords, AreMaskedLetterByLetter)
{
    const BanNameTable table = tableOf({"bad", "がく", "fin"});
    EXPECT_EQ(table.Replace("a bad day", u'*'), "a *** day");
    EXPECT_EQ(table.Replace("ＢＡＤbad", u'*'), "******");
    EXPECT_EQ(table.Replace("good", u'*'), "good");
    // One letter that is two in its plain form is touched as a whole, two that join into one as well.
    EXPECT_EQ(table.Replace("a\uFB01n!", u'*'), "a**!");
    // The half-width letters join into a katakana letter, which is not the hiragana one in the
    // list.
    EXPECT_EQ(table.Replace("x\uFF76\uFF9E\u304Fx", u'*'), "x\uFF76\uFF9E\u304Fx");
    // Three code points, the second a combining mark, make two letters and so two stars.
    EXPECT_EQ(table.Replace("x\u304B\u3099\u304Fx", u'*'), "x**x");
    EXPECT_EQ(BanNameTable().Replace("bad", u'*'), "bad");
}

// Against a plain list of words, with few letters, so that words and texts meet often.
TEST(BannedWords, AgreeWithALookAtEveryWord)
{
    std::mt19937 random(5);
    const auto anyText = [&](size_t longest) {
        std::string text;
        for (size_t length = 1 + random() % longest; length > 0; --length) text += char('a' + random() % 3);
        return text;
    };
    for (int round = 0; round < 300; ++round) {
        BanNameTable table;
        std::set<std::string> words;
        // insert() also returns the word when it was there before, so the table gets duplicates
        // too.
        for (int i = 0; i < 8; ++i) table.Add(*words.insert(anyText(5)).first);
        for (int i = 0; i < 30; ++i) {
            const std::string text = anyText(7);
            const bool holds = std::any_of(words.begin(), words.end(),
                                           [&](const std::string& word) { return text.find(word) != text.npos; });
            EXPECT_EQ(table.ContainsAny(text), holds) << text;
            EXPECT_EQ(table.Contains(text), words.contains(text)) << text;
            EXPECT_EQ(table.Replace(text, u'*') != text, holds) << text;
        }
    }
}
