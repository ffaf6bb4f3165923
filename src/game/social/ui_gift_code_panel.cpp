/*
 * Sends a typed gift code to the server and shows either the resources it brought or the reason it
 * was refused. Submitting the field calls OnButtonOk, which starts Redeem unless the field is
 * empty.
 */
#include "engine/ui/input_field.h"
#include "game/net/commands/player_commands.h"
#include "game/net/refusal_code.h"
#include "game/net/sending.h"
#include "game/ui/framework/popup_panel.h"
#include "texts/PopupText.h"

// Redeems gift codes.
class UIGiftCodePanel : public Component {
public:
    void OnButtonOk()
    {
        if (!m_InputField->value().empty()) start(Redeem());
    }

protected:
    void created() override { m_InputField->onSubmit->add(this, &UIGiftCodePanel::OnButtonOk); }
    // An old code is gone at each opening.
    void enabled() override { m_InputField->setValue(""); }

private:
    // Codes without a text of their own get the general failure message.
    static TextName<> WhyNot(int code)
    {
        switch (code) {
        case RefusalCode::NO_SUCH_CODE: return PopupText::GIFT_CODE_UNKNOWN;
        case RefusalCode::CODE_USED: return PopupText::GIFT_CODE_USED;
        case RefusalCode::CODE_EXPIRED: return PopupText::GIFT_CODE_EXPIRED;
        case RefusalCode::CODE_OF_A_KIND: return PopupText::GIFT_CODE_ONE_OF_A_KIND;
        default: return PopupText::GIFT_CODE_FAILED;
        }
    }
    Task Redeem()
    {
        Sending<CmdUseKeycode> use{{.Keycode = m_InputField->value()}};
        co_await use.send();
        // A failure without a code shows nothing here, and the typed text stays in the field.
        if (!use.failed())
            popups().ConfirmBuyResources(use.result().Resources);
        else if (use.code())
            popups().Confirm(say(WhyNot(use.code())));
    }
    Ref<UIInputField> m_InputField;

    DESCRIBED(UIGiftCodePanel, Component)
};
DESCRIBE(UIGiftCodePanel)
{
    FIELDS(m_InputField);
    OPERATIONS(OnButtonOk);
}
