#pragma once
#include "engine/data/ordered_map.h"
#include "game/ui/framework/confirm_panel.h"

class SoundClip;
class SoundSource;
class Sprite;
class UIRect;
struct NetFriendInfo;
enum class ItemSlotUIType;

// The popup host of a scene, over all its screens. It keeps one copy of each popup ready; screens ask for them here
// only:
//
//     PopupPanel::Instance()->ConfirmOk(text, [this] { Buy(); });
//
// Most operations answer the popup that they used, so that the caller can hide it or ask for it later.
class PopupPanel : public Component {
public:
    // None in a scene without popups.
    static PopupPanel* Instance();

    // ---- the dialog. Without a title of its own it has the usual one.
    PopupBase* Confirm(const std::string& tips, Callback<> okHandler = {}, bool playSound = false, int fontSize = 28,
                       TextAlignment textAlign = TextAlignment::Center, const std::string& title = {});
    PopupBase* ConfirmOk(const std::string& tips, Callback<> okHandler, Callback<> cancelHandler = {},
                         const std::string& title = {});
    // Hands the typed text on.
    PopupBase* ConfirmInput(const std::string& tips, Callback<const std::string&> okHandler,
                            const std::string& defaultInputText = {}, Callback<> cancelHandler = {},
                            const std::string& title = {});
    // One button, which runs the handler as closing does.
    PopupBase* ConfirmCustom(const std::string& tips, const std::string& btnText, Callback<> okHandler);
    PopupBase* ConfirmBuy(const std::string& tips, Callback<> buyHandler, const std::string& title = {});
    void PopupNotImplemented();
    PopupBase* ConfirmDeleteFriend(const std::string& tips, Callback<> okHandler = {}, bool playSound = false);
    PopupBase* ConfirmChangeItem(const std::string& tips, Callback<> okHandler = {}, bool playSound = false,
                                 const std::string& title = {});
    PopupBase* ConfirmDropItem(const std::string& tips, Callback<> okHandler = {}, const std::string& btnText = {},
                               const std::string& title = {});
    PopupBase* ConfirmOKAndClose(const std::string& tips, Callback<> okHandler = {}, Callback<> closeHandler = {});
    // Two dialogs that lead on: the button raises the event that opens the page, then runs the handler.
    PopupBase* ConfirmShop(const std::string& tips, Callback<> okHandler = {}, const std::string& title = {});
    PopupBase* ConfirmVIP(const std::string& tips, Callback<> okHandler = {}, const std::string& title = {});
    // Lead to the exchange of coins; a player without any of the next kind is led on to those.
    PopupBase* ConfirmNotEnoughCash(const std::string& tips, Callback<> okHandler = {}, const std::string& title = {});
    PopupBase* ConfirmNotEnoughPibo(const std::string& tips, Callback<> okHandler = {}, const std::string& title = {});
    // ---- rewards and costs
    PopupBase* ConfirmCustomGetResources(const std::string& titleText, std::vector<ResourceData> resourceDataList);
    // The handler runs however the popup is closed, since it continues a purchase.
    PopupBase* ConfirmBuyResources(std::vector<ResourceData> resourceDataList, Callback<> okHandler = {},
                                   bool showBlackMask = true, bool playSound = true, bool BlackMaskAlpha = true,
                                   bool isBuyCoinUI = false);
    PopupBase* ConfirmGotResources(std::vector<ResourceData> resourceDataList, Callback<> okHandler = {},
                                   bool playGetSound = false, const std::string& title = {},
                                   const std::string& tips = {});
    // No way out but its one button: for whoever needs an answer.
    PopupBase* ConfirmOnlyOKBtn(const std::string& tips, Callback<> okHandler = {});

    // For the first name on a server, or a new one at a price in Pibo coins.
    PopupBase* ShowChangeNamePopup(bool isFirstCreate, const std::string& defaultName, int price,
                                   Callback<const std::string&> okHandler = {}, Callback<> cancelHandler = {});
    // Without an action of its own it ends the game. A question that is still open stays. Stores that have an exit of
    // their own take over what `quitGame` asks.
    void ConfirmExit(Callback<> exitAction = {}, bool quitGame = false);
    // What opens at a level of the player, and the way there.
    PopupBase* PopupLvUnlock(int UnlockLevel, const Ref<Sprite>& ImageSprite, Callback<> LevelHandler);

    // ---- before a battle
    // More plays of a night stage for today, at this price.
    PopupBase* PopupResetHardMode(int resetCost, int currResetCount, int maxResetCount, Callback<> okHandler = {});
    // Some machines lack a pilot: go anyway, or choose them first.
    PopupBase* PopupSelectPilot(Callback<> startHandler, Callback<> selectHandler);

    // The card of another player, with what one can do about him. Who has only his code asks `openPlayer`
    // (game/people/open_player.h).
    PopupBase* PopupFriendInfo(std::shared_ptr<NetFriendInfo> friendData);

    // ---- exchange offices: what Pibo coins buy, and Pibo coins for gold
    PopupBase* PopupPiboExchangeCash();
    PopupBase* PopupPiboExchangeEnergy();
    PopupBase* PopupPiboBuySpeaker();
    PopupBase* PopUpDiamondExchangePibo();

    // ---- the bubble beside a cell, for as long as a finger rests on it. The place is one of the screen.
    PopupBase* PopupItemInfo(const ResourceData& itemData, const UIRect* itemRect, ItemSlotUIType itemUIType,
                             const Vector2& triggerPos);
    void HideItemInfo();

    // ---- waiting
    void PopupBlockInput(bool darken, bool showWaitPanel = false, const std::string& displayText = {});
    void HideBlockInput();
    // Counts the seconds while other players are looked for; the player may give up.
    PopupBase* PopUpMatchPopup(Callback<> cancelHandle);

    bool IsAnyPopupDispay() const;
    void PlayDisplaySound();
    PopupBase* GetConfirmPanel() const { return GetPopup("ConfirmPanel"); }
    PopupBase* GetPopup(const std::string& name) const; // none when the scene has none of this name

protected:
    void created() override;
    void destroyed() override;

private:
    using ConfirmPopupInfo = ConfirmPanel::ConfirmPopupInfo;
    using PanelType = ConfirmPanel::PanelType;
    PopupBase* Show(const std::string& name, const PopupInfo& request);
    PopupBase* OpenOffice(const std::string& name, const PopupInfo& request);
    PopupBase* ShowConfirm(const ConfirmPopupInfo& request, bool playSound = false);
    static ConfirmPopupInfo Request(PanelType type, const std::string& tips, const std::string& title,
                                    Callback<> handler1, Callback<> handler2);

    PopupBase* LeadOn(Callback<> way, const std::string& btnText, const std::string& tips, Callback<> okHandler,
                      const std::string& title);
    PopupBase* LeadToPage(std::shared_ptr<Event<>> page, const std::string& btnText, const std::string& tips,
                          Callback<> okHandler, const std::string& title);

    Ref<SoundSource> m_AudioSource;
    Ref<SoundClip> m_DisplaySound;
    std::shared_ptr<Event<>> ShopPageEvent, VipPageEvent;
    Ref<SceneObject> m_EventCenterPanel;
    std::vector<Ref<PopupBase>> m_PopupPanelList; // templates, then their copies
    OrderedMap<std::string, Ref<PopupBase>> m_PopupDict;

    DESCRIBED(PopupPanel, Component)
};

inline PopupPanel& popups() { return *PopupPanel::Instance(); }
