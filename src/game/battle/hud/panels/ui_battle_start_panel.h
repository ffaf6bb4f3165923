#pragma once
#include "engine/object/component.h"

class UILabel;

// Shows the names of place and stage. The battle starts when they are gone. Lessons begin without them.
class UIBattleStartPanel : public Component {
protected:
    void started() override;

private:
    void onBattleStart();
    void DelayStart();
    void FinishDisplay();

    Ref<UILabel> m_PlaceName, m_StageName;

    DESCRIBED(UIBattleStartPanel, Component)
};
