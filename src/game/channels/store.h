#pragma once
#include "engine/device/java_bridge.h"
#include "game/core/config/game_config.h"

// An app store through which the game is sold, as one row of the table in store.cpp. Its plugin speaks Java: the game
// calls its methods, and it answers with messages to a StoreReceiver.
//
//     Store::Call("login");
//     Store::Call("purchase", {orderId, price});
struct Store {
    // What a message of the plugin means.
    enum class News {
        NONE,
        SIGNED_IN,
        TOKEN, // the second half of a sign-in
        RENEWED,
        READY,
        PAID,
        NOT_PAID,
        GIVEN_UP, // the player has closed the window in which he would have paid
        QUIT,
        ANOTHER_PLAYER,         // the game begins anew
        ANOTHER_PLAYER_IN_GAME, // the same, but means nothing at the sign-in
        NOT_SIGNED_IN,
        ON_SERVER, // the store knows which server he plays on
        NOT_ON_SERVER,
        ASK_TO_QUIT, // the store leaves the question to the game
    };

    GameConfig::BuildTarget target;
    const char* name;      // of the object that listens, with "PluginMsgManager" behind it
    const char* javaClass; // below com.brindlework
    // What "init" gets: `@` is the listener, a number itself, everything else a setting; `#` before one that is a
    // number.
    const char* begin;
    // What else can be called. The letters are the arguments: text, int, long, float, bool.
    const char* methods;
    const char* exit; // the method that asks the player whether he wants to leave; none when the game asks
    // The parts of the message "signed in", under the names that our server gives them; `-` for what nobody needs.
    const char* signIn;
    const char* messages;

    std::string Listener() const { return std::string(name) + "PluginMsgManager"; }
    std::string JavaClassName() const { return std::string("com.brindlework.") + javaClass; }
    News Meaning(std::string_view message) const;
    std::optional<std::string> Arguments(std::string_view method) const; // their letters; none for no such method
    bool Has(std::string_view method) const { return Arguments(method).has_value(); }

    static const Store* OfThisBuild(); // none in builds for no store

    // ---- the plugin of this build. Nothing happens before it was told who listens, or where there is none.
    static void Begin();
    static void Call(const std::string& method, const JavaValues& arguments = NO_ARGUMENTS);
    static bool Ask(const std::string& method);
};
ENUM_NAMES(Store::News, NONE, SIGNED_IN, TOKEN, RENEWED, READY, PAID, NOT_PAID, GIVEN_UP, QUIT, ANOTHER_PLAYER,
           ANOTHER_PLAYER_IN_GAME, NOT_SIGNED_IN, ON_SERVER, NOT_ON_SERVER, ASK_TO_QUIT)
