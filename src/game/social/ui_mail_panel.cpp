/*
 * Shows the player's letters by page and takes their gifts. FadeInFinish asks the server for its
 * newest letter and its count, loads what is new and opens the first page; from then on SetupPanel
 * is the way to any page, and UpdateMailData loads what that page still lacks. Taken letters go
 * into m_Taken, which Held leaves out, so they do not return while the account still lists them.
 * After a claim the rows are folded away and the first page is opened again.
 */
#include "engine/render/text.h"
#include "engine/text/format.h"
#include "engine/text/unicode.h"
#include "engine/ui/rect.h"
#include "game/account/inventory_net.h"
#include "game/account/resource_data.h"
#include "game/account/social/social_records.h"
#include "game/core/text/text_res_lang.h"
#include "game/net/commands/background_commands.h"
#include "game/net/commands/social_commands.h"
#include "game/net/sending.h"
#include "game/ui/framework/popup_panel.h"
#include "game/ui/framework/row_list.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/ui_inv_item_slot.h"

using Mail = std::shared_ptr<NetMailInfo>;

// A letter with its gift.
class UIMailSlot : public Component {
public:
    void SetupSlot(const Mail& mail)
    {
        m_MailId = mail->Id;
        const ResourceData gift{mail->ResourceType, mail->ResourceId, mail->Qty,
                                mail->Level,        mail->Star,       mail->Quality};
        m_ItemIcon->SetItemInfo(&gift, true);
        m_MailTitle->setText(::format("{0} x{1}", gift.GetDisplayName(), gift.Qty));
        m_MailDesc->setText(WordsOf(*mail));
        object().setOn(true); // a hidden row has no width, and the words would wrap after each letter
        constexpr float LEAST = 96, AROUND = 50; // the least height, and the room around the text
        UIRect& row = *UIRect::of(object());
        // A text 80 high makes a row of 130; one of 30 would make 80, so the row gets the least
        // height of 96.
        row.setSize({row.width(), std::max(m_MailDesc->preferredHeight() + AROUND, LEAST)});
    }
    int MailId() const { return m_MailId; }
    void OnGetBtnPress();

private:
    // Without a DescNameId the letter carries its own words. Otherwise these are the fillings for
    // a text from the tables, parted by semicolons: the pattern {0} sent {1} with Ann;5 gives Ann
    // sent 5.
    static std::string WordsOf(const NetMailInfo& mail)
    {
        if (mail.DescNameId == 0) return literalText(mail.DescContent);
        const std::string& pattern = TextResLang::get(TextResGroupEnum::MailDesc, mail.DescNameId);
        if (mail.DescContent.empty()) return pattern;
        std::vector<std::string> fillings = split(mail.DescContent, ";");
        for (std::string& filling : fillings) filling = literalText(filling); // some are names that players have chosen
        const std::vector<FormatArgument> arguments(fillings.begin(), fillings.end());
        return formatAll(pattern, arguments.data(), arguments.size());
    }

    int m_MailId = 0;
    Ref<UIInvItemSlot> m_ItemIcon;
    Ref<UILabel> m_MailTitle, m_MailDesc;

    DESCRIBED(UIMailSlot, Component)
};
DESCRIBE(UIMailSlot)
{
    FIELDS(m_ItemIcon, m_MailTitle, m_MailDesc);
    OPERATIONS(OnGetBtnPress);
}

// Ten letters to a page, the newest first. The account keeps the letters that have been loaded; older ones are loaded
// when the player turns the page.
class UIMailPanel : public Component {
public:
    void FadeInFinish() { start(GetMailOverview()); }
    void SetupPanel(int page)
    {
        // Clamping lets the arrow buttons ask for a page outside the range: -1 from the first page
        // becomes 0.
        m_PageIndex = std::clamp(page, 0, PageCount() - 1);
        // An earlier page that is still loading must not appear over the one chosen now.
        stop(m_Turning);
        m_Turning = start(UpdateMailData());
    }
    void OnLeftBtnPress() { SetupPanel(m_PageIndex - 1); }
    void OnRightBtnPress() { SetupPanel(m_PageIndex + 1); }
    void GetWholePageMailItem() { Take(m_Shown); }
    void OnGetSingleMailItem(int mailId) { Take({mailId}); }

protected:
    // Shows the letters of the last time until the server has answered.
    void enabled() override
    {
        // Held leaves out the letters in m_Taken, so it has to run before they are cleared.
        std::vector<Mail> mails = Held();
        std::erase_if(mails, [this](const Mail& mail) { return !std::ranges::count(m_Shown, mail->Id); });
        m_Taken.clear();
        Show(mails);
        // Show turns this text on for an empty list, but the server has not answered yet.
        m_NoMail->setOn(false);
    }

private:
    static constexpr int ON_A_PAGE = GameConfig::MAIL_PER_REQUEST;
    // Rounds up, and an empty mailbox still has one page. With 10 to a page, 10 letters make 1
    // page and 11 make 2.
    int PageCount() const { return std::max((m_TotalMailCount + ON_A_PAGE - 1) / ON_A_PAGE, 1); }
    std::vector<Mail> Held() const;
    void Show(const std::vector<Mail>& mails);
    void ShowPageNumber(int page)
    {
        m_PageIndex = page;
        m_PageText->setText(::format("{0}/{1}", page + 1, PageCount()));
    }
    Task GetMailOverview();
    Task UpdateMailData();
    void Take(const std::vector<int>& ids)
    {
        if (!ids.empty()) start(SendGetMailItemRequest(ids));
    }
    // The ids come by value, since m_Shown may be filled anew while the request is waiting.
    Task SendGetMailItemRequest(std::vector<int> ids);
    Task CloseRanks();

    int m_PageIndex = 0, m_ShownPage = 0;       // the next page may still be loading
    int m_TotalMailCount = 0, m_LastMailId = 0; // by the server's last answer
    std::vector<int> m_Shown;
    std::set<int> m_Taken; // a page that was loading meanwhile may contain them
    TaskHandle m_Turning;

    // ---- authored
    Ref<RowList> m_ScrollGrid;
    Ref<SceneObject> m_LeftBtn, m_RightBtn, m_TakeAllBtn, m_NoMail;
    Ref<UILabel> m_PageText;

    DESCRIBED(UIMailPanel, Component)
};
DESCRIBE(UIMailPanel)
{
    FIELDS(m_ScrollGrid, m_LeftBtn, m_RightBtn, m_TakeAllBtn, m_NoMail, m_PageText);
    OPERATIONS(FadeInFinish, OnLeftBtnPress, OnRightBtnPress, GetWholePageMailItem);
}

// Stands below UIMailPanel because the call needs the whole class.
void UIMailSlot::OnGetBtnPress() { object().getAbove<UIMailPanel>()->OnGetSingleMailItem(m_MailId); }

// ---- what there is

Task UIMailPanel::GetMailOverview()
{
    if (!GameConfig::EnableOnlineMode) co_return SetupPanel(0);
    Sending<CmdGetMailOverview> ask;
    co_await ask.send();
    if (ask.failed()) co_return;
    const auto [last, count] = ask.result();
    if (last != m_LastMailId) {
        // With so many new letters one request could leave a hole between the newest and those
        // held, and UpdateMailData would not fill it, as it goes on from the oldest. With 10 to a
        // page, 20 known and 35 counted, the list starts afresh.
        if (count > m_TotalMailCount + ON_A_PAGE) account().mailGroup.InitList();
        Sending<CmdGetMailDetail> newest{{.LastMailId = last + 1}};
        co_await newest.send();
        if (newest.refused()) co_return; // the next time they count as new again
        m_LastMailId = last;
        m_TotalMailCount = count;
    }
    SetupPanel(0);
}

std::vector<Mail> UIMailPanel::Held() const
{
    std::vector<Mail> mails;
    for (const Mail& mail : account().mailGroup.GetNetObjectList())
        if (!m_Taken.contains(mail->Id)) mails.push_back(mail);
    // UpdateMailData cuts its pages from this order and takes the last letter as the oldest one.
    std::ranges::sort(mails, std::greater(), [](const Mail& mail) { return mail->Id; });
    return mails;
}

Task UIMailPanel::UpdateMailData()
{
    ShowPageNumber(m_PageIndex);
    std::vector<Mail> mails = Held();
    // Letters are held from the newest on, so a page needs all those before it too. With 23
    // letters and 10 to a page, the second page needs 20 and the third 23.
    const auto lacksSome = [&] {
        return int(mails.size()) < std::min(m_TotalMailCount, (m_PageIndex + 1) * ON_A_PAGE);
    };
    while (GameConfig::EnableOnlineMode && lacksSome()) {
        Sending<CmdGetMailDetail> more{{.LastMailId = (mails.empty() ? m_LastMailId : mails.back()->Id) + 1}};
        co_await more.send();
        if (more.refused()) co_return ShowPageNumber(m_ShownPage); // the old letters are still shown
        const size_t before = mails.size();
        mails = Held();
        if (mails.size() <= before) break; // there are fewer than the server has said
    }
    // With 23 letters held the third page runs from 20 to 23; with 20 or fewer it is empty.
    const size_t first = std::min(mails.size(), size_t(m_PageIndex * ON_A_PAGE));
    const size_t end = std::min(mails.size(), first + ON_A_PAGE);
    Show({mails.begin() + ptrdiff_t(first), mails.begin() + ptrdiff_t(end)});
}

void UIMailPanel::Show(const std::vector<Mail>& mails)
{
    m_ShownPage = m_PageIndex;
    m_ScrollGrid->Fill(mails, &UIMailSlot::SetupSlot);
    // These ids are what GetWholePageMailItem takes and what enabled() shows again.
    m_Shown.clear();
    for (const Mail& mail : mails) m_Shown.push_back(mail->Id);
    m_NoMail->setOn(mails.empty());
    m_TakeAllBtn->setOn(!mails.empty());
    m_LeftBtn->setOn(m_PageIndex > 0);
    m_RightBtn->setOn(m_PageIndex < PageCount() - 1);
}

// ---- taking it

Task UIMailPanel::SendGetMailItemRequest(std::vector<int> ids)
{
    Sending<CmdGetMailItem> take{{.MailIdList = ids}};
    co_await take.send();
    if (take.refused()) co_return;
    // The server's answer decides which letters are gone, not the ids that were asked for.
    for (const MailIdHelper& mail : take.result().ConsumeMail) m_Taken.insert(mail.MailId);
    m_TotalMailCount = std::max(m_TotalMailCount - int(take.result().ConsumeMail.size()), 0);
    const auto closeRanks = [this] { start(CloseRanks()); };
    if (take.result().ConsumeItem.empty()) co_return closeRanks(); // they have been taken on another device
    // The folding is handed to the popup as its callback, so the rows stay until then.
    popups().ConfirmBuyResources(take.result().ConsumeItem, {this, closeRanks});
}

// Folds away the letters that were taken.
Task UIMailPanel::CloseRanks()
{
    co_await m_ScrollGrid->Fold<UIMailSlot>([this](const UIMailSlot& row) { return m_Taken.contains(row.MailId()); });
    SetupPanel(0);
}
