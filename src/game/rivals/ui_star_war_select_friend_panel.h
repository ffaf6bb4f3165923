#pragma once
#include "engine/object/component.h"

#include <memory>

class RowList;
class UILabel;
class UIStarWarFriendSelectBox;
struct NetFriendInfo;

// Two friends whose leaders fly beside the player's own; then a sortie into the star sea, wherever it leads.
class UIStarWarSelectFriendPanel : public Component {
public:
    static constexpr int MAX_SELECT_FRIEND = 2;

    bool IsSetupListFinished() const { return SetUpListFinished; } // for who explains it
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

    std::vector<int> m_SelectFriendCodeList; // stays while the screen is away
    bool SetUpListFinished = false;
    std::vector<UIStarWarFriendSelectBox*> m_Shown;

    // ---- authored
    Ref<UILabel> m_SelectFriendCount;
    Ref<RowList> m_FriendSlotList;
    Ref<SceneObject> m_NoFriends;

    DESCRIBED(UIStarWarSelectFriendPanel, Component)
};
