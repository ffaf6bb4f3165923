#pragma once
#include "engine/object/component.h"

class RowList;

// Which machine friends may borrow. The server hears of it when the player leaves.
class UISelectHelperPanel : public Component {
protected:
    void created() override;
    void enabled() override;
    void disabled() override;

private:
    void UpdateCharData();
    void OnCharSelectChanged(int unitId);

    Ref<RowList> m_SelectBoxList;
    int m_OldHelperId = 0;

    DESCRIBED(UISelectHelperPanel, Component)
};
