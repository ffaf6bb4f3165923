/*
 * Runs the tests with a listener that compares the log with the expected errors after each one and
 * then resets shared state. expectError only adds to a list that is cleared when a test starts, so
 * it must be called while the test runs. The temporary folder is made before the tests and removed
 * after them.
 */
#include "engine/device/log.h"
#include "engine/device/reset.h"
#include "engine/device/settings.h"
#include "expect_error.h"

#include <cstdlib>
#include <filesystem>
#include <gtest/gtest.h>
#include <memory>
#include <vector>

static std::vector<std::string> expected;

void expectError(std::string part) { expected.push_back(std::move(part)); }

// Around every test: no error that nobody expected, and nothing left behind for the next one.
class CleanTests : public testing::EmptyTestEventListener {
    void OnTestStart(const testing::TestInfo&) override
    {
        expected.clear();
        m_Log = std::make_unique<LogReader>();
    }

    void OnTestEnd(const testing::TestInfo&) override
    {
        for (const Log::Line& line : m_Log->lines()) {
            if (line.level == Log::Level::Error && !isExpected(line.text))
                ADD_FAILURE() << "unexpected error in the log: " << line.text;
        }
        // One part may cover many errors above, but has to show up at least once.
        for (const std::string& part : expected) {
            if (!m_Log->saw(part)) ADD_FAILURE() << "expected error never came: " << part;
        }
        m_Log.reset();
        OnReset::runAll();
        forgetSettings();
    }

    static bool isExpected(const std::string& text)
    {
        for (const std::string& part : expected) {
            if (text.find(part) != std::string::npos) return true;
        }
        return false;
    }

    std::unique_ptr<LogReader> m_Log;
};

// What `testing::TempDir()` answers: a folder of this run alone, since two may go on at a time.
class OwnFolder {
public:
    OwnFolder()
    {
        // mkdtemp fills in the X's in place. If it fails, TEST_TMPDIR stays as it was.
        if (mkdtemp(m_Path.data())) setenv("TEST_TMPDIR", m_Path.c_str(), true);
    }
    ~OwnFolder()
    {
        std::error_code ignored;
        std::filesystem::remove_all(m_Path, ignored);
    }

private:
    std::string m_Path = (std::filesystem::temp_directory_path() / "tarvex-tests-XXXXXX").string();
};

int main(int argc, char** argv)
{
    const OwnFolder folder;
    testing::InitGoogleTest(&argc, argv);
    // The list of listeners takes ownership and deletes the object.
    testing::UnitTest::GetInstance()->listeners().Append(new CleanTests);
    return RUN_ALL_TESTS();
}
