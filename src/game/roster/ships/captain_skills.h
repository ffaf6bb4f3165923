#pragma once
#include "engine/object/component.h"

class ShipCaptainInfo;
class UILabel;

// What a captain does for ship and team: one more habit with each of the first stars, then higher levels of all.
class CaptainSkills : public Component {
public:
    struct Row {
        Ref<SceneObject> m_Slot;
        Ref<UILabel> m_Name, m_Level, m_Effect;
        DESCRIBED(Row)
    };
    // With what the next star brings. Without a star nothing works yet; without a captain only the places are shown.
    void Show(const ShipCaptainInfo* captain, int star);

private:
    std::vector<Row> m_Rows;

    DESCRIBED(CaptainSkills, Component)
};
