/*
 * Shows private chats with one friend at a time, next to the list of friends. Messages are kept in
 * m_GroupList by the friend's code, and the selected friend in the shared state(), so the
 * selection does not depend on this page. Load() replaces all chats and TellFriend() only one;
 * both pass the server's records to Take() and then redraw with ShowTalk(). Pressing a friend's
 * slot finds the page above it, changes the selection and redraws from what is already loaded.
 */
#include "engine/data/date.h"
#include "engine/render/text.h"
#include "engine/ui/button.h"
#include "engine/ui/scroll_view.h"
#include "game/account/follow.h"
#include "game/account/inventory_net.h"
#include "game/account/runtime_data_manager.h"
#include "game/net/commands/social_commands.h"
#include "game/people/chat_page.h"
#include "game/ui/framework/row_list.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/ui_player_face_icon.h"

// A friend to talk to.
class UIPlayerNameSlot_Chat : public Component {
public:
    void SetupSlot(const NetFriendInfo& one)
    {
        m_FriendID = one.FriendCode;
        m_PlayerName->setText(literalText(one.Nickname));
        m_Face->SetupBtn(one.FaceIconId, false, -1);
    }
    void SetSelect(bool isSelect) { m_SelectIcon->setOn(isSelect); }
    void OnPress();

private:
    int m_FriendID = 0;
    Ref<UILabel> m_PlayerName;
    Ref<UIPlayerFaceIcon> m_Face;
    Ref<SceneObject> m_SelectIcon;

    DESCRIBED(UIPlayerNameSlot_Chat, Component)
};
DESCRIBE(UIPlayerNameSlot_Chat)
{
    FIELDS(m_PlayerName, m_Face, m_SelectIcon);
    OPERATIONS(OnPress);
}

// Chats with single friends. All are loaded when the page is shown; sending a message loads that chat again.
class UIPrivateChatChannelPage : public ChatPage {
public:
    void OnSelectFriend(int friendID)
    {
        state().selectedFriendCode = friendID;
        ShowTalk(true);
    }

protected:
    void created() override
    {
        ChatPage::created();
        follow(this, &UIPrivateChatChannelPage::ShowFriends, account().friendInfoGroup);
    }
    void enabled() override
    {
        // ShowTalk() comes first because it replaces a selection that is no longer valid, and
        // ShowSelectedName() scrolls to the result. What is already held is shown at once, before
        // Load() brings the answer.
        ShowTalk(true);
        ShowSelectedName();
        ChatPage::enabled();
        start(Load());
    }
    ChatRoomChannelType Channel() const override { return ChatRoomChannelType::PrivateChat; }
    bool IsHeard() const override { return Selected() != nullptr; }
    // The code is read at the moment of sending, so the answer goes to the right chat even if
    // another friend is selected meanwhile.
    void Tell(const std::string& words) override { start(TellFriend(state().selectedFriendCode, words)); }

private:
    static std::shared_ptr<NetFriendInfo> Selected()
    {
        return account().friendInfoGroup.GetNetObject(state().selectedFriendCode);
    }
    Task Load();
    Task TellFriend(int friendCode, std::string words);
    void Take(const std::vector<FriendMsgRawData>& letters, int onlyWith = 0);
    void ShowFriends() { ShowTalk(false); }
    void ShowTalk(bool jumps);
    void ShowSelectedName();

    // Holds the writer's code, which is the player's own for his messages, while the map's key is
    // the friend in both directions. The time stays as text and is parsed for sorting.
    struct Message {
        int FromFriendCode;
        std::string Time, Msg;
    };
    std::map<int, std::vector<Message>> m_GroupList; // by the friend's code

    // ---- authored
    Ref<RowList> m_PlayerNameList;
    Ref<UIScrollView> m_Names; // around them
    Ref<UILabel> m_SelectPlayerName;
    Ref<SceneObject> m_NoFriends, m_Talk;

    DESCRIBED(UIPrivateChatChannelPage, ChatPage)
};
DESCRIBE(UIPrivateChatChannelPage) { FIELDS(m_PlayerNameList, m_Names, m_SelectPlayerName, m_NoFriends, m_Talk); }

void UIPlayerNameSlot_Chat::OnPress() { object().getAbove<UIPrivateChatChannelPage>()->OnSelectFriend(m_FriendID); }

Task UIPrivateChatChannelPage::Load()
{
    Sending<CmdGetFriendMessage> ask;
    co_await ask.send();
    // Returns before clearing, so a refused request or an empty answer leaves the chats as they
    // were.
    if (ask.refused() || ask.result().FriendMsgRawList.empty()) co_return;
    m_GroupList.clear();
    Take(ask.result().FriendMsgRawList);
    ShowTalk(true);
}

Task UIPrivateChatChannelPage::TellFriend(int friendCode, std::string words)
{
    Sending<CmdSendFriendMessage> tell{{.TargetFriendCode = friendCode, .Message = words}};
    co_await tell.send();
    // Told() learns the outcome in either case; the stored chat is touched only after success.
    Told(!tell.refused());
    if (tell.failed()) co_return;
    // Take() only appends, so the old messages must go first or they would appear twice.
    m_GroupList[friendCode].clear();
    Take(tell.result().FriendMsgRawList, friendCode);
    ShowTalk(true);
}

// Each record holds what one of two has written to the other.
void UIPrivateChatChannelPage::Take(const std::vector<FriendMsgRawData>& letters, int onlyWith)
{
    for (const FriendMsgRawData& letter : letters) {
        const bool isOwn = letter.OwnerFriendCode == player().FriendCode;
        const int other = isOwn ? letter.TargetFriendCode : letter.OwnerFriendCode;
        if (onlyWith && other != onlyWith) continue;
        for (const FriendMsgSingleRowData& row : letter.MessageArrayList)
            m_GroupList[other].push_back({letter.OwnerFriendCode, row.Time, row.Msg});
    }
    // The two directions arrive in separate records, so only sorting by time puts question and
    // answer in turn. A stable sort keeps messages of the same time in the order they were added.
    for (auto& [code, talk] : m_GroupList)
        std::ranges::stable_sort(talk, {}, [](const Message& one) { return Date::parse(one.Time, Date()); });
}

void UIPrivateChatChannelPage::ShowTalk(bool jumps)
{
    const auto friends = account().friendInfoGroup.GetNetObjectList();
    // If the stored friend is not in the list, the first one is chosen. After this, selected is
    // null only when no friend is left to choose, and then the talk is emptied.
    if (!Selected() && !friends.empty()) state().selectedFriendCode = friends.front()->FriendCode;
    const std::shared_ptr<NetFriendInfo> selected = Selected();
    m_PlayerNameList->Fill<UIPlayerNameSlot_Chat>(friends, [&](UIPlayerNameSlot_Chat& slot, const auto& one) {
        slot.SetupSlot(*one);
        slot.SetSelect(one == selected);
    });
    m_NoFriends->setOn(friends.empty());
    m_Talk->setOn(!friends.empty());
    m_SelectPlayerName->setText(selected ? literalText(selected->Nickname) : "");
    if (!selected) return SetLines({}, jumps);

    // Chat lines name their writer by a friend record, so the player gets one made from his own
    // data. All of his lines share it.
    const auto self = std::make_shared<NetFriendInfo>();
    self->FriendCode = player().FriendCode;
    self->Nickname = player().Nickname;
    self->VipLevel = player().VipLevel;
    self->Level = player().Level;
    self->FaceIconId = player().FaceIconId;
    std::vector<ChatLine> lines;
    for (const Message& one : m_GroupList[selected->FriendCode])
        lines.push_back({one.FromFriendCode == self->FriendCode ? self : selected, one.Time, one.Msg});
    SetLines(std::move(lines), jumps);
}

// Scrolls to the selected friend, who may be far down the list.
void UIPrivateChatChannelPage::ShowSelectedName()
{
    const auto friends = account().friendInfoGroup.GetNetObjectList();
    const auto selected = std::ranges::find(friends, Selected());
    // The position runs from 1 for the first friend to 0 for the last: the second of five gets 1 -
    // 1/4 = 0.75. A single friend is excluded, as it would divide by zero.
    if (selected != friends.end() && friends.size() > 1)
        m_Names->setPosition({0, 1 - float(selected - friends.begin()) / float(friends.size() - 1)});
}
