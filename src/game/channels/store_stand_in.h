#pragma once
#include "engine/device/java_bridge.h"

#include <functional>

struct Store;

// Plays the plugin of this build's store where there is no Java. It takes only calls that the plugin would take, letter
// by letter, and answers with the plugin's own messages as soon as somebody has decided:
//
//     StoreStandIn store([&](const StoreStandIn::Question& question) { store.Answer(question, StoreStandIn::YES); });
class StoreStandIn {
public:
    enum Subject { SIGN_IN, PAY, EXIT };
    enum Reply { YES, NO, NOTHING }; // a player may close the store's window without a word
    struct Question {
        Subject subject;
        std::string order; // of a payment
    };

    explicit StoreStandIn(std::function<void(const Question&)> ask);
    // `player` tells people apart.
    void Answer(const Question& question, Reply reply, const std::string& player = "somebody");
    void Say(const std::string& message, const std::string& text = {}); // by itself, any time

private:
    JavaValue Take(const JavaBridge::Call& call);

    const Store& m_Store;
    std::shared_ptr<StoreStandIn*> m_Self = std::make_shared<StoreStandIn*>(this); // Java's side may outlive it
    std::function<void(const Question&)> m_Ask;
};
