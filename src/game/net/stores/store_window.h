#pragma once
#include "engine/net/transfer.h"
#include "engine/object/component.h"
#include "game/channels/store_stand_in.h"

class UILabel;

// A window that plays the store of this build, for developers without a phone: it signs in, takes the money and tells
// the servers so, refuses, or is closed without a word.
class StoreWindow : public Component {
public:
    static void Open(); // where the build's plugin is missing

    void OnYesBtnPress() { Decide(StoreStandIn::YES); }
    void OnNoBtnPress() { Decide(StoreStandIn::NO); }
    void OnCloseBtnPress() { Decide(StoreStandIn::NOTHING); }

protected:
    void created() override;

private:
    void Ask(const StoreStandIn::Question& question);
    void Decide(StoreStandIn::Reply reply);
    Task PayOrder();

    std::unique_ptr<StoreStandIn> m_Store;
    StoreStandIn::Question m_Question{};
    Ref<SceneObject> m_Box;
    Ref<UILabel> m_Name, m_What;

    DESCRIBED(StoreWindow, Component)
};
