#pragma once
#include "engine/event/event.h"
#include "engine/object/scene_object.h"
#include "game/roster/shards.h"
#include "game/team/member_records.h"

class DropSourceList;
class UIShardBar;

// How to get a machine, pilot or captain that the player doesn't have: the number of shards and where to find more, or,
// with enough of them, the button that unlocks it.
class UnlockPanel : public Component {
public:
    template<class Info, class Record>
    void Show(CharacterPanelType kind, const Info& info, const std::shared_ptr<Record>& record, Callback<> unlock)
    {
        const bool isHere = isOwned(record);
        m_Unlock = isHere ? Callback<>() : std::move(unlock);
        if (!isHere) Show(Shards::forUnlock(kind, info, record)); // else it was just unlocked, and the celebration runs
    }
    void OnUnlockBtnPress();
    void OnDropInfoBtnPress() { m_Shards.ShowSources(); }

private:
    void Show(const Shards& shards);

    Shards m_Shards;
    Callback<> m_Unlock;

    Ref<UIShardBar> m_ShardBar;
    Ref<SceneObject> m_ShardUnlockGroup;
    Ref<DropSourceList> m_Sources;        // shown while there are too few shards
    Ref<SceneObject> m_NotImplementGroup; // a text, shown together with m_Sources

    DESCRIBED(UnlockPanel, Component)
};
