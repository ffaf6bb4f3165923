/*
 * Two channels built on PublicChatPage, which does the polling, sending and drawing; each class
 * picks its channel and the commands for both directions. The world channel also checks and shows
 * the number of speaker items, and the guild channel polls only for a player who is in a guild.
 */
#include "engine/text/format.h"
#include "game/account/follow.h"
#include "game/account/inventory_net.h"
#include "game/net/commands/background_commands.h"
#include "game/net/commands/social_commands.h"
#include "game/net/guild_manager.h"
#include "game/people/chat_page.h"
#include "game/ui/framework/popup_panel.h"
#include "game/ui/widgets/parts.h"

// The channel of all players. Each message costs a loudhailer.
class UIWorldChatChannelPage : public PublicChatPage {
public:
    void OnAddSpeakerItemBtnPress() { popups().PopupPiboBuySpeaker(); }

protected:
    void created() override
    {
        PublicChatPage::created();
        // Keeps the shown count in step with the inventory, which can change while the page is
        // open.
        follow(this, &UIWorldChatChannelPage::ShowSpeakers, account().itemGroup);
    }
    void enabled() override
    {
        PublicChatPage::enabled();
        ShowSpeakers();
    }
    ChatRoomChannelType Channel() const override { return ChatRoomChannelType::World; }
    Task Follow() override { return Poll<CmdGetWorldMessage>(); }
    void Tell(const std::string& words) override { start(TellAll<CmdSendWorldMessage>(words)); }
    bool MaySpeak() override
    {
        // With none left the popup to buy speakers opens, and the words stay in the field because
        // sending stops before it is cleared.
        if (Speakers() > 0) return true;
        popups().PopupPiboBuySpeaker();
        return false;
    }

private:
    static int Speakers() { return account().GetItemQty(GameConfig::WORLD_SPEAKER_ITEMID); }
    void ShowSpeakers() { write(m_SpeakerCount, format("x{0}", Speakers())); }
    Ref<UILabel> m_SpeakerCount;

    DESCRIBED(UIWorldChatChannelPage, PublicChatPage)
};
DESCRIBE(UIWorldChatChannelPage)
{
    FIELDS(m_SpeakerCount);
    OPERATIONS(OnAddSpeakerItemBtnPress);
}

class UIGuildChatChannelPage : public PublicChatPage {
protected:
    ChatRoomChannelType Channel() const override { return ChatRoomChannelType::Guild; }
    Task Follow() override
    {
        // Without a guild the inherited task ends at once and nothing is polled. The choice is
        // made when the page is enabled, so a guild joined later counts from the next time.
        return GuildManager::I()->MyGuild() ? Poll<CmdGuildGetMessage>() : PublicChatPage::Follow();
    }
    void Tell(const std::string& words) override { start(TellAll<CmdGuildSendMessage>(words)); }

    DESCRIBED(UIGuildChatChannelPage, PublicChatPage)
};
DESCRIBE(UIGuildChatChannelPage) {}
