#include "engine/device/files.h"
#include "engine/device/settings.h"

#include <gtest/gtest.h>

TEST(Settings, TheFileOfThisBuildHoldsKeysOfTheRightSize)
{
    EXPECT_EQ(settings().text("frontend_md5_salt").size(), 9u);
    EXPECT_EQ(settings().text("md5_salt").size(), 17u);
    EXPECT_EQ(settings().text("rsa_public_key").size(), 216u);
    EXPECT_EQ(settings().text("encrypt_asym_key").size(), 243u);
    EXPECT_EQ(settings().text("des_key").size(), 8u);
    EXPECT_EQ(settings().bytes("des_iv").size(), 8u);
    EXPECT_EQ(settings().bytes("asset_bundle_info_key_phrase").size(), 16u);
    EXPECT_EQ(settings().bytes("encrypt_key").size(), 32u);
    EXPECT_EQ(settings().bytes("encrypt_iv").size(), 16u);
    EXPECT_GT(settings().integer("xor_bit"), 0);
    EXPECT_LT(settings().integer("xor_bit"), 256);
    EXPECT_NEAR(settings().number("fixed_step"), 1 / 60.0, 1e-6);
}

TEST(Settings, TheCommandLineOverridesAndAMistakeNamesTheKeyOnly)
{
    Settings build;
    const char* arguments[] = {"tarvex",      "--frames", "3",          "--set", "salt=a=b", "--set",
                               "online=true", "--set",    "step=0.02s", "--set", "iv=0aff1"};
    build.takeFrom(std::size(arguments), arguments);

    EXPECT_EQ(build.text("salt"), "a=b");
    EXPECT_TRUE(build.flag("online"));
    EXPECT_EQ(build.integer("none", 7), 7);
    const std::function<void()> mistakes[] = {[&] { build.text("none"); }, [&] { build.number("step"); },
                                              [&] { build.flag("salt"); }, [&] { build.bytes("iv"); }};
    for (const auto& ask : mistakes) {
        try {
            ask();
            ADD_FAILURE() << "a mistake must be refused";
        } catch (const std::runtime_error& error) {
            const std::string text = error.what();
            EXPECT_EQ(text.find("setting "), 0u);
            for (const char* value : {"a=b", "0.02s", "0aff1"}) EXPECT_EQ(text.find(value), text.npos);
        }
    }
}
