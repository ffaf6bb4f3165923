/*
 * Converts texts between simplified and traditional characters, depending on the language version
 * of the game. The test first asks without a translator, then makes one from small tables and
 * switches the version between calls.
 */
#include "game/core/text/game_lang_translator.h"

#include "engine/app/engine.h"
#include "engine/scene/content.h"
#include "game/core/config/game_config.h"

#include <gtest/gtest.h>

TEST(GameLangTranslator, WritesTheOtherScriptInTheGamesOwn)
{
    Engine engine;
    GameConfig::GameLangVersion = GameConfig::LangVersion::CHS;
    EXPECT_EQ(GameLangTranslator::translate("機甲"), "機甲");

    Content content;
    content.put("share.txt", "!甲");
    // The tables work in pairs, by position. There is one pair for each direction because 發 and 髮
    // both become 发, while 发 can go back to just one of them, 發.
    content.put("chsSortByChs.txt", "发机");
    content.put("chtSortByChs.txt", "發機");
    content.put("chsSortByCht.txt", "机发发");
    content.put("chtSortByCht.txt", "機發髮");
    content.put("Translator.yaml",
                "with: {GameLangTranslator: {_share: share, _chsSortByChs: chsSortByChs, _chtSortByChs: chtSortByChs, "
                "_chsSortByCht: chsSortByCht, _chtSortByCht: chtSortByCht}}");
    content.make("Translator");

    // 无 is in no table and passes through unchanged.
    EXPECT_EQ(GameLangTranslator::translate("機甲發髮!无"), "机甲发发!无");
    EXPECT_TRUE(GameLangTranslator::available(U'发', true));
    EXPECT_FALSE(GameLangTranslator::available(U'發', false));
    EXPECT_TRUE(GameLangTranslator::available(U'甲', false));
    // With true, a character common to both scripts does not count.
    EXPECT_FALSE(GameLangTranslator::available(U'甲', true));
    GameConfig::GameLangVersion = GameConfig::LangVersion::CHT;
    EXPECT_EQ(GameLangTranslator::translate("机甲发"), "機甲發");
    GameConfig::GameLangVersion = GameConfig::LangVersion::ENG;
    EXPECT_EQ(GameLangTranslator::translate("机甲發"), "机甲發");
}
