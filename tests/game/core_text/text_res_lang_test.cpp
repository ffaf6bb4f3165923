/*
 * Tests the one object the game asks for its texts: how it takes over a store of languages,
 * survives scene changes, accepts a newer store and loads texts from files. First come stores
 * built by hand, then a layout, and at the end the output of the build together with the name
 * lists. A question that has no answer returns a placeholder with the group and number, never an
 * error.
 */
#include "game/core/text/text_res_lang.h"

#include "engine/app/engine.h"
#include "engine/device/files.h"
#include "engine/device/settings.h"
#include "engine/scene/content.h"
#include "game/core/names/name_lists.h"
#include "game/core/text/language_string.h"

#include <gtest/gtest.h>

struct Texts : testing::Test {
    // A store as a scene brings it: one text in each of two languages.
    LanguageString& store(std::string chinese, std::string english)
    {
        auto& made = SceneObject::make("store").add<LanguageString>();
        const LanguageString::LangStringContent languages[] = {{"CHS", {}, {}, {{"Attribute", {chinese}}}},
                                                               {"ENG", {}, {}, {{"Attribute", {english}}}}};
        for (const auto& language : languages) made.AddLangContent(&language);
        return made;
    }
    static std::string first() { return TextResLang::get(TextResGroupEnum::Attribute, 0); }

    Engine engine;
};

TEST_F(Texts, AnswerAlsoWhatIsMissing)
{
    EXPECT_EQ(first(), "TEXT_Attribute_0");
    // Replacing needs something to replace: without an instance it returns null and creates none.
    // findTextResInstance() below is the call that sets one up.
    EXPECT_EQ(TextResLang::replaceTextResInstance(&store("早", "early")), nullptr);
    EXPECT_EQ(TextResLang::textResInstance(), nullptr);

    TextResLang::findTextResInstance(&store("早", "early"));
    EXPECT_EQ(first(), "早");
    EXPECT_EQ(TextResLang::get(TextResGroupEnum::Attribute, 1), "TEXT_Attribute_1");
    EXPECT_EQ(TextResLang::get(TextResGroupEnum::Attribute, -1), "TEXT_Attribute_-1");
    EXPECT_EQ(TextResLang::get(TextResGroupEnum::TarvexSeries, 0), "TEXT_TarvexSeries_0");
}

TEST_F(Texts, LiveThroughScenesUntilNewOnesArrive)
{
    TextResLang::findTextResInstance(&store("内置", "built in"));
    // The object has moved to the scene of survivors, so it does not go away with the scene that
    // brought it.
    EXPECT_EQ(TextResLang::textResInstance()->object().scene(), &engine.world().survivors());
    SceneObject& second = SceneObject::make("texts of the next scene");
    second.add<TextResLang>();
    // A second instance marks its own object for removal, and the first goes on answering.
    EXPECT_TRUE(second.isMarked());
    EXPECT_EQ(first(), "内置");

    settings().set("language", "ENG");
    TextResLang::replaceTextResInstance(&store("下载", "downloaded"));
    EXPECT_EQ(first(), "downloaded");
    // The answer must still hold after a frame, when objects marked earlier may be gone.
    engine.step(0);
    EXPECT_EQ(first(), "downloaded");
}

TEST_F(Texts, AreReadFromTheirFilesAtTheFirstQuestion)
{
    Content content;
    content.put("words/ENG.txt", "ENG\n[Attribute]\nof\n");
    content.put("words/Texts.yaml", R"(
with: {TextResLang: {textRes: Store}}
children:
  - name: Store
    with:
      LanguageString:
        autoLoadTextFile: true
        _langArray: [{_langType: CHS}, {_langType: ENG, _sourceTextFile: words/ENG}]
        _defLangIndex: 1
)");
    content.make("words/Texts");
    EXPECT_TRUE(content.problems().empty());
    EXPECT_EQ(first(), "of");
}

// What the build made of the words, loaded as the game loads it.
TEST_F(Texts, ArriveAsTheyWereWritten)
{
    // Paths are relative and the files come from the build, so this needs a finished build and the
    // project folder as the working directory.
    Content content(std::vector<std::string>{"content", "build/made"});
    content.make("managers/TextResLang");
    EXPECT_EQ(TextResLang::get(TextResGroupEnum::UIText, 101), "确定");
    EXPECT_EQ(TextResLang::get(TextResGroupEnum::Chapter, 1), "峡谷快递");

    NameLists names;
    names.LoadBanNameList(readFile("build/made/names/BanName.bytes").value());
    names.LoadPreNameList(readFile("build/made/names/PreName.bytes").value());
    names.LoadPostNameList(readFile("build/made/names/PostName.bytes").value());
    Random random(3);
    const std::string name = names.GetRandomName(random);
    // 的 joins the two halves of a name. It is text 0 of Attribute, so finding it shows that the
    // name lists use the loaded texts and not the placeholder.
    EXPECT_NE(name.find("的"), name.npos) << name;
    EXPECT_FALSE(names.IsBanWord(name));
    EXPECT_TRUE(names.IsBanWord("低價代充"));
}
