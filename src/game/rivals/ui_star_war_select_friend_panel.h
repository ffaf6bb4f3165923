#pragma once
#include "engine/object/component.h"

#include <memory>

class RowList;
class UILabel;
class UIStarWarFriendSelectBox;
struct NetFriendInfo;

// Chooses two friends, whose leading machines fight beside the player's own, and starts a random open stage.
class UIStarWarSelectFriendPanel : public Component {
public:
    static constexpr int MAX_SELECT_FRIEND = 2;

    bool IsSetupListFinished() const { return SetUpListFinished; } // lessons wait for it
    void OnStartStarWarBtnPress();

protected:
    void enabled() override { SetupPanel(); }

private:
    using Friends = std::vector<std::shared_ptr<NetFriendInfo>>;
    void SetupPanel();
    void SetupList(const Friends& friends);
    void UpdateList();
    void OnFriendSlotSelect(int friendCode);
    Task SendMsgToServer();

    std::vector<int> m_SelectFriendCodeList; // remembered for the next visit
    bool SetUpListFinished = false;
    std::vector<UIStarWarFriendSelectBox*> m_Shown;

    // ---- authored
    Ref<UILabel> m_SelectFriendCount;
    Ref<RowList> m_FriendSlotList;
    Ref<SceneObject> m_NoFriends;

    DESCRIBED(UIStarWarSelectFriendPanel, Component)
};
