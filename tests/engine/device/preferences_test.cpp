#include "engine/device/files.h"
#include "engine/device/log.h"
#include "engine/device/preferences.h"

#include <chrono>
#include <filesystem>
#include <gtest/gtest.h>
#include <limits>
#include <sys/resource.h>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>

struct PreferencesTest : testing::Test {
    const std::string folder = testing::TempDir() + "tarvex_preferences";
    const std::string file = folder + "/preferences.db";

    PreferencesTest() { makeFolder(folder); }
    ~PreferencesTest() override { std::filesystem::remove_all(folder); }
};

TEST_F(PreferencesTest, NumbersConvertAndTextsDoNot)
{
    Preferences store;
    store.set("half", 2.5f);
    store.set("huge", 3e9f);
    store.set("nan", std::numeric_limits<float>::quiet_NaN());
    store.set("whole", 7);
    store.set("digits", "7");

    EXPECT_EQ(store.integer("half"), 2);
    EXPECT_EQ(store.integer("huge", -1), -1);
    EXPECT_EQ(store.integer("nan", -1), -1);
    EXPECT_EQ(store.number("whole"), 7.0f);
    EXPECT_EQ(store.integer("digits", -1), -1);
    EXPECT_EQ(store.text("whole", "none"), "none");
    EXPECT_EQ(store.text("Digits", "none"), "none");
}

TEST_F(PreferencesTest, AKilledGameKeepsWhatWasWrittenBefore)
{
    const pid_t game = fork();
    if (game == 0) {
        Preferences store(file);
        store.set("BGMusic", 0.1f);
        store.set("LoginServerId", std::string_view("3\0;'\xE6\x9C\xBA", 7));
        sleep(60); // killed long before
        _exit(1);
    }
    const auto isOnDisk = [&] { return Preferences(file).text("LoginServerId") != ""; };
    for (int i = 0; i < 500 && !isOnDisk(); ++i) std::this_thread::sleep_for(std::chrono::milliseconds(20));
    kill(game, SIGKILL);
    waitpid(game, nullptr, 0);

    const Preferences store(file);
    EXPECT_EQ(store.number("BGMusic"), 0.1f);
    EXPECT_EQ(store.text("LoginServerId"), std::string("3\0;'\xE6\x9C\xBA", 7));
}

TEST_F(PreferencesTest, WhatBelongsTogetherOutlivesAKillTogether)
{
    int written[2];
    ASSERT_EQ(pipe(written), 0);
    for (int round = 1; round <= 6; ++round) {
        const pid_t game = fork();
        if (game == 0) {
            Preferences store(file);
            for (int i = 0;; ++i) {
                const std::string page(size_t(9000 + i), 'x');
                store.set({{"guild", page}, {"player", page}});
                store.save();
                if (write(written[1], "!", 1) != 1) _exit(1);
            }
        }
        char one;
        ASSERT_EQ(read(written[0], &one, 1), 1);
        std::this_thread::sleep_for(std::chrono::milliseconds(7 * round)); // somewhere in the next
        kill(game, SIGKILL);
        waitpid(game, nullptr, 0);
        const Preferences store(file);
        EXPECT_GE(store.text("guild").size(), 9000u);
        EXPECT_EQ(store.text("guild").size(), store.text("player").size());
    }
}

TEST_F(PreferencesTest, ASliderThatWritesInEveryFrameLeavesItsLastValue)
{
    {
        Preferences store(file);
        for (int i = 0; i < 600; ++i) {
            store.set("CameraZoomLevel", float(i));
            if (i % 4 == 0) std::this_thread::sleep_for(std::chrono::milliseconds(2));
            if (i == 300) store.save();
        }
        EXPECT_GE(Preferences(file).number("CameraZoomLevel"), 300);
    }
    EXPECT_EQ(Preferences(file).number("CameraZoomLevel"), 599);
}

TEST_F(PreferencesTest, ADamagedStoreGivesWayToItsLastGoodCopy)
{
    {
        Preferences store(file);
        for (int i = 0; i < 1000; ++i) store.set("key" + std::to_string(i), i);
    }
    const std::string bytes = *readFile(file);
    std::string holed = bytes;
    std::fill(holed.begin() + 4096, holed.begin() + 12288, '#');
    for (const std::string& damaged : {std::string("no store at all, but long enough to look like one"),
                                       bytes.substr(0, bytes.size() / 2), std::string(), holed}) {
        for (const bool hasCopy : {true, false}) {
            writeFile(file, damaged);
            if (!hasCopy) std::filesystem::remove(file + ".copy");
            if (!hasCopy && damaged.empty()) continue; // as good as new
            LogReader log;
            {
                Preferences store(file);
                EXPECT_EQ(store.integer("key1", -1), hasCopy ? 1 : -1);
                EXPECT_EQ(store.integer("key999", -1), hasCopy ? 999 : -1);
                store.set("new", 1);
            }
            EXPECT_TRUE(log.saw(hasCopy ? "last good copy" : "begins anew"));
            EXPECT_EQ(readFile(file + ".damaged"), damaged);
            EXPECT_EQ(Preferences(file).integer("new"), 1);
        }
        std::filesystem::remove(file);
        Preferences store(file);
        for (int i = 0; i < 1000; ++i) store.set("key" + std::to_string(i), i);
    }
}

TEST_F(PreferencesTest, AStoreThatHasLostItsLogIsAsGoodAsItsCopy)
{
    const Preferences reader(file); // or the log would end with the store
    {
        Preferences store(file);
        store.set("guest", "Tasu");
    }
    writeFile(file + ".alone", *readFile(file));
    EXPECT_EQ(Preferences(file + ".alone").text("guest"), "Tasu");
}

TEST_F(PreferencesTest, AStoreThatCouldNotBeMadeIsKeptAsSoonAsItCan)
{
    const std::string folder = file + ".later", later = folder + "/store";
    Preferences store(later);
    store.set("guest", "Tasu");
    EXPECT_FALSE(store.save());
    makeFolder(folder);
    EXPECT_TRUE(store.save());
    EXPECT_EQ(Preferences(later).text("guest"), "Tasu");
}

TEST_F(PreferencesTest, AFullDiskHidesNothingAndTakesWhatWasWrittenOnceItHasRoom)
{
    Preferences(file).set("guest", "Tasu");
    const pid_t game = fork();
    if (game == 0) {
        rlimit room;
        getrlimit(RLIMIT_FSIZE, &room);
        const rlimit none{1, room.rlim_max};
        signal(SIGXFSZ, SIG_IGN);
        setrlimit(RLIMIT_FSIZE, &none);
        {
            Preferences store(file);
            if (store.text("guest") != "Tasu") _exit(1);
            store.set("world", "Three Schools");
            store.save();
            setrlimit(RLIMIT_FSIZE, &room);
        }
        _exit(0);
    }
    int ended = -1;
    waitpid(game, &ended, 0);
    EXPECT_EQ(ended, 0) << "the player seems to be a new one";
    EXPECT_EQ(Preferences(file).text("world"), "Three Schools");
}

TEST_F(PreferencesTest, TheGoodCopyOutlivesAFullDisk)
{
    {
        Preferences store(file);
        store.set("world", std::string(200000, 'x'));
    }
    writeFile(file, "no store at all, but long enough to look like one");
    const pid_t game = fork();
    if (game == 0) {
        const rlimit room{65536, 65536}; // for a new store, and not for this one
        signal(SIGXFSZ, SIG_IGN);
        setrlimit(RLIMIT_FSIZE, &room);
        {
            const Preferences store(file);
        }
        _exit(0);
    }
    waitpid(game, nullptr, 0);
    EXPECT_EQ(Preferences(file).text("world").size(), 200000u);
}
