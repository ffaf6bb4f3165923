#pragma once
#include "engine/object/component.h"

class ShipCaptainInfo;
class UILabel;

// The passive skills of a captain, each with the number of stars that activates it or raises its level.
class CaptainSkills : public Component {
public:
    struct Row {
        Ref<SceneObject> m_Slot;
        Ref<UILabel> m_Name, m_Level, m_Effect;
        DESCRIBED(Row)
    };
    // With 0 stars all skills are shown as locked. Without a captain the rows stay empty.
    void Show(const ShipCaptainInfo* captain, int star);

private:
    std::vector<Row> m_Rows;

    DESCRIBED(CaptainSkills, Component)
};
