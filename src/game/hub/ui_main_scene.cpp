/*
 * Starts the hub and decides when the player is interrupted: by news, a new level, a new title, a
 * new day or the question whether to leave. started() runs the checks once the cover has faded, or
 * at once without one, and later changes of the account repeat those for level and title. These
 * two start tasks that wait for other popups and then compare what was last told with what holds
 * now. The told level is kept in state(), the told title in the saved options. FollowTheDay()
 * renews the day's goods beside all this, and frame() keeps the restart dialog up.
 */
#include "game/hub/ui_main_scene.h"

#include "engine/audio/sound_clip.h"
#include "engine/input/input.h"
#include "engine/time/clocks.h"
#include "engine/ui/image.h"
#include "game/account/inventory_net.h"
#include "game/account/runtime_data_manager.h"
#include "game/account/server_clock.h"
#include "game/account/tutor_flag.h"
#include "game/core/config/game_config.h"
#include "game/core/config/game_config_manager.h"
#include "game/core/util/audio_mixer_group_manager.h"
#include "game/net/commands/activity_shop_commands.h"
#include "game/net/http_command_executer.h"
#include "game/net/net_request_manager.h"
#include "game/net/payment/itemmall_pay_manager.h"
#include "game/net/sending.h"
#include "game/net/stores/role_reports.h"
#include "game/tables/gift_info.h"
#include "game/tables/static_res_manager.h"
#include "game/ui/framework/player_popups.h"
#include "game/ui/framework/popup_panel.h"
#include "game/ui/framework/tutor_mode.h"
#include "game/ui/social/news_panel.h"
#include "game/ui/widgets/cover_fade.h"
#include "game/ui/widgets/parts.h"
#include "texts/PopupText.h"

DESCRIBE(UIMainScene)
{
    FIELDS(m_ClickSound, m_CancelSound, m_SwitchSound, m_InitPanel, m_AudioMixerGroupManager, initColor);
    // Each of these can be missing, so every use tests it first.
    OPTIONAL_FIELDS(m_FadeOutImage, m_NewsPanel, m_PlayerLvUpPanel, m_PlayerRankUpPanel);
    OPERATIONS(PlayButtonPositiveSound, PlayButtonNegativeSound, PlaySwichSound);
}

void UIMainScene::created()
{
    clocks().setScale(1);
    for (const Ref<SceneObject>& panel : m_InitPanel) show(panel, true);
}

void UIMainScene::started()
{
    if (m_FadeOutImage)
        start(FadeOutLoadingProgress());
    else
        TriggerAll();
    GameConfigManager& options = *GameConfigManager::I();
    // The volumes are set before the music is started below.
    m_AudioMixerGroupManager->SetBGMVolume(options.EnableBGM);
    m_AudioMixerGroupManager->SetSFXVolume(options.EnableSFX);
    OnBGMSettingChanged();
    player().infoUpdated.add(this, &UIMainScene::TiggerPlayerLvUpPopup);
    player().infoUpdated.add(this, &UIMainScene::TiggerPlayerRankUpPopup);
    if (ItemmallPayManager* payments = ItemmallPayManager::Instance()) payments->ValidateOpenOrders();
    start(FollowTheDay());
}

void UIMainScene::OnBGMSettingChanged() { m_AudioMixerGroupManager->PlayBGM(); }
void UIMainScene::Play(const Ref<SoundClip>& sound) { m_AudioMixerGroupManager->PlaySFX(sound); }

void UIMainScene::TriggerAll()
{
    TiggerNewsPanelPopup();
    TiggerPlayerLvUpPopup();
    TiggerServerRefreshPopup();
    TiggerPlayerRankUpPopup();
}

Task UIMainScene::FadeOutLoadingProgress()
{
    co_await fadeCover(m_FadeOutImage, initColor);
    TriggerAll();
    if (m_FadeOutImage) m_FadeOutImage->object().destroy();
    // IsReady() takes a set image to mean that the hub is still covered, so the reference is
    // cleared as well.
    m_FadeOutImage = nullptr;
}

// Without a PopupPanel nothing counts as being up, and popups() is not called.
static bool isPopupUp() { return PopupPanel::Instance() && popups().IsAnyPopupDispay(); }

bool UIMainScene::IsReady() const
{
    // A task that is still waiting out its pause counts as not ready, too, so a panel that is
    // about to open is not overlooked.
    return !m_FadeOutImage && m_LvUpTask.done() && m_RankUpTask.done() && !isPopupUp() &&
           !(m_NewsPanel && m_NewsPanel->IsDisplay()) && !(m_PlayerLvUpPanel && m_PlayerLvUpPanel->IsDisplay()) &&
           !(m_PlayerRankUpPanel && m_PlayerRankUpPanel->IsDisplay());
}

// ---- news

void UIMainScene::TiggerNewsPanelPopup()
{
    if (!account().IsTutorialPassed(PARTY_TUTOR) || !state().NeedShowNewPopup || !m_NewsPanel ||
        !m_NewsPanel->CanDisplay())
        return;
    m_NewsPanel->Display();
    // Cleared only after the news were shown. While the tutorial is unfinished or the panel cannot
    // show, the wish stays for a later call.
    state().NeedShowNewPopup = false;
}

// ---- a new level, a new title. Changes come in groups, so that each is looked at again before it is told.

constexpr double BREATH = 0.5;

void UIMainScene::TiggerPlayerLvUpPopup()
{
    const int level = player().Level;
    if (state().lastPlayerLevel >= level) return;
    // The told level stays behind until the panel has opened, and the account can report several
    // changes before that. The exchange sends one report for each new level, and the test below
    // keeps a second task from starting.
    if (std::exchange(m_ReportedLevel, level) != level) RoleReports::LevelUp();
    if (m_LvUpTask.done()) m_LvUpTask = start(DelayPlayerLvUpPopup());
}

Task UIMainScene::DelayPlayerLvUpPopup()
{
    co_await seconds(BREATH);
    while (isPopupUp()) co_await nextFrame();
    // A reference, so that the assignment below changes the told level in state().
    int& told = state().lastPlayerLevel;
    // Read after the waiting, so that several steps are told as one: from 7 to 8, and to 9 during
    // the wait, opens a single panel from 7 to 9.
    const int level = player().Level;
    if (!m_PlayerLvUpPanel || told >= level) co_return;
    show(m_PlayerLvUpPanel, true);
    m_PlayerLvUpPanel->SetupPanel(told, level);
    // Set after SetupPanel, which still needs the old level.
    told = level;
    // UIIndexPanel::CheckTimedGift acts on this flag: it chooses the gift and starts its time.
    if (StaticResManager::GetInfoByID<TimedGiftInfo>(level)) state().needCheckTimedGift = true;
}

// Another account plays on this device: the saved sort orders, teams and ships were those of the last one.
static void forgetFormerPlayer(GameConfigManager& options)
{
    // A new saved option that belongs to one account has to join one of these two lists, or the
    // next account will inherit it.
    for (GCValue<int>* value :
         {&options.GuildListShowLimitType, &options.GuildListShowJoinType, &options.GuildListSortType,
          &options.GuildMemberListSortType, &options.GuildInviteMsgListSortType, &options.TarvexListSortType,
          &options.TarvexListElementSortType, &options.PilotListSortType, &options.TeamShipId,
          &options.EventBFTeamShipId, &options.WorldBossTeamShipId, &options.ServerBossTeamShipId,
          &options.GuildBFTeamShipId, &options.FactionWarShipId, &options.JoinedFactionWarId})
        *value = 0;
    for (GCValue<std::string>* value :
         {&options.EventBFTeamStr, &options.WorldBossTeamStr, &options.ServerBossTeamStr, &options.FactionWarTeamStr})
        *value = "";
}

void UIMainScene::TiggerPlayerRankUpPopup()
{
    // An account that is still loading could look like another player and wipe the saved choices.
    if (!account().loadFinished || UITutorSystem::InTutorMode) return;
    GameConfigManager& options = *GameConfigManager::I();
    const std::string code = std::to_string(player().FriendCode);
    // Another account, or a saved title below 0, takes the present title without a panel, as there
    // is nothing to compare it with. Otherwise any difference is told, a fall as well as a rise: 3
    // saved and 4 now leads to a panel from 3 to 4.
    if (code != *options.SavedPlayerId) {
        options.SavedPlayerId = code;
        forgetFormerPlayer(options);
        options.SavedRankTitle = player().RankTitle();
    } else if (options.SavedRankTitle < 0)
        options.SavedRankTitle = player().RankTitle();
    else if (options.SavedRankTitle != player().RankTitle() && m_RankUpTask.done())
        m_RankUpTask = start(DelayPlayerRankUpPopup());
}

Task UIMainScene::DelayPlayerRankUpPopup()
{
    co_await seconds(BREATH);
    while (isPopupUp()) co_await nextFrame();
    GCValue<int>& told = GameConfigManager::I()->SavedRankTitle;
    const int rank = player().RankTitle();
    // The title may have gone back during the wait, from 3 to 4 and to 3 again; then there is
    // nothing to tell.
    if (!m_PlayerRankUpPanel || told == rank) co_return;
    show(m_PlayerRankUpPanel, true);
    m_PlayerRankUpPanel->SetupPanel(told, rank);
    told = rank;
}

// ---- a new day, and the way out

void UIMainScene::TiggerServerRefreshPopup()
{
    const std::optional<Date> reset = readServerDate(today().NextResetTime);
    // A reset time that cannot be read does not lead to the dialog by itself, but the two flags
    // still do.
    if (!m_MustRestart && !state().ForceRelogin && !(reset && serverTime() > *reset)) return;
    // Stays set until Restart(), which lets frame() open the dialog again after another one has
    // replaced it.
    m_MustRestart = true;
    popups().ConfirmOnlyOKBtn(say(PopupText::NEW_DAY), {this, &UIMainScene::Restart});
}

// A new day begins while the player is in the hub or in a fight. Any reply of the server brings its free draws,
// missions and gifts; the one with the goods of the shop brings its events, too.
Task UIMainScene::FollowTheDay()
{
    constexpr double PAUSE = 2, AFTER_FAILURE = 60;
    for (double pause = PAUSE;;) {
        // Takes the pause that was set and puts the short one back, so the 60 seconds after a
        // failure hold for a single round.
        co_await seconds(std::exchange(pause, PAUSE));
        const std::optional<Date> reset = readServerDate(today().NextResetTime);
        // Goes on once the earlier of the two times has passed: with a reset at 05:00 and events
        // that end at 03:00, it asks soon after 03:00. While a restart is due it does not ask, as
        // the new sign-in follows anyway.
        if (m_MustRestart || !reset || serverTime() <= std::min(*reset, state().EventCenterEnd)) continue;
        Sending<CmdActivityRefreshDayShop> ask;
        co_await ask.send();
        if (ask.failed())
            pause = AFTER_FAILURE;
        else
            state().EventCenterEnd = nextDailyReset(serverTime());
    }
}

void UIMainScene::Restart()
{
    // Both flags are cleared before the sign-in, since either of them would bring the dialog up
    // again.
    m_MustRestart = false;
    state().ForceRelogin = false;
    HttpCommandExecuter::Relogin();
}

void UIMainScene::frame()
{
    // Another dialog may have taken its place.
    if (m_MustRestart && !isPopupUp()) TiggerServerRefreshPopup();
    // Escape is ignored while a request is waiting for its answer.
    if (!input().key("Escape").wentDown || NetRequestManager::I()->isWaitingRequest()) return;
    if (const PopupBase* block = popups().GetPopup("BlockInputPanel"); block && block->IsDisplay())
        return; // in the middle of a show
    const bool asksStore = GameConfig::EnableKaopu || GameConfig::EnablePptv;
    const Callback<> toLogin{HttpCommandExecuter::Relogin};
    // The way to the sign-in is handed over only when neither of the two options is on; with one
    // of them the dialog gets an empty callback and a true flag instead.
    popups().ConfirmExit(asksStore ? Callback<>() : toLogin, asksStore);
}
