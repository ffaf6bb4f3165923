/*
 * Fills and reads one form that serves both for founding a guild and for changing the settings of
 * the player's own. SetupPanel picks the mode and loads the values, and UpdatePanel draws the page
 * from the members. The two sending buttons collect the form through Typed, which cleans and
 * checks it, and hand the profile to GuildManager. The emblem, the way of joining and the limit
 * switch are kept in members, while the texts and the level stay in their input fields until they
 * are read.
 */
#include "game/guild/ui_create_guild_panel.h"

#include "engine/text/number.h"
#include "engine/ui/input_field.h"
#include "engine/ui/toggle.h"
#include "game/account/guild/guild_records.h"
#include "game/account/inventory_net.h"
#include "game/core/config/game_config.h"
#include "game/core/util/util.h"
#include "game/guild/own_guild.h"
#include "game/guild/ui_guild_icon_list_panel.h"
#include "game/net/refusal_code.h"
#include "game/people/ui_guild_icon.h"
#include "game/tables/static_res_manager.h"
#include "game/ui/framework/popup_panel.h"
#include "game/ui/framework/ui_fade_panel.h"
#include "game/ui/framework/ui_middle_panel.h"
#include "game/ui/widgets/parts.h"
#include "texts/PanelTitleText.h"
#include "texts/PopupText.h"

DESCRIBE(UICreateGuildPanel)
{
    FIELDS(m_NameInputField, m_DescInputField, m_LvLimitInputField, m_JoinLimitBtn, m_levelLimitObj, m_AcceptTypeObj,
           m_Icon, m_IconListPanel, m_CreateCostText, m_CreateGuildBtn, m_SettingBtn, m_CantChangeNameObj);
    OPERATIONS(OnAcceptTypeLeftBtnPress, OnAcceptTypeRightBtnPress, SwitchLimitBtn, OnResetLevelLimitBtnPress,
               OnSelectGuildIconBtnPress, OnCreateGuildBtnPress, OnChangeSettingBtnPress);
}

// Longest texts; a Chinese character counts as two letters. Guilds can't be renamed, so the settings accept names from
// before the limit for new ones.
static constexpr int LONGEST_NEW_NAME = GameConfig::GUILD_MAX_LENGTH, LONGEST_NAME = GameConfig::NICKNAME_MAX_LENGTH;
// A weight in letters like the two above, so Typed halves it when it tells the player the limit in
// Chinese characters.
static constexpr int LONGEST_DESC = GameConfig::GUILD_MESSAGE_MAX_LENGTH;

// ---- what is shown

void UICreateGuildPanel::SetupPanel(bool isChangeSetting)
{
    const auto guild = GuildManager::I()->MyGuild();
    // Compares the new mode with the previous one, so it must be read before the next line
    // overwrites m_IsChangeSetting.
    const bool hasTyped = !isChangeSetting && !m_IsChangeSetting; // keeps the text when the player returns to this page
    m_IsChangeSetting = isChangeSetting;
    // For founding it stays 0, so each setup turns the limit off and puts 0 in the level field,
    // even when the texts are kept.
    int level = 0;
    if (isChangeSetting && guild && guild->m_GuildOverview) {
        const GuildOverview& now = *guild->m_GuildOverview;
        m_NameInputField->setValue(now.Name);
        m_DescInputField->setValue(now.Desc);
        m_iconId = now.IconId;
        // The cast turns a negative setting into a huge number, so one comparison catches both
        // ends: with three choices, -1 and 3 both become 0.
        m_AcceptTypeIndex = size_t(now.RecruitSetting) < m_AcceptTypeObj.size() ? now.RecruitSetting : 0;
        level = now.RecruitLimitLevel;
    } else if (!hasTyped) {
        // Reached when the page last showed the settings, or when the settings are wanted but no
        // overview of the guild is at hand.
        m_NameInputField->setValue("");
        m_DescInputField->setValue("");
    }
    m_LvLimitInputField->setValue(std::to_string(level));
    m_IsLimited = level > 0;
    UpdatePanel();
}

// Leaves the contents of the input fields alone, so enabled can call it whenever the page comes
// back without losing what was typed.
void UICreateGuildPanel::UpdatePanel()
{
    UIMiddlePanel::ShowPanelTitle(
        true, say(m_IsChangeSetting ? PanelTitleText::GUILD_SETTINGS : PanelTitleText::FOUND_GUILD));
    SetupIcon(m_iconId);
    // A step of 0 keeps the choice and only shows the object that belongs to it.
    StepAcceptType(0);
    m_JoinLimitBtn[m_IsLimited]->setOn(true);
    show(m_levelLimitObj, m_IsLimited);
    write(m_CreateCostText, GUILD_PRICE);
    show(m_CreateGuildBtn, !m_IsChangeSetting);
    show(m_SettingBtn, m_IsChangeSetting);
    show(m_CantChangeNameObj, m_IsChangeSetting);
    m_NameInputField->setInteractable(!m_IsChangeSetting);
}

// Serves UpdatePanel and also takes the choice made in the emblem list. An id below 1 is replaced
// by the CharInfoId of the first unlocked unit; with no such unit it stays as it is.
void UICreateGuildPanel::SetupIcon(int iconId)
{
    m_iconId = iconId;
    if (m_iconId < 1)
        for (const auto& unit : account().unitGroup.GetNetObjectList())
            if (unit->isUnlocked()) {
                m_iconId = unit->CharInfoId;
                break;
            }
    m_Icon->SetupBtn(m_iconId, false);
}

// Adding count before the remainder keeps a step to the left from going negative: with three
// choices, 0 - 1 + 3 gives 2, and 2 + 1 + 3 gives 0. The list must not be empty, as count is the
// divisor.
void UICreateGuildPanel::StepAcceptType(int step)
{
    const int count = int(m_AcceptTypeObj.size());
    m_AcceptTypeIndex = (m_AcceptTypeIndex + step + count) % count;
    for (int type = 0; type < count; ++type) show(m_AcceptTypeObj[size_t(type)], type == m_AcceptTypeIndex);
}

// The number in the field stays while the limit is off. LevelLimit ignores it then, and it is
// there again when the limit is switched back on.
void UICreateGuildPanel::SwitchLimitBtn(bool isLimit)
{
    m_IsLimited = isLimit;
    show(m_levelLimitObj, isLimit);
}

void UICreateGuildPanel::OnResetLevelLimitBtnPress()
{
    m_JoinLimitBtn[true]->setOn(true);
    m_LvLimitInputField->setValue("0");
}

void UICreateGuildPanel::OnSelectGuildIconBtnPress()
{
    UIMiddlePanel::Instance()->ShowPanel(m_IconListPanel->object().getAbove<UIFadePanel>());
    // The list starts from the current emblem and answers through SetupIcon, which touches only
    // the id and the picture.
    m_IconListPanel->SetupPanel(m_iconId, {this, &UICreateGuildPanel::SetupIcon});
}

// ---- what is sent

int UICreateGuildPanel::LevelLimit()
{
    constexpr int HIGHEST = 200;
    if (!m_IsLimited) return 0;
    // Text that can't be read as a number counts as 0; otherwise -5 becomes 0 and 250 becomes 200.
    const int level = std::clamp(readNumber<int>(m_LvLimitInputField->value()).value_or(0), 0, HIGHEST);
    // Written back so that the player sees the level that is sent.
    m_LvLimitInputField->setValue(std::to_string(level));
    return level;
}

std::optional<GuildManager::Profile> UICreateGuildPanel::Typed(int longestName)
{
    // Puts away a confirm panel that may still be open before it shows the reason, and its result
    // lets each check below return in one line.
    const auto refuse = [](const std::string& text) {
        popups().GetConfirmPanel()->Hide();
        popups().Confirm(text);
        return std::nullopt;
    };
    GuildManager::Profile typed;
    const int nameWeight = Util::GetValidNameStr(m_NameInputField->value(), LONGEST_NAME, typed.GuildName);
    const int descWeight =
        Util::GetValidMessageStr(Util::TypedWords(m_DescInputField->value()), LONGEST_DESC, typed.GuildDesc);
    // Runs before the checks, so the level field is corrected even when the form is refused.
    typed.RecruitLimitLevel = LevelLimit();
    if (typed.GuildName.empty()) return {};
    if (descWeight > LONGEST_DESC) return refuse(say(PopupText::TEXT_TOO_LONG, LONGEST_DESC / 2));
    // The limit comes from the caller, while the cleaning above uses LONGEST_NAME for new and old
    // names alike.
    if (nameWeight > longestName) return refuse(say(PopupText::TEXT_TOO_LONG, longestName / 2));
    if (StaticResManager::IsBanWord(typed.GuildName)) return refuse(say(PopupText::BANNED_NAME));
    if (StaticResManager::IsBanWord(typed.GuildDesc)) return refuse(say(PopupText::BANNED_WORDS));
    typed.IconId = m_iconId;
    typed.RecruitSetting = m_AcceptTypeIndex;
    return typed;
}

static void tellFounded(int code)
{
    // Only success drops the invitations; a refused player keeps them.
    if (code == 0) dropInvitations();
    const std::string text = code == 0                        ? say(PopupText::GUILD_FOUNDED)
                             : code == RefusalCode::HAS_GUILD ? say(PopupText::GUILD_NAME_TAKEN)
                             : code == RefusalCode::LEVEL_TOO_LOW
                                 ? say(PopupText::GUILD_LEVEL, GameConfig::CREATE_GUILD_LEVEL_LIMIT)
                                 : say(PopupText::GUILD_NOT_FOUNDED);
    // Every answer leaves the page once the popup is closed. After a success the way leads on to
    // the hall, where 0 is GuildDetail.
    popups().Confirm(text, {UIMiddlePanel::Instance(), [isFounded = code == 0] {
                                UIMiddlePanel::Instance()->BackToLastPanel();
                                if (isFounded) UIMiddlePanel::Instance()->GoTo("GuildPanel.OpenPanelStatus 0");
                            }});
}

void UICreateGuildPanel::OnCreateGuildBtnPress()
{
    std::string name;
    if (!GameConfig::EnableOnlineMode || !Util::GetValidNameStr(m_NameInputField->value(), LONGEST_NAME, name)) return;
    // Comes before Typed, so a player who is short of money hears that first and not a complaint
    // about the texts.
    if (player().Pibocoin < GUILD_PRICE) {
        popups().ConfirmNotEnoughPibo(say(PopupText::PIBO_SHORT));
        return;
    }
    if (const auto profile = Typed(LONGEST_NEW_NAME)) GuildManager::I()->CreateGuild(*profile, {this, tellFounded});
}

void UICreateGuildPanel::OnChangeSettingBtnPress()
{
    if (!GameConfig::EnableOnlineMode) return;
    auto profile = Typed(LONGEST_NAME);
    if (!profile) return;
    // The form has no field for the battle points, so the guild's present limit is copied;
    // otherwise the edit would send the default of a fresh Profile.
    if (const auto guild = GuildManager::I()->MyGuild(); guild && guild->m_GuildOverview)
        profile->RecruitLimitBattlePoint = guild->m_GuildOverview->RecruitLimitBattlePoint;
    // A failed edit stays on the page with the texts in place, ready for another try.
    GuildManager::I()->EditDetail(*profile, {this, [](bool isDone) {
                                                 if (isDone)
                                                     UIMiddlePanel::Instance()->BackToLastPanel();
                                                 else
                                                     popups().Confirm(say(PopupText::GUILD_FAILED));
                                             }});
}
