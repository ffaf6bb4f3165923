#include "engine/device/java_bridge.h"
#include "engine/device/log.h"

#include <gtest/gtest.h>
#include <thread>

TEST(JavaBridge, CallsKeepTheExactTypesOfTheirArguments)
{
    JavaBridge java;
    java.play("com.store.Plugin", [](const JavaBridge::Call& call) -> JavaValue {
        if (call.method == "instance") return call.instance;
        if (call.method == "isLogin") return true;
        if (call.method == "getIMEI") return nullptr;
        return {};
    });

    EXPECT_THROW(java.find("com.store.Other"), JavaError);
    const JavaObject plugin = java.find("com.store.Plugin").callObject("instance");
    ASSERT_TRUE(plugin);
    EXPECT_EQ(plugin, java.find("com.store.Plugin").callObject("instance"));
    EXPECT_TRUE(plugin.callBool("isLogin"));
    EXPECT_EQ(plugin.callText("getIMEI"), "");
    EXPECT_THROW(plugin.callText("isLogin"), JavaError);
    EXPECT_THROW(JavaObject().call("login"), JavaError);

    plugin.call("pay", {"role", std::optional<std::string>(), 600, int64_t(600), 6.0f, true, plugin});
    const JavaBridge::Call& pay = java.calls().back();
    EXPECT_EQ(pay.method, "pay");
    EXPECT_EQ(pay.arguments,
              (JavaValues{std::string("role"), nullptr, int32_t(600), int64_t(600), 6.0f, true, plugin}));
}

TEST(JavaBridge, MessagesWaitForTheFrameAndLateOnesAreDroppedWithoutTheirText)
{
    JavaBridge java;
    std::thread([&] {
        java.send("VeskalReceiver", "OnLogin", "token=1");
        java.send("VeskalReceiver", "OnPay", "token=2");
    }).join();

    LogReader log;
    std::vector<std::string> heard;
    java.deliver([&](const std::string&, const std::string& operation, const std::string& text) {
        if (operation == "OnPay") return false; // the clean restart has just taken the receiver
        heard.push_back(text);
        java.send("VeskalReceiver", "OnExit", "token=3");
        return true;
    });
    EXPECT_EQ(heard, std::vector<std::string>{"token=1"}) << "an answer to an answer waits for the next frame";
    EXPECT_TRUE(log.saw("VeskalReceiver.OnPay"));
    EXPECT_FALSE(log.saw("token"));

    java.deliver(
        [&](const std::string&, const std::string&, const std::string& text) { return heard.push_back(text), true; });
    EXPECT_EQ(heard.back(), "token=3");
}
