#pragma once
#include "game/account/social/message_data.h"
#include "game/net/sending.h"
#include "game/people/ui_player_chat_slot.h"

class RowList;
class UIInputField;
class UIScrollView;

// One thing that somebody has said.
struct ChatLine {
    std::shared_ptr<NetFriendInfo> Sender;
    std::string Time, Msg;
    int GuildRank = 0, CoopRoomId = 0;
};

// The lines of a chat and a field to write. The player's message is shown at once, faint until the server has it. New
// lines scroll the list only when the newest ones are in view. For a channel, use the layout `people/ChatPage` and
// derive a class that sends and receives; see PublicChatPage.
class ChatPage : public Component {
public:
    void OnSendChatBtnPress();
    void ScrollToNewest();
    void RefreshNewest(); // call it after scrolling

protected:
    void created() override;
    void enabled() override;

    virtual ChatRoomChannelType Channel() const { return ChatRoomChannelType::System; }
    virtual bool MaySpeak() { return true; }      // checked first; tells the player why not
    virtual bool IsHeard() const { return true; } // whether there is a receiver
    virtual void Tell(const std::string& words);  // sends the words, then calls `Told`
    void Told(bool isTaken);                      // false puts the words back into the field

    const std::vector<ChatLine>& Lines() const { return m_Lines; }
    void SetLines(std::vector<ChatLine> lines, bool jumps = false); // `jumps` scrolls to the newest line in any case
    void AddLine(ChatLine line);

private:
    std::string TakeWords(); // empty when they can't be sent; the player has been told
    bool IsAtNewest() const;
    float HiddenLength() const; // how much of the list is out of view
    void Redraw(bool jumps);

    std::vector<ChatLine> m_Lines; // the oldest first
    std::string m_Typed, m_Unsent;

    // ---- authored
    Ref<UIInputField> m_InputField;
    Ref<UIScrollView> m_ChatSlotGrid;
    Ref<RowList> m_ChatList;
    Ref<UILabel> m_ChannelName;
    Ref<SceneObject> m_NewLines; // a button to the newest lines, shown to who has scrolled up
    Ref<SceneObject> m_NoChat;
    std::shared_ptr<Event<int>> m_GoBtnEvent; // the player accepts an invitation to a room

    DESCRIBED(ChatPage, Component)
};

// A channel with many readers. It asks for new lines every ten seconds while it is shown:
//
//     class UIWorldChatChannelPage : public PublicChatPage {
//         ChatRoomChannelType Channel() const override { return ChatRoomChannelType::World; }
//         Task Follow() override { return Poll<CmdGetWorldMessage>(); }
//         void Tell(const std::string& words) override { start(TellAll<CmdSendWorldMessage>(words)); }
//     };
class PublicChatPage : public ChatPage {
protected:
    void enabled() override;
    virtual Task Follow() { co_return; }

    template<class Command>
    Task Poll()
    {
        constexpr double PAUSE = 10;
        while (true) {
            const int told = m_TimesTold;
            Sending<Command> ask;
            co_await ask.send();
            // An answer that is older than the player's last message does not contain it.
            if (!ask.failed() && told == m_TimesTold) Take(ask.result().WorldMsgRawList);
            co_await seconds(PAUSE);
        }
    }
    template<class Command>
    Task TellAll(std::string words)
    {
        Sending<Command> tell;
        tell->Message = words;
        co_await tell.send();
        ++m_TimesTold;
        Told(!tell.refused());
        if (!tell.failed()) TakeOwn(tell.result().WorldMsgRawList);
    }

private:
    void Take(std::vector<WorldMsgRawData> messages);
    void TakeOwn(const std::vector<WorldMsgRawData>& messages); // the new one comes first
    int m_TimesTold = 0;

    DESCRIBED(PublicChatPage, ChatPage)
};
