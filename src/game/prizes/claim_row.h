#pragma once
#include "game/prizes/claim_prizes.h"

class UIInvItemSlot;
class UILabel;

// A row with prizes that the player may claim once, when he has reached a goal. A class derived from it says in
// OnGetBtnPress which command claims them:
//
//     Claim(Sending<CmdRewardGift>{{.GiftId = m_Id}}, [id = m_Id] { markTaken(id); });
//
// Its layout is `parts/ClaimRow`: `use: parts/ClaimRow`, `instead: {ClaimRow: GiftRow}`.
class ClaimRow : public Component {
public:
    virtual void OnGetBtnPress() {}

protected:
    void ShowTitle(const std::string& title, const std::string& progress = {});
    void ShowPrizes(std::vector<ResourceData> prizes);
    // Shows one of three: not reached, claimable, claimed. `notYet` is the text for the first.
    void ShowState(bool isReached, bool isTaken, const std::string& notYet = {});
    // Claims the prizes and shows them. Without a server `mark` records the claim; a row without `mark` can't be
    // claimed there.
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
