#pragma once
#include "game/account/progress_records.h"
#include "game/ui/framework/fading_popup.h"

class CharUnionInfo;
class RowList;
class UICharRareStarBar;
class UILabel;

// Machines and pilots who are stronger together. The level of a union is the lowest star among its members, and with
// each level it is worth more.

// One union at its present level. Buttons show the other levels.
class UIFriendPowerSlot : public Component {
public:
    void SetUnionInfo(CharUnionInfo* unionInfo);
    bool isUnlocked() const; // whether all members have the stars for its level
    void OnLeftBtnPress() { Browse(-1); }
    void OnRightBtnPress() { Browse(1); }

private:
    void Browse(int step);
    void Show();
    bool IsComplete(int level) const;

    Ref<UILabel> m_FriendPowerNameText, m_BuffText;
    Ref<RowList> m_TarvexIconList;
    Ref<SceneObject> m_MaxLevelLight;
    Ref<UICharRareStarBar> m_UnionStar;
    Ref<SceneObject> m_LeftBtn, m_RightBtn;

    Ref<CharUnionInfo> m_UnionInfo;
    int m_curLevel = 1, m_selectLevel = 1;

    DESCRIBED(UIFriendPowerSlot, Component)
};

// All unions, how many are complete and what they are worth.
class UIFriendPowerPanel : public Component {
public:
    void FadeInFinish() { UpdateCharData(); }
    void UpdateCharData();

protected:
    void created() override;

private:
    Ref<RowList> m_Unions;
    Ref<UILabel> m_OwnedPowerText, m_TotalPowerText;

    DESCRIBED(UIFriendPowerPanel, Component)
};

// Tells of unions that have just reached a level, one after the other.
class UIUnlockFriendPowerPopup : public FadingPopup {
public:
    // Shows the unions that have reached a new level with the present star of a machine or pilot, if there are any.
    static void CheckUnionUnlock(int id, bool isPilot);
    static void PopUpUnlockFriendPower(const std::vector<UnlockFriendPowerData>& unlockList);

    void OnOKButtonPress();

private:
    void ShowNext();

    Ref<UILabel> m_FriendPowerName, m_BuffText;
    Ref<UICharRareStarBar> m_FriendPowerLevel;
    Ref<RowList> m_TarvexIcons, m_ChainIcons;               // members, and what links each with the next
    std::vector<UnlockFriendPowerData> m_ShowCharUnionList; // still to be shown, from the last to the first

    DESCRIBED(UIUnlockFriendPowerPopup, FadingPopup)
};
