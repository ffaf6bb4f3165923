#pragma once
#include "engine/event/event.h"
#include "engine/object/component.h"
#include "engine/object/static.h"

#include <map>

// Hears what the plugin of the build's store has to say. The plugin is told the name of this object and sends its
// messages there; what they mean stands in the table of stores. Whoever waits for something adds himself to an event:
//
//     StoreReceiver::OnPaySuccessEvent->add(this, &ItemmallPayManager::OnPaySuccess);
//
// What is kept outlives the object, and the restart of the game.
class StoreReceiver : public Component {
public:
    using News = Static<Event<const std::string&>>; // with what the plugin said

    static News OnLoginSuccessEvent, OnLoginServerSuccessEvent, OnLoginServerFailEvent;
    static News OnNeedsAppEvent; // signing in takes another app, which is missing; the text says so
    static News OnPaySuccessEvent, OnPayFailEvent, OnPayGivenUpEvent;
    static Static<Event<>> OnLeaveServerEvent; // the player is asked whether he wants to sign out

    // What the store last said of who is signed in, by the names that our server uses. Secret, never for the log.
    static const std::map<std::string, std::string>& SignIn();
    static bool IsSignedIn(); // all of it is there
    static bool IsInitOk();   // some plugins take a while

    // The store asks whether the player wants to leave; when it hands the question back, `ask` runs.
    static bool ExitGame(Callback<> ask); // false: this store has no question of its own

    void Hear(const std::string& message, const std::string& text);
    template<size_t PLACE>
    void HearOne(const std::string& text)
    {
        Hear(MESSAGES[PLACE], text);
    }

    // Of all stores together.
    static constexpr const char* MESSAGES[] = {
        "OnInitOk",
        "OnLoginSuccess",
        "OnLoginFail",
        "OnQueryToken",
        "OnRenewAccessToken",
        "OnLoginServerSuccess",
        "OnLoginServerFail",
        "OnPurchaseOK",
        "OnPurchaseFail",
        "OnPaySuccess",
        "OnPayFail",
        "OnRechargeFinishedSuccessful",
        "OnRechargeFinishedFail",
        "OnRechargeSuccess",
        "OnRechargeError",
        "OnRechargeCancel",
        "OnConfirmExit",
        "OnConfrimExit",
        "OnShowConfirmExit",
        "OnSwitchAccount",
        "OnLogout",
        "OnForceLogout",
        "OnLogoutSuccess",
        "OnSwitchSuccess",
    };

protected:
    void created() override;
    void started() override;
    void focused(bool isFocused) override;
    void paused(bool isPaused) override;
    void quitting() override;

private:
    void ReadSignIn(const std::string& text);
    void BeginAnew();

    DESCRIBED(StoreReceiver, Component)
};
