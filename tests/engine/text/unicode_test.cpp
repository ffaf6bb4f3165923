/*
 * Checks the text helpers: conversion between UTF-8 and UTF-16 units, cutting, normal forms, case,
 * dictionary order, trimming and splitting. Broken input is replaced by U+FFFD instead of being
 * refused, and texts that compare as equal in the dictionary must also share a hash.
 */
#include "engine/text/unicode.h"

#include <gtest/gtest.h>

TEST(Unicode, NamesAreCountedAndCutInUnitsWithoutHalvingAnEmoji)
{
    std::string name = "银a🚀b";
    EXPECT_EQ(countUnits(name), 5u);
    // The index is the number of units allowed. The rocket takes two, so a limit of 3 would halve
    // it and gives "银a" again.
    const char* cuts[] = {"", "银", "银a", "银a", "银a🚀", "银a🚀b", "银a🚀b"};
    for (size_t count = 0; count < std::size(cuts); ++count) EXPECT_EQ(cutToUnits(name, count), cuts[count]);
    EXPECT_EQ(fromUnits(toUnits(name)), name);
}

TEST(Unicode, BadBytesAndHalfPairsReadAsOneMark)
{
    // The literal is split because "b" is a hex digit and would otherwise be read as part of \xff.
    EXPECT_EQ(toUnits("a\xff"
                      "b\xe9\x93"),
              u"a\uFFFD"
              u"b\uFFFD");
    const char16_t halves[] = {u'a', 0xD83D, u'b', 0xDE80, 0};
    EXPECT_EQ(fromUnits(halves), "a\uFFFDb\uFFFD");
    EXPECT_EQ(toUnits(toNfkc(toLower("A\xff"))), u"a\uFFFD");
    EXPECT_EQ(dictionaryHash("\xff"), dictionaryHash("\uFFFD"));
}

TEST(Unicode, FormsAndCaseAreThoseOfNoLanguage)
{
    EXPECT_EQ(toLower("ÄI银İ"), "äi银i\u0307");
    EXPECT_EQ(toNfc("e\u0301"), "é");
    EXPECT_EQ(toNfkc("ＡＢ①"), "AB1");
    EXPECT_TRUE(equalIgnoringCase("Straße ÄB", "sTRAßE äb"));
    EXPECT_FALSE(equalIgnoringCase("ab", "ab "));
}

TEST(Unicode, DictionaryOrderAgreesWithItsHash)
{
    EXPECT_LT(compareInDictionary("apple", "Banana"), 0);
    EXPECT_LT(compareInDictionary("a", "A"), 0);
    EXPECT_LT(compareInDictionary("zebra", "银"), 0);
    EXPECT_EQ(compareInDictionary("é", "e\u0301"), 0);
    EXPECT_EQ(dictionaryHash("é"), dictionaryHash("e\u0301"));
    EXPECT_NE(dictionaryHash("a"), dictionaryHash("A"));
}

TEST(Unicode, TextsAreTrimmedAndSplit)
{
    EXPECT_EQ(trimmed(" \u3000\r\n a b \u2003"), "a b");
    EXPECT_EQ(trimmed(" \u3000"), "");
    using Pieces = std::vector<std::string>;
    EXPECT_EQ(split("a;; b;", ";"), (Pieces{"a", "", " b", ""}));
    EXPECT_EQ(split("a;; b;", ";", EmptyPieces::Drop), (Pieces{"a", " b"}));
    // An empty text still yields one piece, the empty one.
    EXPECT_EQ(split("", ";"), Pieces{""});
}
