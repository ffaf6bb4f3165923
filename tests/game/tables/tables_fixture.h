/*
 * Gives tests an engine with the built tables loaded and lets them change the language of all
 * texts. The constructor hands the tables to the registry and runs the engine once, so a test can
 * look up records from its first line. The order of the members matters, since tables is taken
 * from content.
 */
#pragma once
#include "engine/app/engine.h"
#include "engine/scene/content.h"
#include "game/core/text/authored_texts.h"
#include "game/core/text/language_string.h"
#include "game/core/text/text_res_lang.h"
#include "game/tables/static_res_manager.h"

#include <gtest/gtest.h>

// The game's own tables and words, as a player has them.
struct GameTables : testing::Test {
    GameTables()
    {
        manager.useTables(*tables);
        engine.run(0.1);
    }

    // From now on everything speaks this language: 0 Chinese, 1 English.
    void speak(size_t language)
    {
        // Read once for the whole test program and then shared. There are two entries, so language
        // must be 0 or 1.
        static const std::array<std::string, 2> files = [] {
            AuthoredTexts texts;
            texts.read("content/texts");
            texts.read("build/made/texts");
            return std::array{texts.languageFile(0), texts.languageFile(1)};
        }();
        auto& store = SceneObject::makeTemplate("words").add<LanguageString>();
        LanguageString::LangStringContent content;
        content.LoadFileText(files[language]);
        store.AddLangContent(&content);
        // The first call sets up the text instance, later ones replace its words.
        if (TextResLang::textResInstance())
            TextResLang::replaceTextResInstance(&store);
        else
            TextResLang::findTextResInstance(&store);
        // The store serves for this call alone; the step completes its removal before the test
        // goes on.
        store.object().destroy();
        engine.step(0);
    }

    Engine engine;
    Content content{"build/made"};
    SceneObject* tables = content.object("StaticTables");
    StaticResManager& manager = SceneObject::make("Tables").add<StaticResManager>();
};
