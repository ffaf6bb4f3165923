/*
 * Copies the content folders into a temporary one, plants mistakes there by replacing text, runs
 * two Python programs on the copy and looks for the expected messages in what they write to
 * stderr. This is done twice, each time on a fresh copy, because some mistakes are told only once
 * others are gone. Paths are relative, so it has to run in the folder that holds both content and
 * tools.
 */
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
    const std::vector<Mistake> many = {
        {"units", "charInfoId: 1002", "charInfoId: 1001",
         "units.yaml:N: charInfoId 1001 is used by content/tables/units.yaml:N"},
        {"units", "[纸鹭, Paper Heron]", "[纸鹭]", "units.yaml:N: a text needs its Chinese and its English"},
        {"pilots", "{1003: 20", "{1999: 20", "pilots.yaml:N: there is no unit 1999"},
        {"missions", "CASH 2000]", "CASH lots]", "missions.yaml:N: \"CASH lots\" is no reward"},
        {"missions", "Reach player level {0}", "Reach player level {1}", "missions.yaml:N: "},
        {"items", "itemClass: ", "class: ", "items.yaml:N: itemClass is missing"},
        {"ships", "shipInfoId: ", "id: ", ": shipInfoId is missing"},
        {"chapters", "levelName: Map_Canyon", "levelName: Map_Canon", "Map_Canon is no map"},
        {"chapters", "bosses: [2005, ", "bosses: [2005, 2005, ", "bosses is for 11 stages"},
        {"skills", "skillCoolDown: 8", "skillCoolDown: soon", "skills.yaml:N: skillCoolDown takes a number"},
        {"waves/harbour", "when: wave 1 after", "when: wave 3 after", "wave 2 would wait for ever"},
    };
    const std::vector<Mistake> few = {
        {"units", "touch: Notched", "tuoch: Notched",
         "units.yaml:N: nobody reads tuoch"}, // told when the rest is right
        {"../server/offers", "ITEM 3001 10 8000 0", "ITEM 3991 10 8000 0",
         "offers.yaml:N: \"ITEM 3991 10 8000 0\": there is no item 3991"},
        {"../server/offers", "[永久月卡, Permanent card]", "[永久月卡]", "a text needs its Chinese and its English"},
    };
    namespace fs = std::filesystem;
    for (const auto& mistakes : {many, few}) {
        const fs::path folder = fs::path(testing::TempDir()) / "tables_with_mistakes";
        // told.txt is only appended to, so one left by an earlier round could satisfy the checks
        // below.
        fs::remove_all(folder);
        fs::create_directories(folder / "content");
        for (const char* part : {"content/tables", "content/places", "content/server", "content/texts"})
            fs::copy(part, folder / part, fs::copy_options::recursive);
        for (const Mistake& mistake : mistakes) {
            // A name may climb out of the tables: ../server/offers ends at
            // content/server/offers.yaml.
            const std::string path = folder / "content/tables" / (std::string(mistake.file) + ".yaml");
            // Reading the file anew for each mistake keeps those already planted in it; units
            // takes two in the first round. Only the first match is replaced.
            std::string text = readFile(path).value();
            const size_t at = text.find(mistake.right);
            ASSERT_NE(at, text.npos) << mistake.right;
            writeFile(path, text.replace(at, std::string(mistake.right).size(), mistake.wrong));
        }

        // The quote before the scripts' folder stays open here, and each program name below closes
        // it. That folder is made absolute because cd comes first.
        const std::string there =
            "cd '" + folder.string() + "' && /usr/bin/python3 -B '" + fs::absolute("tools/tables").string();
        for (const char* program : {"/lay_out.py' made", "/offers.py'"})
            EXPECT_NE(std::system((there + program + " 2>> told.txt").c_str()), 0);
        // Which line it is changes with every record that designers add.
        const std::string told = std::regex_replace(readFile(folder / "told.txt").value(), std::regex(":[0-9]+"), ":N");
        // A message that begins with units.yaml:12: is compared as units.yaml:N:.
        for (const Mistake& mistake : mistakes) EXPECT_THAT(told, testing::HasSubstr(mistake.told));
        EXPECT_FALSE(fs::exists(folder / "made")) << "nothing is made of tables with mistakes";
    }
}
