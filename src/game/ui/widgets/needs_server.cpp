#include "engine/ui/control.h"
#include "game/core/config/game_config.h"

// Greys out a button that only a server can answer, for who plays without one.
class NeedsServer : public Component {
protected:
    void enabled() override
    {
        if (!GameConfig::EnableOnlineMode) (m_Button ? m_Button.get() : get<UIControl>())->setInteractable(false);
    }

private:
    Ref<UIControl> m_Button; // without one, that on the same object

    DESCRIBED(NeedsServer, Component)
};
DESCRIBE(NeedsServer) { OPTIONAL_FIELD_NAMED(button, m_Button); }
