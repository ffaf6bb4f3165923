/*
 * Draws a chat and carries the player's words from the field to a channel. A press takes the
 * checked words into m_Unsent, Redraw shows them below m_Lines, and Tell sends them; Told then
 * clears m_Unsent, whatever the outcome. Received messages come through Take and SetLines, which
 * replace all lines, or through TakeOwn and AddLine, which append one. Redraw decides whether the
 * list follows the newest line or stays where the reader is.
 */
#include "game/people/chat_page.h"

#include "engine/data/date.h"
#include "engine/ui/input_field.h"
#include "engine/ui/rect.h"
#include "engine/ui/scroll_view.h"
#include "game/account/inventory_net.h"
#include "game/account/runtime_data_manager.h"
#include "game/core/util/util.h"
#include "game/tables/static_res_manager.h"
#include "game/ui/framework/popup_panel.h"
#include "game/ui/framework/row_list.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/scroll_rect_extensions.h"
#include "texts/PopupText.h"
#include "texts/UIText.h"

DESCRIBE(ChatPage)
{
    FIELDS(m_InputField, m_ChatSlotGrid, m_ChatList, m_ChannelName, m_NewLines, m_NoChat);
    OPTIONAL_FIELDS(m_GoBtnEvent);
    OPERATIONS(OnSendChatBtnPress, ScrollToNewest);
}
DESCRIBE(PublicChatPage) {}

void ChatPage::created()
{
    m_ChannelName->setText(channelTag(Channel()));
    m_InputField->setPlaceholder(say(UIText::SAY_SOMETHING));
    m_InputField->onSubmit->add(this, &ChatPage::OnSendChatBtnPress);
    m_ChatSlotGrid->onChange->add(this, [this](const Vector2&) { RefreshNewest(); });
}

void ChatPage::enabled()
{
    // OnSendChatBtnPress refuses while m_Unsent is filled, so a leftover from the last showing
    // would block the field.
    m_Unsent.clear();
    Redraw(true);
}

// ---- what was said

static bool isSame(const ChatLine& one, const ChatLine& other)
{
    // Lines have no number of their own, so time, words and sender together tell them apart.
    return one.Time == other.Time && one.Msg == other.Msg && one.Sender->FriendCode == other.Sender->FriendCode;
}

void ChatPage::SetLines(std::vector<ChatLine> lines, bool jumps)
{
    // Measured before the lines change, because Redraw alters the length of the list.
    const bool stays = !jumps && !IsAtNewest();
    // Keeps the scroll position on the same words when the oldest lines have been dropped.
    float read = HiddenLength() * (1 - m_ChatSlotGrid->position().y);
    // Heights come from the rows still on screen, so this must run before Redraw. With 1000 hidden
    // and position 0.4, 600 lie above the view; one dropped row of 50 leaves 550. If the new
    // hidden length is 1100, the position becomes 1 - 550 / 1100 = 0.5. When no old line matches,
    // all heights are taken off and the clamp below keeps the result within the list.
    for (size_t gone = 0; stays && gone < m_Lines.size() && !lines.empty() && !isSame(m_Lines[gone], lines[0]); ++gone)
        read -= UIRect::of(*m_ChatList->object().child(gone))->height();
    m_Lines = std::move(lines);
    Redraw(jumps);
    // The lower bound of 1 avoids a division by zero when everything fits into the view.
    if (stays) m_ChatSlotGrid->setPosition({0, 1 - std::clamp(read / std::max(HiddenLength(), 1.0f), 0.0f, 1.0f)});
}

void ChatPage::AddLine(ChatLine line)
{
    m_Lines.push_back(std::move(line));
    Redraw(true);
}

// Further messages of the same player within a few minutes have no face and title.
static bool continues(const ChatLine* before, const ChatLine& line)
{
    if (!before || before->Sender->FriendCode != line.Sender->FriendCode) return false;
    const Span between = Date::parse(line.Time, Date()) - Date::parse(before->Time, Date());
    // Measured from the line just before, not from the first of the run: messages at 10:00, 10:04
    // and 10:08 share one face, while 10:00 and 10:05 do not.
    return between < Span::ofMinutes(5) && line.GuildRank == before->GuildRank;
}

// Made from the player's own data and the server's clock, so that the message can be drawn before
// any answer.
static ChatLine ownLine(const std::string& words)
{
    ChatLine line{std::make_shared<NetFriendInfo>(), state().ServerDateTime.text(), words};
    line.Sender->FriendCode = player().FriendCode;
    line.Sender->Nickname = player().Nickname;
    line.Sender->VipLevel = player().VipLevel;
    line.Sender->FaceIconId = player().FaceIconId;
    return line;
}

void ChatPage::Redraw(bool jumps)
{
    const bool stays = !jumps && !IsAtNewest();
    std::vector<ChatLine> lines = m_Lines;
    // The unsent line joins only this copy, so SetLines can replace m_Lines while it stays at the
    // end.
    if (!m_Unsent.empty()) lines.push_back(ownLine(m_Unsent));
    const bool isGuild = Channel() == ChatRoomChannelType::Guild; // others show no ranks and no way into rooms
    const ChatLine* before = nullptr;
    m_ChatList->Fill<UIPlayerChatSlot>(lines, [&](UIPlayerChatSlot& slot, const ChatLine& line) {
        slot.m_GoBtnEvent = m_GoBtnEvent;
        slot.SetupSlot(Channel(), line.Sender, line.Time, line.Msg, isGuild ? line.GuildRank : 0,
                       isGuild ? line.CoopRoomId : 0);
        slot.SetContinued(continues(before, line));
        // Recognised by its address, since an earlier line may have the same words. This and
        // `before` need Fill to pass the elements of `lines` themselves, in order.
        slot.SetUnsent(!m_Unsent.empty() && &line == &lines.back());
        before = &line;
    });
    m_NoChat->setOn(lines.empty());
    m_NewLines->setOn(stays);
    if (!stays) ScrollToNewest();
}

void ChatPage::ScrollToNewest()
{
    m_NewLines->setOn(false);
    ScrollRectExtensions::ScrollToBottom(*m_ChatSlotGrid);
}

bool ChatPage::IsAtNewest() const
{
    constexpr float NEARLY = 24;
    // Position 0 is the bottom and 1 the top: with 1000 hidden, 0.02 leaves 20 below the view and
    // still counts as newest. A list shorter than the view has a negative hidden length and
    // counts, too.
    return HiddenLength() * m_ChatSlotGrid->position().y <= NEARLY;
}

float ChatPage::HiddenLength() const
{
    return m_ChatSlotGrid->content()->height() - UIRect::of(m_ChatSlotGrid->object())->height();
}

void ChatPage::RefreshNewest()
{
    if (IsAtNewest()) m_NewLines->setOn(false);
}

// ---- what the player says

void ChatPage::OnSendChatBtnPress()
{
    // One message at a time: until Told has cleared m_Unsent, further presses do nothing.
    if (!MaySpeak() || !GameConfig::EnableOnlineMode || !m_Unsent.empty()) return;
    const std::string words = TakeWords();
    if (words.empty() || !IsHeard()) return;
    // Kept as typed, before the field is emptied, so that Told can put back exactly this text.
    m_Typed = m_InputField->value();
    m_Unsent = words;
    m_InputField->setValue("");
    Redraw(true);
    Tell(words);
}

std::string ChatPage::TakeWords()
{
    constexpr int LONGEST = GameConfig::MESSAGE_MAX_LENGTH;
    std::string words;
    const int weight = Util::GetValidMessageStr(Util::TypedWords(m_InputField->value()), LONGEST, words);
    // Blank input is dropped without a notice; words that are too long or banned get one below.
    // The field keeps its text in each case.
    if (Util::ReplaceWhitespace(words).empty()) return {}; // also rejects the wide blanks of Chinese keyboards
    if (weight <= LONGEST && !StaticResManager::IsBanWord(words)) return words;
    popups().Confirm(weight > LONGEST ? say(PopupText::MESSAGE_TOO_LONG, LONGEST / 2) : say(PopupText::BANNED_WORDS));
    return {};
}

// With no channel to send to, the words go straight back into the field.
void ChatPage::Tell(const std::string&) { Told(false); }

void ChatPage::Told(bool isTaken)
{
    m_Unsent.clear();
    // Words typed since then are not overwritten.
    if (!isTaken && m_InputField->value().empty()) m_InputField->setValue(m_Typed);
    Redraw(true);
}

// ---- channels with many readers

void PublicChatPage::enabled()
{
    ChatPage::enabled();
    start(Follow());
}

static ChatLine lineOf(const WorldMsgRawData& message)
{
    return {std::make_shared<NetFriendInfo>(message), message.Time, message.Msg, message.GuildRank, message.CoopRoomId};
}

void PublicChatPage::Take(std::vector<WorldMsgRawData> messages)
{
    if (messages.empty()) return;
    // Stable, so messages with the same time keep the order in which they arrived.
    std::ranges::stable_sort(messages, {}, [](const auto& message) { return Date::parse(message.Time, Date()); });
    // The same count and the same last line mean no news, which spares a redraw. Equal sizes also
    // ensure that Lines() has a last element here.
    if (messages.size() == Lines().size() && isSame(lineOf(messages.back()), Lines().back())) return;
    std::vector<ChatLine> lines;
    for (const WorldMsgRawData& message : messages) lines.push_back(lineOf(message));
    SetLines(std::move(lines));
}

void PublicChatPage::TakeOwn(const std::vector<WorldMsgRawData>& messages)
{
    // Runs after Told, so the faint line is already gone when the server's version is added.
    if (!messages.empty()) AddLine(lineOf(messages.front()));
}
