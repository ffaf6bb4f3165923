#pragma once
#include "engine/object/component.h"

class UILabel;

// The name of the place, shown before a battle begins, which waits for it. Lessons begin without.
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
