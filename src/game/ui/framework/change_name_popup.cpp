/*
 * Lets the player enter a name and passes it on only after it has been checked. Display prepares
 * the field, the price and the texts for a first name or a change, and keeps the handlers of the
 * request. The OK button cleans the name, then checks coins, length and banned words in that
 * order; the first failure shows a message and leaves this popup open.
 */
#include "game/ui/framework/change_name_popup.h"

#include "engine/object/scene_object.h"
#include "engine/text/format.h"
#include "engine/ui/input_field.h"
#include "engine/ui/label.h"
#include "game/account/inventory_net.h"
#include "game/core/config/game_config.h"
#include "game/core/util/util.h"
#include "game/tables/static_res_manager.h"
#include "game/ui/framework/popup_panel.h"
#include "texts/PopupText.h"

#include <limits>

DESCRIBE(ChangeNamePopup)
{
    FIELDS(m_FirstCreateTitle, m_ChangeNameTitle, m_FirstCreateBtnText, m_ChangeNameBtnText, m_ChangeNamePriceObj,
           m_ChangeNamePrice, m_InputField);
    OPERATIONS(RandomName, OnChangeNameBtnPress, OnCancelButton);
}

bool ChangeNamePopup::CanDisplay(const PopupInfo& popupInfo) const
{
    return dynamic_cast<const ChangeNamePopupInfo*>(&popupInfo);
}

void ChangeNamePopup::Display(const PopupInfo& popupInfo)
{
    if (!CanDisplay(popupInfo)) return;
    const auto& request = static_cast<const ChangeNamePopupInfo&>(popupInfo);
    FadeInPanel();
    std::string name; // the present one may be older than the rules
    Util::GetValidNameStr(request.m_DefaultInputText, std::numeric_limits<int>::max(), name);
    m_InputField->setValue(name);
    // Set after the cleaned text, so that the proposal is what remains in the field.
    if (request.m_DefaultInputText.empty()) RandomName();

    m_price = request.m_ChangeNamePrice;
    m_ChangeNamePrice->setText(std::to_string(m_price));
    m_Handler_Ok = request.m_OkHandler;
    m_Handler_Cancel = request.m_CloseHandler;

    const bool isFirst = request.m_PopupType == PopupType::FirstCreate;
    for (const Ref<SceneObject>& part : {m_FirstCreateTitle, m_FirstCreateBtnText}) part->setOn(isFirst);
    for (const Ref<SceneObject>& part : {m_ChangeNameTitle, m_ChangeNameBtnText, m_ChangeNamePriceObj})
        part->setOn(!isFirst);
}

std::string ChangeNamePopup::GetInputText() const { return m_InputField->value(); }

void ChangeNamePopup::RandomName() { m_InputField->setValue(StaticResManager::GetRandomName()); }

void ChangeNamePopup::Refuse(const std::string& text)
{
    // Takes down a confirm dialog that may still be on the screen before the new message is
    // requested.
    popups().GetConfirmPanel()->object().setOn(false);
    popups().Confirm(text);
}

void ChangeNamePopup::OnChangeNameBtnPress()
{
    if (IsClosing()) return;
    std::string name;
    // The weight is compared with the limit further down; `name` receives the cleaned text, which
    // all later steps use instead of the raw input.
    const int weight = Util::GetValidNameStr(GetInputText(), GameConfig::NICKNAME_MAX_LENGTH, name);
    // Nothing usable was typed: the popup stays open without a message.
    if (name.empty()) return;

    // Exactly the price is enough. The coins are only compared here, not taken.
    if (player().Pibocoin < m_price) {
        popups().GetConfirmPanel()->object().setOn(false);
        popups().ConfirmNotEnoughPibo(say(PopupText::PIBO_SHORT));
        return;
    }
    // The message gives half of the limit: a limit of 12 would be shown as 6.
    if (weight > GameConfig::NICKNAME_MAX_LENGTH)
        return Refuse(say(PopupText::TEXT_TOO_LONG, GameConfig::NICKNAME_MAX_LENGTH / 2));
    if (StaticResManager::IsBanWord(name)) return Refuse(say(PopupText::BANNED_NAME));

    // Puts the cleaned name into the field, so that GetInputText agrees with what the handler
    // gets.
    m_InputField->setValue(name);
    // Marks the popup as closing before the handler runs, so a second press returns at the top and
    // cannot submit the name again.
    Hide();
    m_Handler_Ok(name);
}

void ChangeNamePopup::OnCancelButton()
{
    if (IsClosing()) return;
    Hide();
    m_Handler_Cancel();
}
