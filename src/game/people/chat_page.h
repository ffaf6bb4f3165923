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

// A talk: its lines, and a field for one more. What the player says stands there at once, faint until the server has
// it. Whoever has scrolled up is not torn away by new lines. The page of a channel lays out `people/ChatPage` and says
// where the lines go; see PublicChatPage.
class ChatPage : public Component {
public:
    void OnSendChatBtnPress();
    void ScrollToNewest();
    void RefreshNewest(); // after the list was moved

protected:
    void created() override;
    void enabled() override;

    virtual ChatRoomChannelType Channel() const { return ChatRoomChannelType::System; }
    virtual bool MaySpeak() { return true; }      // asked before anything else; tells the player why not
    virtual bool IsHeard() const { return true; } // whether there is anybody to say it to
    virtual void Tell(const std::string& words);  // ends in `Told`
    void Told(bool isTaken);                      // else the words go back into the field

    const std::vector<ChatLine>& Lines() const { return m_Lines; }
    void SetLines(std::vector<ChatLine> lines, bool jumps = false); // to the newest, wherever the player was reading
    void AddLine(ChatLine line);

private:
    std::string TakeWords(); // empty when they can't be sent; the player has been told
    bool IsAtNewest() const;
    float HiddenLength() const; // how much longer the talk is than its place
    void Redraw(bool jumps);

    std::vector<ChatLine> m_Lines; // the oldest first
    std::string m_Typed, m_Unsent;

    // ---- authored
    Ref<UIInputField> m_InputField;
    Ref<UIScrollView> m_ChatSlotGrid;
    Ref<RowList> m_ChatList;
    Ref<UILabel> m_ChannelName;
    Ref<SceneObject> m_NewLines; // waits below for whoever reads further up
    Ref<SceneObject> m_NoChat;
    std::shared_ptr<Event<int>> m_GoBtnEvent; // somebody's call for company was answered

    DESCRIBED(ChatPage, Component)
};

// A channel that many read. It looks for new lines again and again while it is shown:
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
            if (GameConfig::EnableOnlineMode) co_await ask.send();
            // An answer from before the player's last word would take that away again.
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
