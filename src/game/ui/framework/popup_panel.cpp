/*
 * Owns the popups of a scene and turns plain calls into requests for them. At creation it copies
 * each template and files the copy under its object name; later calls fill a request, and Show
 * finds the popup by name, puts it on top and hands it over. The many Confirm methods share a
 * single dialog through Request and ShowConfirm, differing in buttons, texts and handlers. Those
 * for missing money build on LeadOn, whose button opens a page, an exchange office or the next
 * such dialog.
 */
#include "game/ui/framework/popup_panel.h"

#include "engine/audio/sound_clip.h"
#include "engine/audio/sound_source.h"
#include "engine/device/device.h"
#include "engine/object/single.h"
#include "engine/ui/canvas.h"
#include "engine/ui/rect.h"
#include "game/account/inventory_net.h"
#include "game/channels/store_receiver.h"
#include "game/ui/framework/change_name_popup.h"
#include "game/ui/framework/lv_unlock_panel.h"
#include "game/ui/framework/popup_block_input_panel.h"
#include "game/ui/framework/popup_requests.h"
#include "game/ui/framework/ui_item_info_popup.h"
#include "game/ui/widgets/item_slot_ui_type.h"
#include "texts/PanelTitleText.h"
#include "texts/PopupText.h"
#include "texts/UIText.h"

DESCRIBE(PopupPanel)
{
    FIELDS(m_PopupPanelList);
    // A scene may leave these empty, so each is tested before use: without the sounds dialogs are
    // silent, and without a page event the button only runs its handler.
    OPTIONAL_FIELDS(m_AudioSource, m_DisplaySound, ShopPageEvent, VipPageEvent, m_EventCenterPanel);
}

using Exchange = PopupPiboExchangeInfo::ExchangeType;
// Serves the exchanges into cash, energy and speakers, told apart by ExchangeType. The similarly
// named "PiboExchangePopup" is another popup, with a request of its own.
static constexpr const char* PIBO_OFFICE = "PiboExchangePanel";

// May return a reference to its argument, so the result must be used while that string lives; the
// callers pass it straight to Request, which copies it.
static const std::string& titleOr(const std::string& title) { return title.empty() ? say(UIText::NOTICE) : title; }

// Null while no panel is live. Code that can do without popups asks here; popups() throws instead.
PopupPanel* PopupPanel::Instance() { return Single<PopupPanel>::live(); }

PopupPanel& popups()
{
    if (PopupPanel* host = PopupPanel::Instance()) return *host;
    throw std::runtime_error("The scene has no popups/Host");
}

void PopupPanel::created()
{
    // A panel that doesn't get the claim stops here, with no copies made and nothing filed for
    // GetPopup to find.
    if (!Single<PopupPanel>::claim(this)) return;
    for (Ref<PopupBase>& popup : m_PopupPanelList) {
        // The copy takes the template's place in the list, so IsAnyPopupDispay later asks the
        // popups that are really shown.
        popup = &SceneObject::copy(*popup, object());
        // Runs created() now, even if the template is off, and not in the middle of the first Display().
        popup->object().setOn(true);
        popup->object().setOn(false);
        // The object's name is the key that Show is given, such as "ConfirmPanel", so renaming a
        // popup in the scene breaks the calls for it. Two equal names can't be told apart and stop
        // the setup.
        if (!m_PopupDict.add(popup->object().name(), popup))
            throw std::runtime_error("Two popups are called " + popup->object().name());
    }
}

void PopupPanel::destroyed() { Single<PopupPanel>::release(this); }

// Null for an unknown name. OpenOffice and the Hide methods rely on that to cope with a scene that
// lacks a popup, whereas Show throws.
PopupBase* PopupPanel::GetPopup(const std::string& name) const
{
    const Ref<PopupBase>* popup = m_PopupDict.find(name);
    return popup ? popup->get() : nullptr;
}

// Returns the popup even when its Display has refused the request, so a result doesn't prove that
// anything is shown.
PopupBase* PopupPanel::Show(const std::string& name, const PopupInfo& request)
{
    PopupBase* popup = GetPopup(name);
    if (!popup) throw std::runtime_error("The scene has no popup " + name);
    popup->object().setSiblingPosition(object().childCount()); // the latest popup lies on top
    popup->Display(request);
    return popup;
}

bool PopupPanel::IsAnyPopupDispay() const
{
    // Empty entries of the list are passed over.
    return std::any_of(m_PopupPanelList.begin(), m_PopupPanelList.end(),
                       [](const Ref<PopupBase>& popup) { return popup && popup->IsDisplay(); });
}

void PopupPanel::PlayDisplaySound()
{
    if (m_AudioSource && m_DisplaySound) m_AudioSource->playOnce(m_DisplaySound);
}

// ---- the dialog

PopupBase* PopupPanel::ShowConfirm(const ConfirmPopupInfo& request, bool playSound)
{
    const PopupBase* dialog = GetConfirmPanel();
    // Asked before Show, because the answer may depend on the moment and a refused request should
    // make no sound. Without a dialog the sound is skipped and Show throws.
    if (playSound && dialog && dialog->CanDisplay(request)) PlayDisplaySound();
    return Show("ConfirmPanel", request);
}

// By the callers' convention handler1 is the action for cancel or close and handler2 the one for
// OK. Both have the same type, so the compiler won't notice when they are swapped.
PopupPanel::ConfirmPopupInfo PopupPanel::Request(PanelType type, const std::string& tips, const std::string& title,
                                                 Callback<> handler1, Callback<> handler2)
{
    ConfirmPopupInfo request;
    request.m_PanelType = type;
    request.m_Tips = tips;
    request.m_TitleStr = title;
    request.m_Handler1 = std::move(handler1);
    request.m_Handler2 = std::move(handler2);
    return request;
}

PopupBase* PopupPanel::Confirm(const std::string& tips, Callback<> okHandler, bool playSound, int fontSize,
                               TextAlignment textAlign, const std::string& title)
{
    ConfirmPopupInfo request = Request(PanelType::GREEN_ONLY, tips, titleOr(title), {}, std::move(okHandler));
    request.m_FontSize = fontSize;
    request.m_TipsAlign = textAlign;
    return ShowConfirm(request, playSound);
}

PopupBase* PopupPanel::ConfirmOk(const std::string& tips, Callback<> okHandler, Callback<> cancelHandler,
                                 const std::string& title)
{
    return ShowConfirm(
        Request(PanelType::OK_CANCEL, tips, titleOr(title), std::move(cancelHandler), std::move(okHandler)));
}

PopupBase* PopupPanel::ConfirmInput(const std::string& tips, Callback<const std::string&> okHandler,
                                    const std::string& defaultInputText, Callback<> cancelHandler,
                                    const std::string& title)
{
    // The text is fetched when the handler runs, since the player types it long after this method
    // has returned. The cast requires that the popup filed as "ConfirmPanel" is a ConfirmPanel.
    auto handOn = [this, okHandler = std::move(okHandler)] {
        okHandler(static_cast<ConfirmPanel*>(GetConfirmPanel())->GetInputText());
    };
    ConfirmPopupInfo request =
        Request(PanelType::OK_CANCEL, tips, titleOr(title), std::move(cancelHandler), {this, handOn});
    request.m_ShowInputBox = true;
    request.m_DefaultInputText = defaultInputText;
    return ShowConfirm(request);
}

PopupBase* PopupPanel::ConfirmCustom(const std::string& tips, const std::string& btnText, Callback<> okHandler)
{
    // The handler sits in both slots, so that closing the dialog counts like pressing its button.
    // It is copied, as moving it into one slot could leave the other empty.
    ConfirmPopupInfo request = Request(PanelType::RED_ONLY, tips, say(UIText::NOTICE), okHandler, okHandler);
    request.m_BtnText = btnText;
    return ShowConfirm(request);
}

PopupBase* PopupPanel::ConfirmBuy(const std::string& tips, Callback<> buyHandler, const std::string& title)
{
    // The cancel slot stays empty: the caller isn't told when the player declines.
    ConfirmPopupInfo request = Request(PanelType::OK_CANCEL, tips, titleOr(title), {}, std::move(buyHandler));
    request.m_ShowEmptyCloseBtn = true;
    return ShowConfirm(request);
}

void PopupPanel::PopupNotImplemented()
{
    ShowConfirm(Request(PanelType::OK_ONLY, say(PopupText::NOT_OPEN_YET), say(UIText::NOTICE), {}, {}));
}

PopupBase* PopupPanel::ConfirmDeleteFriend(const std::string& tips, Callback<> okHandler, bool playSound)
{
    ConfirmPopupInfo request = Request(PanelType::RED_CANCEL, tips, say(UIText::NOTICE), {}, std::move(okHandler));
    request.m_BtnText = say(UIText::DELETE);
    return ShowConfirm(request, playSound);
}

PopupBase* PopupPanel::ConfirmChangeItem(const std::string& tips, Callback<> okHandler, bool playSound,
                                         const std::string& title)
{
    ConfirmPopupInfo request = Request(PanelType::YELLOW_CANCEL, tips, titleOr(title), {}, std::move(okHandler));
    request.m_BtnText = say(UIText::TRADE);
    return ShowConfirm(request, playSound);
}

PopupBase* PopupPanel::ConfirmDropItem(const std::string& tips, Callback<> okHandler, const std::string& btnText,
                                       const std::string& title)
{
    ConfirmPopupInfo request = Request(PanelType::GREEN_ONLY, tips, titleOr(title), {}, std::move(okHandler));
    request.m_BtnText = btnText;
    return ShowConfirm(request);
}

PopupBase* PopupPanel::ConfirmOKAndClose(const std::string& tips, Callback<> okHandler, Callback<> closeHandler)
{
    // The title skips titleOr and so stays empty, where most other dialogs fall back to the
    // general notice.
    return ShowConfirm(Request(PanelType::GREEN_ONLY, tips, "", std::move(closeHandler), std::move(okHandler)));
}

PopupBase* PopupPanel::ConfirmOnlyOKBtn(const std::string& tips, Callback<> okHandler)
{
    return ShowConfirm(Request(PanelType::OK_NO_CLOSE, tips, say(UIText::NOTICE), {}, std::move(okHandler)));
}

// The button leads somewhere, then runs the handler.
PopupBase* PopupPanel::LeadOn(Callback<> way, const std::string& btnText, const std::string& tips, Callback<> okHandler,
                              const std::string& title)
{
    // Both callbacks are held by value because the press comes after this call has ended. The way
    // goes first, so a handler that opens a dialog itself would reuse the one that the way may
    // just have opened.
    auto lead = [way = std::move(way), okHandler = std::move(okHandler)] {
        way();
        okHandler();
    };
    ConfirmPopupInfo request = Request(PanelType::YELLOW_ONLY, tips, titleOr(title), {}, {this, lead});
    request.m_BtnText = btnText;
    return ShowConfirm(request);
}

PopupBase* PopupPanel::LeadToPage(std::shared_ptr<Event<>> page, const std::string& btnText, const std::string& tips,
                                  Callback<> okHandler, const std::string& title)
{
    // The event is taken when the dialog is requested and kept alive by the shared pointer until
    // the press.
    auto open = [page = std::move(page)] {
        if (page) (*page)();
    };
    // LeadOn runs this after the page event: first the caller's handler, then the event centre is
    // switched off, if the scene has one.
    auto finish = [this, okHandler = std::move(okHandler)] {
        okHandler();
        if (m_EventCenterPanel) m_EventCenterPanel->setOn(false);
    };
    return LeadOn(open, btnText, tips, finish, title);
}

PopupBase* PopupPanel::ConfirmShop(const std::string& tips, Callback<> okHandler, const std::string& title)
{
    return LeadToPage(ShopPageEvent, "", tips, std::move(okHandler), title);
}

PopupBase* PopupPanel::ConfirmVIP(const std::string& tips, Callback<> okHandler, const std::string& title)
{
    return LeadToPage(VipPageEvent, say(UIText::SEE_VIP), tips, std::move(okHandler), title);
}

PopupBase* PopupPanel::ConfirmNotEnoughCash(const std::string& tips, Callback<> okHandler, const std::string& title)
{
    // Cash is bought with Pibocoin, so the balance decides at the press, not when the dialog
    // opens. With 0 the player is sent on to the dialog for missing Pibocoin, with 1 or more to
    // the exchange. The caller's handler runs right after that step has opened, so it can't assume
    // that any cash has arrived.
    auto topUp = [this] {
        if (player().Pibocoin < 1)
            ConfirmNotEnoughPibo(say(PopupText::PIBO_SHORT));
        else
            PopupPiboExchangeCash();
    };
    return LeadOn(topUp, say(PanelTitleText::GET_CASH), tips, std::move(okHandler), title);
}

PopupBase* PopupPanel::ConfirmNotEnoughPibo(const std::string& tips, Callback<> okHandler, const std::string& title)
{
    // The same step one currency further: Pibocoin is bought with Goldcoin, and without any the
    // shop remains. A player with 0 of both who lacks cash thus passes three dialogs, for cash,
    // Pibocoin and gold, before the shop page opens.
    auto topUp = [this] {
        if (player().Goldcoin < 1)
            ConfirmShop(say(PopupText::GOLD_SHORT));
        else
            PopUpDiamondExchangePibo();
    };
    return LeadOn(topUp, say(PanelTitleText::GET_PIBO), tips, std::move(okHandler), title);
}

// ---- rewards and costs

PopupBase* PopupPanel::ConfirmCustomGetResources(const std::string& titleText,
                                                 std::vector<ResourceData> resourceDataList)
{
    // Despite its name, titleText goes into the body of the dialog; the title is left empty.
    ConfirmPopupInfo request = Request(PanelType::OK_ONLY, titleText, "", {}, {});
    request.m_ResourceDataList = std::move(resourceDataList);
    return ShowConfirm(request);
}

PopupBase* PopupPanel::ConfirmBuyResources(std::vector<ResourceData> resourceDataList, Callback<> okHandler,
                                           bool showBlackMask, bool playSound, bool BlackMaskAlpha, bool isBuyCoinUI)
{
    // As in ConfirmCustom, both slots get the handler, so it runs whichever way the player closes
    // the dialog.
    ConfirmPopupInfo request = Request(PanelType::GREEN_ONLY, "", "", okHandler, okHandler);
    request.m_ResourceDataList = std::move(resourceDataList);
    request.m_ShowGetTitle = true;
    request.m_ShowEmptyCloseBtn = true;
    request.m_ShowBlackMask = showBlackMask;
    // BlackMaskAlpha is a yes or no for the mask's colour, not a degree of opacity.
    request.m_BlackMaskColorBlack = BlackMaskAlpha;
    request.m_NeedCheckCritCoin = isBuyCoinUI;
    return ShowConfirm(request, playSound);
}

PopupBase* PopupPanel::ConfirmGotResources(std::vector<ResourceData> resourceDataList, Callback<> okHandler,
                                           bool playGetSound, const std::string& title, const std::string& tips)
{
    ConfirmPopupInfo request = Request(PanelType::OK_ONLY, tips, titleOr(title), {}, std::move(okHandler));
    request.m_ResourceDataList = std::move(resourceDataList);
    return ShowConfirm(request, playGetSound);
}

PopupBase* PopupPanel::ShowChangeNamePopup(bool isFirstCreate, const std::string& defaultName, int price,
                                           Callback<const std::string&> okHandler, Callback<> cancelHandler)
{
    // Name and price are passed on in both modes; only m_PopupType tells a first name from a
    // change.
    ChangeNamePopup::ChangeNamePopupInfo request;
    request.m_PopupType =
        isFirstCreate ? ChangeNamePopup::PopupType::FirstCreate : ChangeNamePopup::PopupType::ChangeName;
    request.m_OkHandler = std::move(okHandler);
    request.m_CloseHandler = std::move(cancelHandler);
    request.m_DefaultInputText = defaultName;
    request.m_ChangeNamePrice = price;
    return Show("ChangeNamePopup", request);
}

// Asks whether to leave, then runs exitAction, or quits the program when that is empty. With
// quitGame the store gets the first word, without it the listeners for leaving the server are
// told.
void PopupPanel::ConfirmExit(Callback<> exitAction, bool quitGame)
{
    if (GetConfirmPanel()->IsDisplay()) return; // an open question must be answered first
    // A store may call this later, when another scene without popups is loaded.
    const auto ask = [exitAction = std::move(exitAction)] {
        if (!Instance()) return;
        Instance()->ConfirmOk(say(PopupText::LEAVE_GAME), [exitAction] {
            if (exitAction)
                exitAction();
            else
                device().quit();
        });
    };
    // True means that the store has taken over the matter, and asking here as well could put the
    // question twice.
    if (quitGame && StoreReceiver::ExitGame(ask)) return;
    // Raised before the player has answered, so listeners can't take it as proof that the server
    // is being left.
    if (!quitGame) (*StoreReceiver::OnLeaveServerEvent)();
    ask();
}

PopupBase* PopupPanel::PopupLvUnlock(int UnlockLevel, const Ref<Sprite>& ImageSprite, Callback<> LevelHandler)
{
    LvUnlockPanel::LvUnlockInfo request;
    request.PopUpLevel = UnlockLevel;
    request.ImageSprite = ImageSprite;
    request.m_LevelHandler = std::move(LevelHandler);
    return Show("LvUnlockPanel", request);
}

PopupBase* PopupPanel::PopupResetHardMode(int resetCost, int currResetCount, int maxResetCount, Callback<> okHandler)
{
    // The mode keeps its default here, which is what sets this request apart from that of
    // PopupSelectPilot, shown by the same popup.
    ResetHardModeInfo request;
    request.resetCost = resetCost;
    request.currResetCount = currResetCount;
    request.maxResetCount = maxResetCount;
    request.m_FinishHandler = std::move(okHandler);
    return Show("ResetHardModePanel", request);
}

PopupBase* PopupPanel::PopupSelectPilot(Callback<> startHandler, Callback<> selectHandler)
{
    // Borrows the popup of the night stage reset. The mode switches it over, the cost and counts
    // keep their defaults, and the second handler is used only by this kind.
    ResetHardModeInfo request;
    request.mode = ResetHardModeInfo::ModePanelType::SelectPilot;
    request.m_FinishHandler = std::move(startHandler);
    request.m_FinishHandler2 = std::move(selectHandler);
    return Show("ResetHardModePanel", request);
}

PopupBase* PopupPanel::PopupFriendInfo(std::shared_ptr<NetFriendInfo> friendData)
{
    FriendInfoPopupInfo request;
    request.friendData = std::move(friendData);
    return Show("FriendInfoPopup", request);
}

// ---- exchange offices. A battle has none.

PopupBase* PopupPanel::OpenOffice(const std::string& name, const PopupInfo& request)
{
    // Looks first, since Show would throw for a missing office. The caller gets a popup either
    // way: the office, or the dialog saying that it isn't open.
    return GetPopup(name) ? Show(name, request) : Confirm(say(PopupText::NOT_OPEN_YET));
}

static PopupPiboExchangeInfo exchangeInto(PopupPiboExchangeInfo::ExchangeType type)
{
    PopupPiboExchangeInfo request;
    request.m_ExchangeType = type;
    return request;
}

PopupBase* PopupPanel::PopupPiboExchangeCash() { return OpenOffice(PIBO_OFFICE, exchangeInto(Exchange::PIBO_TO_CASH)); }
PopupBase* PopupPanel::PopupPiboExchangeEnergy()
{
    return OpenOffice(PIBO_OFFICE, exchangeInto(Exchange::PIBO_TO_ENERGY));
}
PopupBase* PopupPanel::PopupPiboBuySpeaker()
{
    return OpenOffice(PIBO_OFFICE, exchangeInto(Exchange::PIBO_TO_SPEAKER));
}
PopupBase* PopupPanel::PopUpDiamondExchangePibo() { return OpenOffice("PiboExchangePopup", GoldExchangeInfo()); }

PopupBase* PopupPanel::PopupItemInfo(const ResourceData& itemData, const UIRect* itemRect, ItemSlotUIType,
                                     const Vector2& triggerPos)
{
    UIItemInfoPopup::ItemInfoPopupInfo request;
    request.ItemData = itemData;
    // Without a rectangle of the item, the request keeps its default icon size.
    if (itemRect) request.IconSize = itemRect->size();
    // The popups are children of this panel, so the position is converted into the panel's own
    // coordinates. If the panel has no rectangle, ItemPos keeps its default.
    if (const UIRect* own = UIRect::of(object())) UICanvas::toLocal(*own, triggerPos, request.ItemPos);
    return Show("ItemInfoPopup", request);
}

void PopupPanel::HideItemInfo()
{
    // Does nothing in a scene without this popup, so callers needn't check.
    if (PopupBase* popup = GetPopup("ItemInfoPopup")) popup->Hide();
}

// ---- waiting

void PopupPanel::PopupBlockInput(bool darken, bool showWaitPanel, const std::string& displayText)
{
    // Calls aren't counted. A second one replaces the look and text of the first, and a single
    // HideBlockInput lifts the block for both, so overlapping waits must agree on who ends it.
    PopupBlockInputPanel::BlockInputPopupInfo request;
    request.m_Darken = darken;
    request.m_ShowWait = showWaitPanel;
    request.m_Text = displayText;
    Show("BlockInputPanel", request);
}

void PopupPanel::HideBlockInput()
{
    // Unlike PopupBlockInput, which throws when the scene has no such panel, this quietly does
    // nothing then.
    if (PopupBase* popup = GetPopup("BlockInputPanel")) popup->Hide();
}

PopupBase* PopupPanel::PopUpMatchPopup(Callback<> cancelHandle)
{
    MatchPopupInfo request;
    // The only way for the caller to learn that the player has given up waiting.
    request.m_Handler1 = std::move(cancelHandle);
    return Show("MatchPopup", request);
}
