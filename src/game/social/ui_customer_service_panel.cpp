/*
 * Shows help texts under three tabs and starts with payments whenever it is enabled. Open rebuilds
 * everything from one table, the tab names included, and is also the callback of the tabs.
 */
#include "game/core/config/game_config.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/tab_bar.h"
#include "game/ui/widgets/ui_toggle_button.h"
#include "texts/UIText.h"

// Advice for problems with payments, speed and other things.
class UICustomerServicePanel : public Component {
protected:
    void enabled() override { Open(PAY_TAB); }

private:
    enum CSTabType { PAY_TAB, LAG_TAB, CONTACT_TAB };
    // Two build targets share the own contact text, one has the text of its store, and the rest
    // get the general one.
    static TextName<> Contact()
    {
        using enum GameConfig::BuildTarget;
        const GameConfig::BuildTarget store = GameConfig::GameBuildTarget;
        if (store == IOS || store == VESKAL_DEFAULT) return UIText::HELP_CONTACT_OWN;
        return store == UC ? UIText::HELP_CONTACT_STORE : UIText::HELP_CONTACT;
    }
    void Open(int tab)
    {
        // The rows stand in the order of CSTabType, because the tab number is the index into them.
        const std::pair<TextName<>, TextName<>> HELP[] = {{UIText::HELP_PAYMENTS_TITLE, UIText::HELP_PAYMENTS},
                                                          {UIText::HELP_SLOW_TITLE, UIText::HELP_SLOW},
                                                          {UIText::HELP_CONTACT_TITLE, Contact()}};
        std::vector<std::string> names;
        for (const auto& [title, words] : HELP) names.push_back(say(title));
        m_Tabs->Name(names, {this, &UICustomerServicePanel::Open});
        m_Tabs->Open(tab);
        // One build target hides the contact tab.
        m_Tabs->Buttons()[CONTACT_TAB]->object().setOn(GameConfig::GameBuildTarget != GameConfig::BuildTarget::DOVEVI);
        m_Title->setText(names[size_t(tab)]);
        n_Desc->setText(say(HELP[tab].second));
    }

    Ref<TabBar> m_Tabs;
    Ref<UILabel> m_Title, n_Desc;

    DESCRIBED(UICustomerServicePanel, Component)
};
DESCRIBE(UICustomerServicePanel) { FIELDS(m_Tabs, m_Title, n_Desc); }
