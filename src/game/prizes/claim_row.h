#pragma once
#include "game/account/resource_data.h"
#include "game/net/sending.h"
#include "game/ui/framework/popup_panel.h"

class UIInvItemSlot;

// Prizes for something that the player has reached. He sees what there is, and takes it once. What is behind a row says
// which command asks for it:
//
//     void GiftRow::OnGetBtnPress() { Claim(Sending<CmdRewardGift>{{.GiftId = m_Id}}, [id = m_Id] { markTaken(id); });
//     }
class ClaimRow : public Component {
protected:
    void ShowPrizes(std::vector<ResourceData> prizes);
    void ShowState(bool isReached, bool isTaken); // one of: not yet, to be taken, taken
    // Shows what has come. `mark` notes that it is taken, in a game without a server.
    template<class Command>
    void Claim(Sending<Command> take, std::function<void()> mark)
    {
        popups().start(Take(std::move(take), std::move(mark), m_Shown)); // the row may be hidden when the answer comes
    }

private:
    template<class Command>
    static Task Take(Sending<Command> take, std::function<void()> mark, std::vector<ResourceData> prizes)
    {
        Callback<> seen;
        co_await take.send([&] {
            mark();
            take.result().Resources = prizes;
            seen = [prizes] { add(prizes); };
        });
        if (!take.refused()) popups().ConfirmBuyResources(take.result().Resources, seen);
    }
    static void add(const std::vector<ResourceData>& prizes); // to the account

    std::vector<ResourceData> m_Shown;
    std::vector<Ref<UIInvItemSlot>> m_Prizes;
    Ref<SceneObject> m_notCompleteBtn, m_GetBtn, m_GotIcon;

    DESCRIBED(ClaimRow, Component)
};
