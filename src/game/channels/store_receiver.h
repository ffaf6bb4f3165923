#pragma once
#include "engine/event/event.h"
#include "engine/object/component.h"
#include "engine/object/static.h"

#include <map>

// Receives the messages of the store's plugin, which gets the name of this object. The table of stores says what they
// mean. To wait for one, add a handler to its event:
//
//     StoreReceiver::OnPaySuccessEvent->add(this, &ItemmallPayManager::OnPaySuccess);
//
// Static data stay when this object is destroyed and the game restarts.
class StoreReceiver : public Component {
public:
    using News = Static<Event<const std::string&>>; // with the text of the message

    static News OnLoginSuccessEvent, OnLoginServerSuccessEvent, OnLoginServerFailEvent;
    static News OnNeedsAppEvent; // another app is needed to sign in; the text tells the player
    static News OnPaySuccessEvent, OnPayFailEvent, OnPayGivenUpEvent;
    static Static<Event<>> OnLeaveServerEvent; // the player is asked whether he wants to sign out

    // What the store last said of who is signed in, by the names that our server uses. Secret, never for the log.
    static const std::map<std::string, std::string>& SignIn();
    static bool IsSignedIn(); // whether every part is there
    static bool IsInitOk();   // some plugins need time to start

    // The store asks whether the player wants to leave; when it hands the question back, `ask` runs.
    static bool ExitGame(Callback<> ask); // false: this store has no question of its own

    void Hear(const std::string& message, const std::string& text);
    template<size_t PLACE>
    void HearOne(const std::string& text)
    {
        Hear(MESSAGES[PLACE], text);
    }

    // The messages of all stores.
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
