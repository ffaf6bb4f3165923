/*
 * Shows three lists of players from one base: friends, friend requests, and players the server
 * recommends. The base takes the players from the virtual Group(), sorts them and hands them to
 * SetupList, where each page fills its own kind of row. Changes to the account's friends or
 * requests go through Reload, which folds away the rows of players who are gone and then draws the
 * list anew. The recommended players live in the runtime state, which the base does not follow, so
 * that page draws itself again once the server has answered.
 */
#include "engine/text/number.h"
#include "engine/ui/input_field.h"
#include "game/account/follow.h"
#include "game/account/inventory_net.h"
#include "game/account/runtime_data_manager.h"
#include "game/account/social/invitations.h"
#include "game/net/commands/social_commands.h"
#include "game/net/sending.h"
#include "game/social/friend_rows.h"
#include "game/ui/framework/popup_panel.h"
#include "game/ui/framework/row_list.h"
#include "game/ui/widgets/parts.h"
#include "texts/PopupText.h"
#include "texts/UIText.h"

using enum FriendSysData::FriendRequestType;
using Players = std::vector<std::shared_ptr<NetFriendInfo>>;

// A page of the friend screen with a list of players, the strongest first. Rows of removed players fold away.
class FriendPage : public Component {
protected:
    void created() override
    {
        // The recommended players follow both groups too, although they come from neither, because
        // the buttons in their rows depend on who is a friend already.
        follow(this, &FriendPage::Reload, account().friendInfoGroup, account().friendRequestInfoGroup);
    }
    void enabled() override
    {
        // A reload that was cut off before its end would leave the flag set, and Reload would
        // never start another.
        m_IsReloading = false;
        ReloadDisplay();
    }
    virtual const NetObjectGroup<NetFriendInfo>& Group() const { return account().friendInfoGroup; }
    virtual void SetupList(const Players& players) = 0;

    void ReloadDisplay()
    {
        // The copy is sorted, so the group keeps its own order.
        Players players = Group().GetNetObjectList();
        std::ranges::sort(players, [](const auto& one, const auto& other) { return one->CompareTo(*other) < 0; });
        SetupList(players);
        m_Nobody->setOn(players.empty());
    }

    Ref<RowList> m_FriendListGrid;
    Ref<SceneObject> m_Nobody; // a text for the empty list

private:
    // Friends arrive one by one, with an event each, so the page updates only once at the end of the frame.
    void Reload()
    {
        if (!std::exchange(m_IsReloading, true)) start(ReloadAtEnd());
    }
    // Changes that arrive during the wait or the folding start no second task, but they are not
    // lost, since ReloadDisplay reads the group afresh afterwards.
    Task ReloadAtEnd()
    {
        co_await endOfFrame();
        const auto isGone = [this](const PlayerRow& row) { return !Group().GetNetObject(row.FriendCode()); };
        co_await m_FriendListGrid->Fold<PlayerRow>(isGone);
        m_IsReloading = false;
        ReloadDisplay();
    }
    bool m_IsReloading = false;

    DESCRIBED(FriendPage, Component)
};
DESCRIBE(FriendPage) { FIELDS(m_FriendListGrid, m_Nobody); }

class UIFriendListPanel : public FriendPage {
protected:
    void SetupList(const Players& players) override
    {
        m_MyAccountId->setText(format("{0} {1}", say(UIText::MY_FRIEND_CODE), player().FriendCode));
        m_FriendCount->setText(
            format("{0}{1}/{2}", say(UIText::FRIENDS_BEFORE), players.size(), GameConfig::FRIEND_MAX));
        m_FriendListGrid->Fill(players, &UIFriendSlot::SetupSlot);
    }

private:
    Ref<UILabel> m_MyAccountId, m_FriendCount;

    DESCRIBED(UIFriendListPanel, FriendPage)
};
DESCRIBE(UIFriendListPanel) { FIELDS(m_MyAccountId, m_FriendCount); }

class UIFriendRequestPanel : public FriendPage {
protected:
    // Sorting, folding and the text for an empty list all go by this group.
    const NetObjectGroup<NetFriendInfo>& Group() const override { return account().friendRequestInfoGroup; }
    void SetupList(const Players& players) override
    {
        m_FriendListGrid->Fill<UIFriendRequestSelectBox>(players, [](UIFriendRequestSelectBox& row, const auto& one) {
            row.SetupSlot(one, FriendPageType::FriendRequestList);
        });
    }

    DESCRIBED(UIFriendRequestPanel, FriendPage)
};
DESCRIBE(UIFriendRequestPanel) {}

// Players whom the server recommends, and a search by friend code.
class UIRecommandFriendPanel : public FriendPage {
public:
    void OnSearchFriendBtnPress()
    {
        if (!GameConfig::EnableOnlineMode) return;
        // Text that is no number counts as 0 and is then held against FIRST_FRIEND_CODE like a
        // typed code.
        const int code = readNumber<int>(m_InputField->value()).value_or(0);
        if (code < FIRST_FRIEND_CODE)
            popups().Confirm(::say(PopupText::FRIEND_CODE_FORM));
        else
            start(Search(code));
    }

protected:
    void created() override
    {
        FriendPage::created();
        m_InputField->setPlaceholder(::say(UIText::FRIEND_CODE_FIELD));
        m_InputField->onSubmit->add(this, &UIRecommandFriendPanel::OnSearchFriendBtnPress);
    }
    void enabled() override
    {
        // The server is asked only while the group is empty; otherwise the players already there
        // are shown. The demo players must be in place before the base draws the list, while the
        // server's come later, through Ask.
        if (state().FriendRecommandInfoGroup.GetNetObjectCount() == 0) {
            if (GameConfig::EnableOnlineMode)
                start(Ask());
            else
                state().FriendRecommandInfoGroup = demoPlayers();
        }
        FriendPage::enabled();
    }
    const NetObjectGroup<NetFriendInfo>& Group() const override { return state().FriendRecommandInfoGroup; }
    void SetupList(const Players& players) override
    {
        m_FriendListGrid->Fill<UIFriendRequestSelectBox>(players, [](UIFriendRequestSelectBox& row, const auto& one) {
            row.SetupSlot(one, FriendPageType::RecommandFriendList);
        });
    }

private:
    Task Ask()
    {
        Sending<CmdFriendSystem> ask{{.Type = GetRecommandList}};
        co_await ask.send();
        if (!ask.refused()) ReloadDisplay();
    }
    Task Search(int friendCode)
    {
        Sending<CmdFriendSystem> search{{.Type = SearchFriend}};
        search->TargetFriendCode = friendCode;
        co_await search.send();
        // A failure without a code passes without a popup here.
        if (search.failed() && search.code()) popups().Confirm(search.command().ErrorCodeToString(search.code()));
        if (!search.failed() && search.result().searchResult) popups().PopupFriendInfo(search.result().searchResult);
    }
    static NetObjectGroup<NetFriendInfo> demoPlayers()
    {
        NetObjectGroup<NetFriendInfo> players;
        // Naming the tuple type in the first entry lets the second be a bare list. The entry 5,
        // 1004, 1 becomes tester5 with friend code 5 and level 1, whose face and leader both use
        // 1004.
        for (const auto& [code, unit, level] : {std::tuple(5, 1004, 1), {6, 1009, 2}}) {
            const auto one = std::make_shared<NetFriendInfo>();
            one->Nickname = "tester" + std::to_string(code);
            one->FriendCode = code;
            one->FaceIconId = unit;
            one->Level = level;
            one->VipLevel = 1;
            one->LeaderUnit = std::make_shared<NetUnitInfo>();
            one->LeaderUnit->CharInfoId = unit;
            players.AddNetObject(one);
        }
        return players;
    }
    Ref<UIInputField> m_InputField;

    DESCRIBED(UIRecommandFriendPanel, FriendPage)
};
DESCRIBE(UIRecommandFriendPanel)
{
    FIELDS(m_InputField);
    OPERATIONS(OnSearchFriendBtnPress);
}
