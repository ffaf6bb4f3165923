#pragma once
#include "engine/object/component.h"

class RecordPicture;
class RowList;
class SoundSource;
class UILabel;
class UIToggle;
struct NetUnitInfo;
using NetUnit = std::shared_ptr<NetUnitInfo>;

// One machine, and what its next level costs.
class WorkshopRow : public Component {
public:
    void Show(const NetUnit& unit);
    void OnLevelUpPress();

private:
    NetUnit m_Unit;
    Ref<RecordPicture> m_Face;
    Ref<UILabel> m_Name, m_Level, m_Price;

    DESCRIBED(WorkshopRow, Component)
};

// The example that a new page is copied from: it lists the player's machines, follows the account, asks, and sends a
// command.
class Workshop : public Component {
public:
    void AskLevelUp(const NetUnit& unit);
    void Close();

protected:
    void created() override;
    void enabled() override { Refresh(); }

private:
    void Refresh();
    bool IsWanted(const NetUnitInfo& unit) const;
    Task LevelUp(NetUnit unit);

    std::vector<Ref<UIToggle>> m_Tabs; // all, then one for each element
    Ref<RowList> m_Units;
    Ref<SceneObject> m_Nothing; // to be read in an empty list
    Ref<UILabel> m_Cash;
    Ref<SoundSource> m_Done;

    DESCRIBED(Workshop, Component)
};
