/*
 * Exercises what a device offers: notices, work beside the frames, protected texts, folders and
 * the browser. MemoryDevice serves where nothing real is needed; tests that run a SystemDevice
 * keep its files in a temporary folder and remove them at the end. News of a state change, a
 * transfer or a job is seen only at a fixed point, deliverNotices() or poll(), and several tests
 * check that nothing shows earlier.
 */
#include "engine/device/files.h"
#include "engine/device/log.h"
#include "engine/device/memory_device.h"
#include "engine/device/system_device.h"

#include <filesystem>
#include <gtest/gtest.h>
#include <sys/stat.h>
#include <thread>

TEST(Device, NoticesComeInOrderAndOnlyOnAChange)
{
    MemoryDevice phone;
    std::string heard;
    // Plays one frame: the changes since the last call are delivered together.
    const auto frame = [&] {
        phone.deliverNotices([&](Device::Notice notice) {
            heard += notice.kind == Device::Notice::FOCUSED ? notice.on ? "focused " : "unfocused "
                     : notice.on                            ? "paused "
                                                            : "resumed ";
        });
    };
    // The device starts out focused, so this changes nothing and must not be heard.
    phone.setFocused(true);
    frame();
    EXPECT_EQ(heard, "");

    phone.setPaused(true); // some systems tell of the focus first, some later, some never
    // Set after the pause but heard before it, so the order of notices doesn't follow the order of
    // the calls. Focus that returns during the pause is held back until "resumed" has been told,
    // and the repeated setPaused(false) adds nothing.
    phone.setFocused(false);
    frame();
    phone.setFocused(true);
    frame();
    phone.setPaused(false);
    phone.setPaused(false);
    frame();
    EXPECT_EQ(heard, "unfocused paused resumed focused ");
}

TEST(Device, BothAskersOfAFrameGetTheSameAnswer)
{
    MemoryDevice phone;
    phone.server.serve([](const Request&) { return StandInTransport::Reply{.body = "news"}; });
    const Transfer news({"http://news/"});
    Background<int> decoding([] { return 7; });
    Background<int> failing([]() -> int { throw std::runtime_error("no picture"); });
    // Moving hands the job over, and the new owner gets the result even though the move came
    // before the poll.
    const Background<int> dropped = std::move(decoding);
    // Nothing counts as done before poll(), so everyone who asks within one frame hears the same.
    EXPECT_FALSE(news.done());
    EXPECT_FALSE(dropped.done());

    phone.poll();
    EXPECT_TRUE(news.done());
    EXPECT_TRUE(dropped.done());
    // What a job throws is kept and thrown again to whoever asks for the result.
    EXPECT_THROW(failing.result(), std::runtime_error);
}

TEST(Device, WorkBesideTheFramesEndsBetweenThem)
{
    Workers workers(2);
    std::atomic<int> ran = 0;
    std::vector<Background<std::string>> jobs;
    for (int i = 0; i < 50; ++i) {
        jobs.emplace_back([&ran, i] {
            ++ran;
            return std::to_string(i);
        });
    }
    // Gives up the last ten jobs, possibly while they run, which must not disturb the others. The
    // last one left is number 39.
    jobs.erase(jobs.begin() + 40, jobs.end());
    while (!jobs.back().done()) {
        // Gives the workers time to finish, yet the answer may not change until poll() has run.
        std::this_thread::yield();
        EXPECT_FALSE(jobs.back().done());
        workers.poll();
    }
    EXPECT_EQ(jobs.back().result(), "39");
}

TEST(Device, AProtectedTextOpensOnThisDeviceOnly)
{
    MemoryDevice phone, other;
    const std::string secret = phone.protect("credential");
    EXPECT_EQ(phone.unprotect(secret), "credential");
    EXPECT_NE(phone.protect("credential"), secret);
    // Another device's text, one with its start cut off, one that is no Base64 and an empty one
    // all give an empty text, with no exception.
    for (const std::string& foreign :
         {other.protect("credential"), secret.substr(4), std::string("no Base64"), std::string()}) {
        EXPECT_EQ(phone.unprotect(foreign), "");
    }

    struct stat file;
    // Protecting has left a key file in the user folder, which only its owner may read or write.
    // The mask drops the bits for the file type.
    ASSERT_EQ(stat((phone.userFolder + "/device.key").c_str(), &file), 0);
    EXPECT_EQ(file.st_mode & 0777, 0600u);

    // The key outlives the run.
    const std::string folder = testing::TempDir() + "tarvex_device";
    std::string kept;
    {
        // Lives only inside this block, so the second device must find key and preferences in the
        // folder, not in memory.
        SystemDevice first({.userFolder = folder});
        kept = first.protect("credential");
        first.preferences.set("LoginCredential", kept);
    }
    ASSERT_EQ(stat(folder.c_str(), &file), 0);
    EXPECT_EQ(file.st_mode & 0777, 0700u);
    SystemDevice second({.userFolder = folder});
    EXPECT_EQ(second.unprotect(second.preferences.text("LoginCredential")), "credential");
    std::filesystem::remove_all(folder);
}

TEST(Device, ThePlayersFilesLieInHisHomeUnlessTheSystemHasAFullPathForThem)
{
    const std::string home = testing::TempDir() + "home", usual = home + "/.local/share/tarvex";
    setenv("HOME", home.c_str(), true);
    const auto folderWith = [](const std::string& path) {
        setenv("XDG_DATA_HOME", path.c_str(), true);
        return SystemDevice::dataFolder("tarvex");
    };
    EXPECT_EQ(folderWith(""), usual);
    // A relative path is ignored, since the XDG rules accept absolute ones only, and the usual
    // folder is taken.
    EXPECT_EQ(folderWith("here"), usual);
    EXPECT_EQ(folderWith(home + "/data"), home + "/data/tarvex");
}

TEST(Device, AddressesReachTheBrowserAsOneArgumentOrNotAtAll)
{
    const std::string folder = testing::TempDir() + "tarvex_browser";
    const std::string browser = folder + "/browser", seen = folder + "/seen";
    makeFolder(folder);
    writeFile(browser,
              "#!/bin/sh\nprintf '%s|' \"$#\" \"$@\" > '" + seen + ".part'\nmv '" + seen + ".part' '" + seen + "'\n");
    chmod(browser.c_str(), 0700);

    SystemDevice desktop({.userFolder = folder, .browser = browser});
    LogReader log;
    // Local files, scripts, an option for the browser, nothing and an address without a scheme all
    // stay unopened. The log may tell of a refusal but not quote the address, which can carry a
    // token.
    for (const char* refused : {"file:///etc/passwd", "javascript:alert(1)", "--help", "", "news?token=secret"})
        EXPECT_FALSE(desktop.openAddress(refused));
    EXPECT_FALSE(log.saw("secret"));

    // Full of characters that a shell would act on. The leading 1 in the result shows that they
    // arrived unchanged as a single argument, and the capitals that the scheme is matched in any
    // case.
    const std::string address = "HTTP://a/\"'; b;$(touch x)`id`&c";
    EXPECT_TRUE(desktop.openAddress(address));
    // The browser runs beside the test, so this waits for its file, for 2,000 steps of at least a
    // millisecond.
    for (int i = 0; i < 2000 && !readFile(seen); ++i) std::this_thread::sleep_for(std::chrono::milliseconds(1));
    EXPECT_EQ(readFile(seen), "1|" + address + "|");
    std::filesystem::remove_all(folder);
}
