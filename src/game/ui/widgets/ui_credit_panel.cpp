/*
 * Appends the producer names from the default language texts to the credits label and sets the
 * scroll animation to a speed of 0.04.
 */
#include "engine/animation/animator.h"
#include "engine/ui/label.h"
#include "game/core/text/language_string.h"
#include "game/core/text/text_res_lang.h"

// Who made the game, scrolling by.
class UICreditPanel : public Component {
protected:
    void started() override;

private:
    Ref<UILabel> m_CreditText;
    Ref<Animator> m_ScrollAnimation;

    DESCRIBED(UICreditPanel, Component)
};

DESCRIBE(UICreditPanel) { FIELDS(m_CreditText, m_ScrollAnimation); }

void UICreditPanel::started()
{
    // The label's own text is kept in front, so a second run would append the names again.
    std::string credits = m_CreditText->text();
    if (LanguageString* texts = TextResLang::textResInstance())
        if (const auto* names = texts->getDefLangGroupContent(nameOf(TextResGroupEnum::Producer)))
            for (const std::string& name : names->_textArray) credits += name + "\n";
    m_CreditText->setText(credits);
    m_ScrollAnimation->speed = 0.04f;
}
