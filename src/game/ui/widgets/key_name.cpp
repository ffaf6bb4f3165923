#include "engine/input/input.h"
#include "engine/input/window_input.h"
#include "engine/object/scene_object.h"
#include "engine/ui/label.h"

// The key for a control of a battle, to be seen where there is no touch screen. Without a button the keys are
// authored.
class KeyName : public Component {
protected:
    void created() override
    {
        m_Text->setText(keyCaps(m_Button.empty() ? m_Text->text() : input().keyFor(m_Button)));
        object().setOn(!input().hasTouch());
    }

private:
    std::string m_Button; // of the input table
    Ref<UILabel> m_Text;

    DESCRIBED(KeyName, Component)
};
DESCRIBE(KeyName)
{
    FIELD_NAMED(button, m_Button);
    FIELDS(m_Text);
}
