#pragma once
#include "engine/event/event.h"
#include "engine/object/scene_object.h"
#include "game/core/config/character_kinds.h"

class CharInfo;
class PilotInfo;
class ShipCaptainInfo;
class ShipInfo;
class UIFaceIcon;
class UILabel;
class UIShardBar;
class UITarvexNameText;

// One member in a list of a collection: with its level and stars, or grey with the shards that are missing. The dot
// tells that it can be improved or unlocked now.
class UICharSelectBox : public Component {
public:
    void SetDisplayInfo(const CharInfo& unit);
    void SetDisplayInfo(const PilotInfo& pilot);
    void SetDisplayInfo(const ShipInfo& ship);
    void SetDisplayInfo(const ShipCaptainInfo& captain);

    int GetSelectBoxItemId() const { return m_Id; } // of its table
    int GetCurrentShardCount() const { return m_ShardCount; }
    int GetNextRareShardCount() const { return m_ShardCost; } // for the next star, or to unlock it

    Callback<int> onSelectBoxClicked; // with its id
    void OnBoxClicked() { onSelectBoxClicked(m_Id); }

private:
    void Begin(CharacterPanelType kind, int id);
    void ShowShards(int count, int needed);
    void End(bool isOwned, bool hasNews);

    Ref<UIFaceIcon> m_UnitFace;
    Ref<UITarvexNameText> m_TarvexNameText;
    Ref<UIShardBar> m_ShardProgressBar;
    Ref<UILabel> m_ShipSkillName; // ships have no shards
    Ref<SceneObject> m_RedPointIcon;
    Ref<SceneObject> m_SlotMask; // covers members that the player does not have

    int m_Id = 0;
    int m_ShardCount = 0, m_ShardCost = 0;

    DESCRIBED(UICharSelectBox, Component)
};
