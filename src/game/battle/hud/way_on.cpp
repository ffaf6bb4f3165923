#include "engine/ui/label.h"
#include "game/account/runtime_data_manager.h"
#include "game/core/text/say.h"
#include "game/tables/stages/battle_kind.h"
#include "game/ui/widgets/parts.h"
#include "texts/UILabelText.h"

// The ways out of a victory. Where no stage follows this one, both lead to the same page: one button is left, which
// says so.
class WayOn : public Component {
protected:
    void started() override // as soon as it is seen
    {
        if (state().battleKind().leadsOn) return;
        show(m_Leave, false);
        write(m_NextText, say(UILabelText::BACK));
    }

private:
    Ref<SceneObject> m_Leave;
    Ref<UILabel> m_NextText;

    DESCRIBED(WayOn, Component)
};
DESCRIBE(WayOn) { FIELDS(m_Leave, m_NextText); }
