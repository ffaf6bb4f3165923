#include "engine/device/files.h"

#include <filesystem>
#include <gmock/gmock.h>
#include <regex>

// Designers work without a compiler: what they get wrong must be told in their own terms.
TEST(TableChecker, TellsEveryMistakeWithItsPlace)
{
    struct Mistake {
        const char *file, *right, *wrong, *told;
    };
    const Mistake mistakes[] = {
        {"units", "charInfoId: 1002", "charInfoId: 1001",
         "units.yaml line N: charInfoId 1001 is used by units.yaml line N"},
        {"units", "[纸鹭, Paper Heron]", "[纸鹭]",
         "units.yaml line N: a text of Char needs its Chinese and its English"},
        {"pilots", "{1003: 20", "{1999: 20", "pilots.yaml line N: there is no unit 1999"},
        {"missions", "CASH 2000]", "CASH lots]", "missions.yaml line N: \"CASH lots\" is no reward"},
        {"missions", "Reach player level {0}", "Reach player level {1}", "missions.yaml line N: "},
        {"items", "itemClass: ", "class: ", "items.yaml line N: itemClass is missing"},
        {"ships", "shipInfoId: ", "id: ", ": shipInfoId is missing"},
        {"chapters", "levelName: Map_Canyon", "levelName: Map_Canon", "Map_Canon is no map"},
        {"chapters", "bosses: [2005, ", "bosses: [2005, 2005, ", "bosses is for 11 stages"},
        {"units", "touch: Notched", "tuoch: Notched", "units.yaml line N: nobody reads tuoch"},
        {"skills", "skillCoolDown: 8", "skillCoolDown: soon", "skills.yaml line N: skillCoolDown takes a number"},
        {"../server/offers", "ITEM 3001 10 8000 0", "ITEM 3991 10 8000 0",
         "offers.yaml line N: \"ITEM 3991 10 8000 0\": there is no item 3991"},
        {"waves/harbour", "when: wave 1 after", "when: wave 3 after", "wave 2 would wait for ever"},
    };
    namespace fs = std::filesystem;
    const fs::path folder = fs::path(testing::TempDir()) / "tables_with_mistakes";
    fs::remove_all(folder);
    fs::create_directories(folder / "content");
    for (const char* part : {"content/tables", "content/places", "content/server"})
        fs::copy(part, folder / part, fs::copy_options::recursive);
    for (const Mistake& mistake : mistakes) {
        const std::string path = folder / "content/tables" / (std::string(mistake.file) + ".yaml");
        std::string text = readFile(path).value();
        const size_t at = text.find(mistake.right);
        ASSERT_NE(at, text.npos) << mistake.right;
        writeFile(path, text.replace(at, std::string(mistake.right).size(), mistake.wrong));
    }

    const std::string there = "cd '" + folder.string() + "' && python3 -B '" + fs::absolute("tools/tables").string();
    for (const char* program : {"/lay_out.py' made", "/offers.py'"})
        EXPECT_NE(std::system((there + program + " 2>> told.txt").c_str()), 0);
    // Which line it is changes with every record that designers add.
    const std::string told =
        std::regex_replace(readFile(folder / "told.txt").value(), std::regex("line [0-9]+"), "line N");
    for (const Mistake& mistake : mistakes) EXPECT_THAT(told, testing::HasSubstr(mistake.told));
    EXPECT_FALSE(fs::exists(folder / "made")) << "nothing is made of tables with mistakes";
}
