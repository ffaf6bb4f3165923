#pragma once
#include "engine/event/event.h"
#include "engine/object/scene_object.h"
#include "game/roster/shards.h"
#include "game/team/member_records.h"

class DropSourceList;
class UIShardBar;

// The way to a machine, pilot or captain whom the player does not have: how many of his shards are there and where to
// find more, or, with enough of them, the button that calls him.
class UnlockPanel : public Component {
public:
    template<class Info, class Record>
    void Show(CharacterPanelType kind, const Info& info, const std::shared_ptr<Record>& record, Callback<> unlock)
    {
        const bool isHere = isOwned(record);
        m_Unlock = isHere ? Callback<>() : std::move(unlock);
        if (!isHere)
            Show(Shards::forUnlock(kind, info, record)); // else he has just been unlocked; the celebration runs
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
    Ref<SceneObject> m_NotImplementGroup; // the same, as a text

    DESCRIBED(UnlockPanel, Component)
};
