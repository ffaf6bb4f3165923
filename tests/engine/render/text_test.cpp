/*
 * Checks how text with colour and size tags is cut into runs, broken into lines, shaped, ordered
 * when scripts of both directions meet, and drawn. The markup tests write the runs of readMarkup()
 * as one string, so text, colour and size are compared together. The layout tests build a Text and
 * ask it for lines, widths and spans, whose offsets count bytes of the text without its tags.
 */
#include "engine/render/markup.h"
#include "engine/render/shapes.h"
#include "engine/render/text.h"

#include <gtest/gtest.h>

static const Color BASE{1, 1, 1, 0.5f};

// "text:colour:size" of each run, the base colour as "-".
static std::string runs(std::string_view markup)
{
    std::string all;
    for (const MarkupRun& run : readMarkup(markup, BASE, 20)) {
        Color32 color = toBytes(run.color);
        // Half of 255 rounds to 128. A colour tag has to keep this alpha of the base colour, so it
        // is checked for coloured runs, too.
        EXPECT_EQ(color.a, 128);
        char name[10] = "-";
        if (run.color != BASE) snprintf(name, sizeof name, "%02x%02x%02x", color.r, color.g, color.b);
        all += "[" + run.text + ":" + name + ":" + std::to_string(int(run.size)) + "]";
    }
    return all;
}

TEST(Markup, ColoursAndSizesNestAndWhatIsNoTagStaysAsTyped)
{
    // A closing tag returns to the value around it: after the inner colour ends, c is ff0000
    // again. A closing tag without a partner vanishes but still splits the run, and a tag with an
    // unreadable value stays as text.
    const std::pair<const char*, const char*> CASES[] = {
        {"plain", "[plain:-:20]"},
        {"a<color=#102030>b<size=30>c\nd</size>e</color>f",
         "[a:-:20][b:102030:20][c\nd:102030:30][e:102030:20][f:-:20]"},
        {"<color=#ff0000>a<color=#00ff00>b</color>c", "[a:ff0000:20][b:00ff00:20][c:ff0000:20]"},
        {"a</color>b</size>c", "[a:-:20][b:-:20][c:-:20]"},
        {"1 < 2 <b>x</b> <color=nocolour> <color=#12345> <size=big> <",
         "[1 < 2 <b>x</b> <color=nocolour> <color=#12345> <size=big> <:-:20]"},
        {"", ""},
    };
    for (auto [markup, expected] : CASES) EXPECT_EQ(runs(markup), expected) << markup;
}

TEST(Markup, ANameAppearsAsTypedWhateverItContains)
{
    for (std::string name : {"<color=red>", "</color>", "<<size=90>>", "color=red>", "平常<", ""}) {
        std::string line = "<color=#ff8000>" + literalText(name) + "</color> joined";
        EXPECT_EQ(runs(line), (name.empty() ? "" : "[" + name + ":ff8000:20]") + "[ joined:-:20]");
    }
    // Brackets around a name don't turn it into a tag.
    EXPECT_EQ(runs("<" + literalText("color=red") + ">"), "[<color=red>:-:20]");
}

TEST(Text, LinesBreakAtBlanksAndBetweenChineseCharacters)
{
    const TextLook look{.size = 20};
    struct Case {
        const char* text;
        float width;
        int lines;
    };
    // A Chinese character is 20 wide at this size, so 100 holds five of them and ten need two
    // lines. At 99 just four fit, which gives 4 + 4 + 2.
    const Case CASES[] = {
        {"一二三四五六七八九十", 100, 2},
        {"一二三四五，六七八九", 100, 3}, // a line can't begin with a comma, so the character before it moves, too
        {"一二三四五六七八九十", 99, 3},
        {"one two", 60, 2},
        {"one two   ", 75, 1},             // blanks at the end need no room
        {"Incomprehensibilities", 100, 2}, // a word that is longer than the line
        {"a\n\nb\n", 100, 4},
        {"a\r\nb", 100, 2},
        {"一", 5, 1}, // always at least one letter
    };
    for (const Case& wanted : CASES) {
        Text text(wanted.text, look, wanted.width);
        EXPECT_EQ(text.lines(), wanted.lines) << wanted.text;
        EXPECT_LE(text.width(), std::max(wanted.width, 20.0f)) << wanted.text;
    }
    EXPECT_FLOAT_EQ(Text("一二三四五", look).width(), 100);
    EXPECT_EQ(Text("", look).height(), 0);
}

TEST(Text, NoScriptThatPlayersWriteInIsDrawnAsBoxes)
{
    const std::pair<const char*, int> CASES[] = {{"灯塔 Lantern é", 0}, {"مرحبا", 1}, {"שלום", 1},
                                                 {"สวัสดี", 0},           {"नमस्ते", 0},  {"❤️ ⭐ 👍🔥", 0},
                                                 {"ẹ́ а́ g̈", 0}};
    for (auto [text, turns] : CASES)
        for (const Font::Glyph& glyph : Font::standard()->shape(text)) {
            // Glyph 0 is what a font draws for a character it lacks.
            EXPECT_NE(glyph.number & 0xFFFF, 0) << text << " at " << glyph.byte;
            EXPECT_EQ(glyph.turns, turns) << text;
        }
}

TEST(Text, WhatRunsToTheLeftFindsItsPlaceInMixedAndWrappedLines)
{
    const std::pair<std::string, std::vector<const char*>> LINES[] = {
        {"abc אבג def", {"abc", "אבג", "def"}},
        {"אבג abc דהו 12", {"12", "דהו", "abc", "אבג"}},
        {"אבג <color=red>abc</color> דהו", {"דהו", "abc", "אבג"}},
        {literalText("\u202Exyz") + " 12/34", {"xyz", "12", "34"}}, // it can turn round nothing but itself
        {literalText("אבג") + ": 12 abc",
         {"אבג", "12", "abc"}}, // a name from right to left doesn't change the direction of the text around it
    };
    for (const auto& [line, words] : LINES) {
        std::string plain;
        for (const MarkupRun& run : readMarkup(line, {}, 20)) plain += run.text;
        const Text text(line, {.size = 20});
        float place = -1;
        for (const char* word : words) {
            // between() wants bytes of the text without tags, hence the search in plain. The words
            // are listed as they stand from left to right, so each must begin further right than
            // the last.
            const size_t first = plain.find(word);
            const std::vector<Text::Span> spans = text.between(first, first + strlen(word));
            ASSERT_EQ(spans.size(), 1) << line;
            EXPECT_GT(spans[0].from, place) << line << " at " << word;
            place = spans[0].from;
        }
    }
    const Text wrapped("אבג דהו", {.size = 20}, 40);
    EXPECT_EQ(wrapped.lines(), 2);
    // A Hebrew letter has two bytes in UTF-8, so 0 to 6 is the first word.
    EXPECT_FLOAT_EQ(wrapped.between(0, 6)[0].from, 0) << "the blank at the end of the line needs no room";
}

TEST(Text, ALabelThatTakesItsWidthFromItsTextKeepsItOnOneLine)
{
    for (const char* content : {"Lantern Reach 灯塔海峡", "AVATAR To. <size=31>W</size>", "x "}) {
        for (float size : {15.0f, 16.7f, 30.0f}) {
            float width = Text(content, {.size = size}).width();
            // The measured width comes back as the limit, so a small difference between measuring
            // and breaking would wrap the end of the text.
            EXPECT_EQ(Text(content, {.size = size}, width).lines(), 1) << content << size;
        }
    }
}

TEST(Text, APageOfPanelsPicturesAndTextIsDrawnInOneStep)
{
    Shapes shapes;
    std::vector<Ref<Texture>> icons;
    for (int i = 0; i < 5; ++i) icons.push_back(makeAsset<Texture>(Image(8, 8)));
    for (int row = 0; row < 300; ++row) {
        float y = row * 40.0f;
        // Row 150 begins at 150 * 40 = 6000, just where the second clip starts. Neither the change
        // of clip nor five different textures may split the drawing.
        shapes.setClip({0, row < 150 ? 0.0f : 6000.0f, 400, 6000});
        shapes.quad({}, {0, y, 400, 36}, {20, 30, 40});
        shapes.quad(icons[row % 5], {4, y + 4, 28, 28}, {});
        Text("第 " + std::to_string(row) + " row", {.size = 20, .outline = 1})
            .draw(shapes, {40, y, 300, 36}, TextAlignment::Left);
    }
    EXPECT_EQ(shapes.steps(), 1);
}
