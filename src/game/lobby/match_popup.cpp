/*
 * Counts the seconds of a running search until its button is pressed. Display keeps the caller's
 * handler and starts Count, which rewrites both labels once a second; OnButton closes the popup
 * and then calls that handler.
 */
#include "game/core/text/say.h"
#include "game/hub/ui_main_menu_top_bar.h"
#include "game/ui/framework/fading_popup.h"
#include "game/ui/framework/popup_requests.h"
#include "game/ui/widgets/parts.h"
#include "texts/UIText.h"

class UILabel;

// Shows how long the search for other players has taken; see PopupPanel::PopUpMatchPopup.
class MatchPopup : public FadingPopup {
public:
    bool CanDisplay(const PopupInfo& popupInfo) const override;
    void Display(const PopupInfo& popupInfo) override;
    void OnButton(int index);

private:
    Task Count();

    Ref<UILabel> m_DescText, m_TimeText;
    Callback<> m_Handler;

    DESCRIBED(MatchPopup, FadingPopup)
};

DESCRIBE(MatchPopup)
{
    FIELDS(m_DescText, m_TimeText);
    OPERATIONS(OnButton);
}

bool MatchPopup::CanDisplay(const PopupInfo& popupInfo) const
{
    return dynamic_cast<const MatchPopupInfo*>(&popupInfo);
}

void MatchPopup::Display(const PopupInfo& popupInfo)
{
    if (!CanDisplay(popupInfo)) return;
    FadeInPanel();
    m_Handler = static_cast<const MatchPopupInfo&>(popupInfo).m_Handler1;
    start(Count());
}

Task MatchPopup::Count()
{
    constexpr int DOTS = 4; // none to three
    for (int timeCount = 0;; ++timeCount) {
        write(m_TimeText, say(UIText::WAITED_SECONDS, timeCount));
        // The dots show that the search is alive: second 3 has three, second 4 starts over with
        // none (4 % 4 = 0), second 5 has one.
        write(m_DescText, say(UIText::COOP_FINDING_PLAYERS) + std::string(size_t(timeCount % DOTS), '.'));
        co_await realSeconds(1);
    }
}

void MatchPopup::OnButton(int)
{
    // Presses while the popup is closing are dropped, so they can't call the handler again.
    if (IsClosing()) return;
    // The local copy stays callable whatever Hide does to the member.
    const Callback<> handler = m_Handler;
    if (UIMainMenuTopBar* bar = UIMainMenuTopBar::Instance(); bar && handler) bar->ForceUIUpdate();
    Hide();
    handler();
}
