#pragma once
#include "engine/device/java_bridge.h"

#include <functional>

struct Store;

// Takes the place of the store's plugin where there is no Java. It accepts only the calls that the plugin accepts, with
// the same argument types, and answers with the plugin's messages once `Answer` is called:
//
//     StoreStandIn store([&](const StoreStandIn::Question& question) { store.Answer(question, StoreStandIn::YES); });
class StoreStandIn {
public:
    enum Subject { SIGN_IN, PAY, EXIT };
    enum Reply { YES, NO, NOTHING }; // as when the player closes the store's window and the store reports nothing
    struct Question {
        Subject subject;
        std::string order; // of a payment
    };

    explicit StoreStandIn(std::function<void(const Question&)> ask);
    // `player` is part of the id that the store reports.
    void Answer(const Question& question, Reply reply, const std::string& player = "somebody");
    void Say(const std::string& message, const std::string& text = {}); // a message without a call

private:
    JavaValue Take(const JavaBridge::Call& call);

    const Store& m_Store;
    std::shared_ptr<StoreStandIn*> m_Self = std::make_shared<StoreStandIn*>(this); // the Java side may live longer
    std::function<void(const Question&)> m_Ask;
};
