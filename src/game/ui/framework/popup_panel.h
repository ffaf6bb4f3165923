#pragma once
#include "engine/data/ordered_map.h"
#include "game/ui/framework/confirm_panel.h"

class SoundClip;
class SoundSource;
class Sprite;
class UIRect;
struct NetFriendInfo;
enum class ItemSlotUIType;

// Shows the popups of a scene, over all its screens. It keeps one copy of each. Screens never open a popup themselves:
//
//     PopupPanel::Instance()->ConfirmOk(text, [this] { Buy(); });
//
// Most operations return the popup, so that the caller can hide it or see whether it is still shown.
class PopupPanel : public Component {
public:
    // Null in a scene without popups.
    static PopupPanel* Instance();

    // ---- the dialog. An empty title gives the usual one.
    PopupBase* Confirm(const std::string& tips, Callback<> okHandler = {}, bool playSound = false, int fontSize = 28,
                       TextAlignment textAlign = TextAlignment::Center, const std::string& title = {});
    PopupBase* ConfirmOk(const std::string& tips, Callback<> okHandler, Callback<> cancelHandler = {},
                         const std::string& title = {});
    // Passes the typed text to the handler.
    PopupBase* ConfirmInput(const std::string& tips, Callback<const std::string&> okHandler,
                            const std::string& defaultInputText = {}, Callback<> cancelHandler = {},
                            const std::string& title = {});
    // One button. Closing the dialog runs the handler, too.
    PopupBase* ConfirmCustom(const std::string& tips, const std::string& btnText, Callback<> okHandler);
    PopupBase* ConfirmBuy(const std::string& tips, Callback<> buyHandler, const std::string& title = {});
    void PopupNotImplemented();
    PopupBase* ConfirmDeleteFriend(const std::string& tips, Callback<> okHandler = {}, bool playSound = false);
    PopupBase* ConfirmChangeItem(const std::string& tips, Callback<> okHandler = {}, bool playSound = false,
                                 const std::string& title = {});
    PopupBase* ConfirmDropItem(const std::string& tips, Callback<> okHandler = {}, const std::string& btnText = {},
                               const std::string& title = {});
    PopupBase* ConfirmOKAndClose(const std::string& tips, Callback<> okHandler = {}, Callback<> closeHandler = {});
    // The button opens the shop or the VIP page, then runs the handler.
    PopupBase* ConfirmShop(const std::string& tips, Callback<> okHandler = {}, const std::string& title = {});
    PopupBase* ConfirmVIP(const std::string& tips, Callback<> okHandler = {}, const std::string& title = {});
    // The button opens the exchange of Pibo coins for cash, or of gold for Pibo coins. If the player has none to
    // exchange, it opens the dialog for those instead.
    PopupBase* ConfirmNotEnoughCash(const std::string& tips, Callback<> okHandler = {}, const std::string& title = {});
    PopupBase* ConfirmNotEnoughPibo(const std::string& tips, Callback<> okHandler = {}, const std::string& title = {});
    // ---- rewards and costs
    PopupBase* ConfirmCustomGetResources(const std::string& titleText, std::vector<ResourceData> resourceDataList);
    // The handler always runs when the popup closes, since it continues a purchase.
    PopupBase* ConfirmBuyResources(std::vector<ResourceData> resourceDataList, Callback<> okHandler = {},
                                   bool showBlackMask = true, bool playSound = true, bool BlackMaskAlpha = true,
                                   bool isBuyCoinUI = false);
    PopupBase* ConfirmGotResources(std::vector<ResourceData> resourceDataList, Callback<> okHandler = {},
                                   bool playGetSound = false, const std::string& title = {},
                                   const std::string& tips = {});
    // Can only be closed with its button.
    PopupBase* ConfirmOnlyOKBtn(const std::string& tips, Callback<> okHandler = {});

    // For the first name on a server, or a new one; `price` in Pibo coins.
    PopupBase* ShowChangeNamePopup(bool isFirstCreate, const std::string& defaultName, int price,
                                   Callback<const std::string&> okHandler = {}, Callback<> cancelHandler = {});
    // Asks whether to leave. Without `exitAction` the game ends. Does nothing while another dialog is open. With
    // `quitGame` a store that has its own exit dialog shows that one instead.
    void ConfirmExit(Callback<> exitAction = {}, bool quitGame = false);
    // Tells what the player unlocks at a level.
    PopupBase* PopupLvUnlock(int UnlockLevel, const Ref<Sprite>& ImageSprite, Callback<> LevelHandler);

    // ---- before a battle
    // More plays of a night stage for today, at this price.
    PopupBase* PopupResetHardMode(int resetCost, int currResetCount, int maxResetCount, Callback<> okHandler = {});
    // Some machines lack a pilot: go anyway, or choose them first.
    PopupBase* PopupSelectPilot(Callback<> startHandler, Callback<> selectHandler);

    // The card of another player, with buttons such as "add friend". If you only have his friend code, use `openPlayer`
    // (game/people/open_player.h).
    PopupBase* PopupFriendInfo(std::shared_ptr<NetFriendInfo> friendData);

    // ---- exchange: Pibo coins for cash, energy or speakers; gold for Pibo coins
    PopupBase* PopupPiboExchangeCash();
    PopupBase* PopupPiboExchangeEnergy();
    PopupBase* PopupPiboBuySpeaker();
    PopupBase* PopUpDiamondExchangePibo();

    // ---- the bubble beside a cell while a finger rests on it. `triggerPos` is in pixels of the screen.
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
    PopupBase* GetPopup(const std::string& name) const; // null when the scene has none of this name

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
    std::vector<Ref<PopupBase>> m_PopupPanelList; // authored templates, which created() replaces by copies
    OrderedMap<std::string, Ref<PopupBase>> m_PopupDict;

    DESCRIBED(PopupPanel, Component)
};

PopupPanel& popups(); // of the present scene, which needs a popups/Host
