/*
 * Runs the loading screen between two scenes: it chooses a tip and a picture, frees unused
 * resources, loads what is needed and opens a battle or the way home. The shared state decides
 * where it goes: a battle stage that is set means a battle, otherwise the name of the level to
 * return to counts. UnloadResource directs the steps as one coroutine. OpenNext starts a scene but
 * holds it back, and CountUp lets it appear once the display has reached 100. A battle map that
 * fails to load leads home instead.
 */
#include "game/scenes/ui_loading_scene.h"

#include "engine/math/random.h"
#include "engine/object/static.h"
#include "engine/scene/resources.h"
#include "engine/scene/scenes.h"
#include "engine/text/format.h"
#include "engine/time/clocks.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "engine/ui/rect.h"
#include "engine/ui/slider.h"
#include "game/account/inventory_net.h"
#include "game/account/runtime_data_manager.h"
#include "game/account/tutor_flag.h"
#include "game/assets/references/dyn_loaded_res.h"
#include "game/battle/modes/battle_coop_manager.h"
#include "game/core/config/game_config.h"
#include "game/core/config/scene_names.h"
#include "game/core/text/language_string.h"
#include "game/core/text/text_res_lang.h"
#include "game/net/commands/front_end_commands.h"
#include "game/net/sending.h"
#include "game/scenes/hurry_loading.h"
#include "game/tables/stages/battle_kind.h"
#include "game/tables/stages/stage_info.h"
#include "texts/GuiTutorText.h"
#include "texts/UIText.h"

DESCRIBE(UILoadingScene)
{
    FIELDS(m_HintsPanel, m_HintsText, m_ProgressBar, m_ProgressStageText, m_ProgressText, m_autoStartStageTime,
           m_BackgroundImage, m_BackgroundSprite, m_VersionText, m_CaptureImage);
}

// When the news may be fetched again on the way home, by the server's clock.
static Static<Date> s_NextGetAnnouncementTime;

// Without an account every tutorial counts as passed, so no tutorial tip appears.
static bool isTutorialPassed(TutorFlag flag) { return !InventoryNet::I() || account().IsTutorialPassed(flag); }

// ---- what it shows

void UILoadingScene::started()
{
    // A time scale left behind by the previous scene would otherwise carry over.
    clocks().setScale(1);
    showTip();
    showBackground();
    // Comes after the tip and the background, because it turns both off again.
    showCapturedRoom();
    SetProgressDisplayF(0);
    showPhase("");
    m_VersionText->setText(GameConfig::DisplayVersionNumber());
    start(UnloadResource());
}

void UILoadingScene::SetProgressDisplayF(float progress)
{
    m_ProgressBar->setValue(double(progress));
    m_ProgressText->setText(format("{0:p2}", progress));
}

void UILoadingScene::showPhase(const std::string& text)
{
    // An empty text hides the whole object, so clearing the phase leaves nothing behind on the
    // screen.
    m_ProgressStageText->object().setOn(!text.empty());
    m_ProgressStageText->setText(text);
}

void UILoadingScene::showTip()
{
    constexpr int FIRST_AUTO_STAGE = 10102;
    const Ref<StageInfo> stage = state().battleStageInfo;
    m_HintsPanel->setOn(true);
    if (stage && stage->stageId == FIRST_AUTO_STAGE && !isTutorialPassed(AUTO_TUTOR)) {
        m_HintsText->setText(say(GuiTutorText::AUTO_FIGHTS_BY_ITSELF));
        return;
    }
    const auto* tips = TextResLang::textResInstance()
                           ? TextResLang::textResInstance()->getDefLangGroupContent("LoadingTips")
                           : nullptr;
    // Without any tips the text stays as it was. A single tip is taken directly, without a draw.
    const int count = tips ? int(tips->_textArray.size()) : 0;
    if (count > 0) // the last one is never drawn
        m_HintsText->setText(
            TextResLang::get(TextResGroupEnum::LoadingTips, count > 1 ? chance().whole(0, count - 1) : 0));
}

static int chooseBackground()
{
    using Scene = UILoadingScene;
    const Ref<StageInfo> stage = state().battleStageInfo;
    const InventoryNet* account = InventoryNet::I();
    // The upper bound is left out of the draw, so this is 0 or 1.
    const int basic = chance().whole(0, 2);
    // Stands before the test for an account, so that a tutorial stage gets its picture even
    // without one. The tests go from special to general, and the first that fits wins.
    if (stage && stage->stageType == StageType::Tutorial) return Scene::SEVEN_DAY;
    if (!account) return basic;
    // Once the flag that suppresses all tutorials is set, both pictures for guided players are
    // skipped.
    const bool isGuided = !isTutorialPassed(SUPPRESS_ALL_TUTORIAL);
    if (isGuided && !isTutorialPassed(DRAW_EGG_TUTOR)) return Scene::NEWCOMER;
    if (isGuided && !isTutorialPassed(PARTY_TUTOR)) return stage ? basic : Scene::LEVEL_12;
    // Nine entries with the same chance each, drawn by an index from 0 to 8.
    if (account->dailyStatusInfo.ResetCount < 2) {
        const int all[]{Scene::BASIC1,       Scene::BASIC2,      Scene::SEVEN_DAY, basic, Scene::VIP_1, Scene::VIP_2,
                        Scene::DEPOSIT_GIFT, Scene::TARVEX_RARE, Scene::PILOT_RARE};
        return all[chance().whole(0, int(std::size(all)))];
    }
    // Without gold on the way home the newcomer's picture is shown; up to level 11 on the way to a
    // stage it is LEVEL_12.
    if (account->playerInfo.Goldcoin < 1 && !stage) return Scene::NEWCOMER;
    if (account->playerInfo.Level <= 11 && stage) return Scene::LEVEL_12;
    const int usual[]{Scene::BASIC1,       Scene::BASIC2,      Scene::VIP_1,     Scene::VIP_2,
                      Scene::DEPOSIT_GIFT, Scene::TARVEX_RARE, Scene::PILOT_RARE};
    return usual[chance().whole(0, int(std::size(usual)))];
}

void UILoadingScene::showBackground()
{
    constexpr float RATIO = 1.7778f, WIDE = 2;
    // With no more than one picture there is nothing to choose, and image and layout stay as they
    // were set up.
    if (m_BackgroundSprite.size() <= 1) return;
    const int chosen = chooseBackground();
    // Relies on the order of the enum: from NEWCOMER on, the pictures are twice as wide as high,
    // apart from the two named here. A new picture must be placed accordingly, or it is shown with
    // the wrong ratio.
    const bool isWide = chosen >= NEWCOMER && chosen != PILOT_RARE && chosen != TARVEX_RARE;
    // A number beyond the end of the list falls back to the first picture.
    m_BackgroundImage->setSprite(m_BackgroundSprite[size_t(chosen) < m_BackgroundSprite.size() ? size_t(chosen) : 0]);
    const float ratio = isWide ? WIDE : RATIO;
    UIRect& picture = m_BackgroundImage->rect();
    const Vector2 screen = picture.parent()->size();
    // The picture covers the whole screen. If it is wider than that, its height fits, else its width.
    const bool isTooWide = ratio * screen.y > screen.x;
    // On a screen of 1600 by 900, a picture with ratio 2 would be 1800 wide at full height, so the
    // height is fitted and 100 are cut off on each side. On 2400 by 1000 it would be only 2000
    // wide, so the width is fitted and the height becomes 1200.
    picture.setAnchors(isTooWide ? Vector2(0.5f, 0) : Vector2(0, 0.5f),
                       isTooWide ? Vector2(0.5f, 1) : Vector2(1, 0.5f));
    picture.setRatio(ratio);
}

// Players who come from a room together keep seeing that screen until the battle begins.
void UILoadingScene::showCapturedRoom()
{
    if (!state().battleKind().isFoughtInRoom || !state().CaptureLoadingScreen) return;
    m_CaptureImage->setTexture(state().CaptureLoadingScreen);
    m_CaptureImage->object().setOn(true);
    m_HintsPanel->setOn(false);
    m_BackgroundImage->object().setOn(false);
    // Cleared so that the next loading doesn't show the same picture again.
    state().CaptureLoadingScreen = nullptr;
}

// ---- what it does

Task UILoadingScene::UnloadResource()
{
    // With a time of 0 or less the screen only displays its contents and loads nothing.
    if (m_autoStartStageTime <= 0) co_return;
    // Lives as long as this coroutine, so frame rate and priority are restored at whichever
    // co_return it ends.
    const AtEnd restore = hurryLoading();
    co_await Resources::unloadUnused();

    const bool isBattle = bool(state().battleStageInfo);
    if (GameConfig::EnableAssetBundleMode) {
        if (isBattle)
            co_await LoadBattleResources();
        else if (!InventoryNet::IsDestroy())
            co_await LoadPartyResources();
    }
    if (isBattle) {
        SceneRequest map = OpenNext(true);
        co_await CountUp(map);
        if (!map.failed()) co_return;
        // Also keeps CountUp from adding a battle scene on top of the home scene further down.
        state().battleStageInfo = nullptr; // back home
    }
    // Without a level to return to, the way leads to the clean-up scene, and no news is fetched.
    if (GameConfig::EnableOnlineMode && !state().battleEndLevelName.empty()) co_await BackToMainScenePreNetLoad();
    co_await CountUp(OpenNext(false));
}

SceneRequest UILoadingScene::OpenNext(bool isBattle)
{
    SceneRequest next;
    if (isBattle) {
        const StageInfo& stage = *state().battleStageInfo;
        showPhase(say(UIText::LOADING_STAGE));
        // A stage with its own reference to a level loads through that; otherwise the level is
        // opened by its name.
        next = stage.levelRef
                   ? stage.levelRef->LoadSceneAsync()
                   : Scenes::current().open(stage.levelName, Scenes::Mode::REPLACE, Scenes::Timing::BACKGROUND);
    } else {
        const bool isLost = state().battleEndLevelName.empty();
        showPhase(isLost ? "" : say(UIText::LOADING_HOME));
        next = Scenes::current().open(isLost ? SceneNames::CleanUp : state().battleEndLevelName, Scenes::Mode::REPLACE,
                                      Scenes::Timing::BACKGROUND);
    }
    // Holds the finished scene back until CountUp allows it.
    next.allowActivation(false);
    return next;
}

// The new scene opens only when the number has reached 100 %.
Task UILoadingScene::CountUp(SceneRequest next)
{
    constexpr float IS_READY = 0.9f;
    int displayProgress = 0;
    while (displayProgress < 100) {
        if (next.failed()) co_return;
        const float progress = next.progress();
        // A progress of 0.5 gives 50; from 0.9 on the scene counts as ready and the goal jumps to
        // 100.
        const int toProgress = progress < IS_READY ? int(progress * 100) : 100;
        while (displayProgress < toProgress) {
            // Steps of 20 while more than 20 are missing, then steps of 1, so the goal is never
            // overshot. From 0 to 100 it goes 20, 40, 60, 80 and then one by one, 24 frames in
            // all.
            displayProgress += toProgress - displayProgress < 21 ? 1 : 20;
            SetProgressDisplay(displayProgress);
            co_await endOfFrame();
        }
        // Gives the engine a frame to go on loading; without it the loop would spin on the same
        // progress.
        if (displayProgress < 100) co_await nextFrame();
    }
    next.allowActivation(true);
    // The battle scene comes on top of the map. On the way home no stage is set, so nothing is
    // added.
    if (const Ref<StageInfo> stage = state().battleStageInfo)
        Scenes::current().open(kindOf(stage->stageType).scene, Scenes::Mode::ADD);
}

Task UILoadingScene::LoadPartyResources()
{
    constexpr double EVERY = 1;
    double shown = clocks().unscaled();
    account().StartLoadPartyRes();
    showPhase(say(UIText::LOADING_TEAM));
    while (!account().IsLoadPartyResFinish()) {
        // Refreshes the number at most once a second, by a clock that ignores the time scale, and
        // only if there is a progress to ask.
        if (clocks().unscaled() - shown >= EVERY && account().GetLoadPartyResProgress()) {
            SetProgressDisplayF(account().GetLoadPartyResProgress()->progressRate());
            shown = clocks().unscaled();
        }
        co_await nextFrame();
    }
    SetProgressDisplayF(1);
    // Leaves one frame in which the full bar is seen with its text.
    co_await nextFrame();
    showPhase("");
}

Task UILoadingScene::BackToMainScenePreNetLoad()
{
    constexpr double EVERY = 300;
    const Date now = state().ServerDateTime;
    // News fetched at 12:00:00 isn't fetched again at 12:04:59, but is at 12:05:00.
    if (now < *s_NextGetAnnouncementTime || !InventoryNet::I()) co_return;
    // Set before sending, so that a request that fails also has to wait the full time before the
    // next one.
    s_NextGetAnnouncementTime = now + Span::ofSeconds(EVERY);
    Sending<CmdGetServerNews> news;
    news->ServerId = player().ServerId;
    co_await news.send();
}
