/*
 * Fills one row of the chat and places its parts on the left, or on the right when the sender is
 * the player. SetupSlot stores the sender, the channel and the room, writes the texts and ends in
 * Arrange, which measures those texts to size the bubble and the row. SetContinued only changes a
 * flag and arranges again. The two button handlers work from what SetupSlot stored last.
 */
#include "game/people/ui_player_chat_slot.h"

#include "engine/render/text.h"
#include "engine/ui/button.h"
#include "engine/ui/group.h"
#include "engine/ui/image.h"
#include "engine/ui/rect.h"
#include "game/account/inventory_net.h"
#include "game/core/config/game_config.h"
#include "game/core/util/util.h"
#include "game/people/open_player.h"
#include "game/tables/static_res_manager.h"
#include "game/ui/framework/popup_panel.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/ui_player_face_icon.h"
#include "texts/UIText.h"

DESCRIBE(UIPlayerChatSlot)
{
    FIELDS(m_PlayerIcon, m_ChatTitle, m_ChatText, m_Bubble);
    OPTIONAL_FIELDS(m_BtnLayout, m_GuildRankIcons, m_GoBtnEvent);
    OPERATIONS(OnGoBtnPress);
    NEEDS(UIGroup);
}

// Gives an empty string for Max and for values outside the enum; a negative one becomes a huge
// size_t and fails the same test.
std::string channelTag(ChatRoomChannelType channel)
{
    // Indexed by the enum's value, so the order must be that of ChatRoomChannelType.
    constexpr TextName<> NAMES[] = {UIText::CHANNEL_SYSTEM, UIText::CHANNEL_WORLD, UIText::CHANNEL_GUILD,
                                    UIText::CHANNEL_PRIVATE};
    return size_t(channel) < std::size(NAMES) ? format("[{0}]", say(NAMES[size_t(channel)])) : "";
}

void UIPlayerChatSlot::SetupSlot(ChatRoomChannelType type, const std::shared_ptr<NetFriendInfo>& friendInfo,
                                 const std::string& date, const std::string& chat, int guildRank, int CoopRoomId)
{
    // Without a sender the row keeps whatever it showed before.
    if (!friendInfo) return;
    m_Sender = friendInfo;
    m_SlotType = type;
    m_CoopRoomId = CoopRoomId;
    m_PlayerIcon->SetupBtn(friendInfo->FaceIconId, false, friendInfo->VipLevel);
    // SetupSlot can run again on the same row. Without this, handlers would pile up and one press
    // would call OnFaceBtnPress several times.
    m_PlayerIcon->m_IconBtn->onClick->removeAll();
    m_PlayerIcon->m_IconBtn->onClick->add(this, &UIPlayerChatSlot::OnFaceBtnPress);

    const bool isPrivate = type == ChatRoomChannelType::PrivateChat;
    // The first argument opens the colour of the channel tag, and the first </color> in the
    // pattern closes it.
    m_ChatTitle->setText(format("{0}{1}</color> <color=cyan>{2}</color> <color=silver>{3}</color>",
                                isPrivate ? "<color=orange>" : "<color=yellow>", channelTag(type),
                                literalText(friendInfo->Nickname), literalText(date)));
    std::string words;
    // The ban check sees the words as this call leaves them, not the raw chat. One hit replaces
    // the whole message.
    Util::GetValidMessageStr(chat, GameConfig::MESSAGE_MAX_LENGTH, words);
    m_ChatText->setText(StaticResManager::IsBanWord(words) ? "****" : literalText(words));
    // The index is the rank, so a guildRank outside the list, such as -1, hides every icon.
    for (size_t rank = 0; rank < m_GuildRankIcons.size(); ++rank) show(m_GuildRankIcons[rank], int(rank) == guildRank);
    show(m_BtnLayout, CoopRoomId >= 1);
    Arrange();
}

void UIPlayerChatSlot::SetContinued(bool isContinued)
{
    m_IsContinued = isContinued;
    Arrange();
}

void UIPlayerChatSlot::SetUnsent(bool isUnsent) { object().get<UIGroup>()->setAlpha(isUnsent ? 0.5f : 1); }

// ---- the place of everything. The bubble is as large as its words.

static void moveToSide(SceneObject& part, bool isRight)
{
    // The old position is read before anchors and pivot change, and only the sign of x depends on
    // the side: 70 from the left becomes -70 from the right. Because of std::abs, repeated calls
    // give the same result.
    UIRect& rect = *UIRect::of(part);
    const float side = isRight ? 1 : 0;
    const Vector2 at = rect.anchoredPosition();
    rect.setAnchors({side, rect.anchorMin().y}, {side, rect.anchorMax().y});
    rect.setPivot({side, rect.pivot().y});
    rect.setAnchoredPosition({isRight ? -std::abs(at.x) : std::abs(at.x), at.y});
}

void UIPlayerChatSlot::Arrange()
{
    constexpr float WIDEST = 640, PADDING = 16, HEAD = 28, LEAST = 62, GAP = 6;
    // Before SetupSlot has stored a sender, the row counts as somebody else's.
    const bool isOwn = m_Sender && m_Sender->FriendCode == player().FriendCode;
    m_PlayerIcon->object().setOn(!m_IsContinued);
    m_ChatTitle->object().setOn(!m_IsContinued);
    m_ChatTitle->setAlignment(isOwn ? TextAlignment::Right : TextAlignment::Left);
    for (SceneObject* part : {&m_PlayerIcon->object(), &m_ChatTitle->object(), m_Bubble.get()})
        moveToSide(*part, isOwn);
    m_Bubble->get<UIImage>()->setStyle(isOwn ? "raised" : "row");

    UIRect& bubble = *UIRect::of(*m_Bubble);
    // The width is set before the height is asked for, since wrapped text grows taller as it gets
    // narrower. Words 300 wide give 301 + 32 = 333; words 900 wide stop at 640 + 32 = 672.
    bubble.setSize({std::min(m_ChatText->preferredWidth() + 1, WIDEST) + 2 * PADDING, bubble.height()});
    bubble.setSize({bubble.width(), m_ChatText->preferredHeight() + PADDING});
    const float head = m_IsContinued ? 0 : HEAD;
    bubble.setAnchoredPosition({bubble.anchoredPosition().x, -head});
    UIRect& own = *UIRect::of(object());
    // A bubble 30 high under a title gives max(28 + 30, 62) + 6 = 68, so the face has room. A
    // continued row needs no such minimum and gets 30 + 6 = 36.
    own.setSize({own.width(), std::max(head + bubble.height(), m_IsContinued ? 0 : LEAST) + GAP});

    if (!m_BtnLayout) return;
    UIRect& go = *UIRect::of(*m_BtnLayout);
    moveToSide(*m_BtnLayout, isOwn);
    // The button stands past the bubble's inner edge, so this must follow the sizing. With an
    // offset of 70 and a width of 333 it is 70 + 333 + 16 = 419, negated on the player's own side.
    const float beside = std::abs(bubble.anchoredPosition().x) + bubble.width() + PADDING;
    go.setAnchoredPosition({isOwn ? -beside : beside, -head});
}

// ---- buttons

void UIPlayerChatSlot::OnFaceBtnPress()
{
    // m_Sender is set here, because SetupSlot adds this handler only after storing a sender.
    if (m_Sender->FriendCode == player().FriendCode) return;
    if (m_SlotType == ChatRoomChannelType::PrivateChat)
        popups().PopupFriendInfo(m_Sender);
    else
        openPlayer(m_Sender->FriendCode);
}

void UIPlayerChatSlot::OnGoBtnPress()
{
    if (m_CoopRoomId >= 1 && m_GoBtnEvent) (*m_GoBtnEvent)(m_CoopRoomId);
}
