#pragma once
#include "game/prizes/claim_prizes.h"

class UIInvItemSlot;
class UILabel;

// Prizes for something that the player has reached. He sees what there is, and takes it once. What is behind a row says
// which command asks for it:
//
//     Claim(Sending<CmdRewardGift>{{.GiftId = m_Id}}, [id = m_Id] { markTaken(id); }); // in OnGetBtnPress
//
// `parts/ClaimRow` is laid out for it: `use: parts/ClaimRow`, `instead: {ClaimRow: GiftRow}`.
class ClaimRow : public Component {
public:
    virtual void OnGetBtnPress() {}

protected:
    void ShowTitle(const std::string& title, const std::string& progress = {});
    void ShowPrizes(std::vector<ResourceData> prizes);
    // One of: not yet, to be taken, taken. The words say how far it is.
    void ShowState(bool isReached, bool isTaken, const std::string& notYet = {});
    // Shows what has come. `mark` notes that it is taken, in a game without a server; where it is none, there is
    // nothing to take there.
    template<class Command>
    void Claim(Sending<Command> take, std::function<void()> mark = {})
    {
        if (mark || GameConfig::EnableOnlineMode) claimPrizes(std::move(take), m_Shown, std::move(mark));
    }
    const std::vector<Ref<UIInvItemSlot>>& prizeSlots() const { return m_Prizes; }

private:
    std::vector<ResourceData> m_Shown;
    std::vector<Ref<UIInvItemSlot>> m_Prizes;
    Ref<SceneObject> m_notCompleteBtn, m_GetBtn, m_GotIcon;
    Ref<UILabel> m_SlotTitle, m_CountText, m_CantGetText;

    DESCRIBED(ClaimRow, Component)
};
