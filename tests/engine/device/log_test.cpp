#include "engine/device/files.h"
#include "engine/device/log.h"
#include "expect_error.h"

#include <filesystem>
#include <gtest/gtest.h>

TEST(Log, KeepsTextsWordForWordAndErrorsWithTheirCauses)
{
    LogReader reader;
    expectError("bundle");
    Log::info("<color=red>two\nlines</color>", "Hub/News");
    try {
        try {
            throw std::runtime_error("file too short");
        } catch (...) {
            std::throw_with_nested(std::runtime_error("cannot open the bundle"));
        }
    } catch (...) {
        Log::exception("Patcher");
    }

    ASSERT_EQ(reader.lines().size(), 2u);
    EXPECT_EQ(reader.lines()[0].text, "<color=red>two\nlines</color>");
    EXPECT_EQ(reader.lines()[0].context, "Hub/News");
    EXPECT_EQ(reader.lines()[1].text, "cannot open the bundle: file too short");
    EXPECT_EQ(reader.lines()[1].level, Log::Level::Error);
}

TEST(Files, AFileIsReplacedWholeOrNotAtAll)
{
    const std::string folder = testing::TempDir() + "tarvex_files/a/b";
    const std::string path = folder + "/text";
    ASSERT_TRUE(makeFolder(folder));
    EXPECT_TRUE(makeFolder(folder));
    EXPECT_FALSE(readFile(path));
    EXPECT_FALSE(readFile(folder));

    const std::string bytes("first\r\n\0\xff", 9);
    EXPECT_TRUE(writeFile(path, bytes));
    EXPECT_EQ(readFile(path), bytes);
    EXPECT_TRUE(writeFile(path, ""));
    EXPECT_EQ(readFile(path), "");
    EXPECT_FALSE(writeFile(folder, "in place of a folder"));

    EXPECT_EQ(std::distance(std::filesystem::directory_iterator(folder), {}), 1) << "nothing may stay beside the file";
    std::filesystem::remove_all(testing::TempDir() + "tarvex_files");
}
