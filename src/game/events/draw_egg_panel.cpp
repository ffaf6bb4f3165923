/*
 * Leads a draw from the request to the notice with its prizes, and keeps the offers on the screen
 * up to date. m_Step guards the way: Draw() asks, Present() starts the show, TellPrizes() opens
 * the notice and OnPrizesSeen() makes the panel idle again. The show runs as two tasks, one for
 * the scene with the eggs and one for the prizes that appear over them. Skipping or leaving the
 * screen cuts it short and goes on to TellPrizes(). m_ResultDataList holds the prizes all the
 * while.
 */
#include "game/events/draw_egg_panel.h"

#include "engine/audio/sound_source.h"
#include "engine/math/random.h"
#include "engine/render/texture.h"
#include "engine/scene/scenes.h"
#include "engine/ui/image.h"
#include "engine/ui/rect.h"
#include "game/account/events/eggs.h"
#include "game/account/events/event_records.h"
#include "game/account/follow.h"
#include "game/account/inventory_net.h"
#include "game/account/runtime_data_manager.h"
#include "game/account/server_clock.h"
#include "game/core/util/audio_mixer_group_manager.h"
#include "game/events/draw_egg_guest.h"
#include "game/events/draw_egg_scene_controller.h"
#include "game/events/draw_egg_side.h"
#include "game/net/sending.h"
#include "game/prizes/claim_prizes.h"
#include "game/ui/framework/input_block.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/ui_inv_item_slot.h"
#include "texts/UIText.h"

DESCRIBE(DrawEggPanel)
{
    FIELDS(m_Sides, m_PiboCoinDrawTips1, m_PiboCoinDrawTips2, m_EventDrawTimeTxt, m_EventDrawPanelBg, m_EventDrawIcon,
           m_EggDrawRenderTexture, m_SkipBtn, m_Prizes, m_Guest, m_SoundManager, m_DrawEggSound, m_Crack,
           m_CrackSounds);
    OPERATIONS(OnSkipBtnPress, OnTutorFakeDrawBtn);
}

// ---- what is offered

void DrawEggPanel::created()
{
    m_EggDrawRenderTexture->setOn(false);
    show(m_EventDrawPanelBg, false);
    m_EventDrawIcon->setOn(false);
    follow(this, &DrawEggPanel::UpdateDisplay, account().statusInfo, today(), account().itemGroup);
}

void DrawEggPanel::enabled()
{
    UpdateDisplay();
    for (const Ref<DrawEggSide>& side : m_Sides) side->Unfold(false);
    start(CountDown());
}

void DrawEggPanel::UpdateDisplay()
{
    for (const Ref<DrawEggSide>& side : m_Sides) side->ShowFaces();
    const int opened = account().statusInfo.PibocoinDrawEggCount;
    show(m_PiboCoinDrawTips1, !Eggs::isLucky(opened));
    show(m_PiboCoinDrawTips2, Eggs::isLucky(opened));
    // With 13 eggs opened this says 7; right after a full ten it says 10.
    write(m_PiboCoinDrawTips1, say(UIText::LUCKY_TENTH_IN, 10 - opened % 10));
    write(m_PiboCoinDrawTips2, say(UIText::LUCKY_TENTH_NOW));
    UpdateEventDisplay();
}

const EventDrawEggData* DrawEggPanel::GetCurrentEventDrawEggData()
{
    // Events whose dates cannot be read are passed over, and the first running one wins. The
    // pointer leads into the account's own list, so it is fetched anew whenever it is needed, and
    // only the id is remembered.
    for (const EventDrawEggData& event : state().EventDrawEggDataList) {
        const std::optional<Date> start = readServerDate(event.StartTime), end = readServerDate(event.EndTime);
        if (start && end && *start < serverTime() && serverTime() < *end) return &event;
    }
    return nullptr;
}

void DrawEggPanel::UpdateEventDisplay()
{
    const EventDrawEggData* event = GetCurrentEventDrawEggData();
    m_DrawEggEventId = event ? event->DrawEggEventId : 0;
    if (event) m_EventDrawPanelBg->setTexture(event->m_LogoImage);
    // An event without a logo has no banner, but its icon still shows.
    show(m_EventDrawPanelBg, event && event->m_LogoImage);
    m_EventDrawIcon->setOn(event);
}

// Updates free draws and the event once a second.
Task DrawEggPanel::CountDown()
{
    // The wait stands in the loop's step, so the first round runs at once and the continue below
    // still waits its second.
    for (;; co_await seconds(1)) {
        for (const Ref<DrawEggSide>& side : m_Sides) side->ShowFaces();
        const EventDrawEggData* event = GetCurrentEventDrawEggData();
        // Id 0 also means no event, so the icon is compared as well: it tells an event with id 0
        // from none.
        if ((event ? event->DrawEggEventId : 0) != m_DrawEggEventId || m_EventDrawIcon->isOn() != bool(event))
            UpdateEventDisplay();
        if (!event) continue;
        // The end can be read here, because GetCurrentEventDrawEggData() passes over events where
        // it cannot. Days are added to the hours: 2 days and 5 hours show as 53 hours.
        const Span left = *readServerDate(event->EndTime) - serverTime();
        write(m_EventDrawTimeTxt,
              say(UIText::EGG_EVENT_LEFT, left.days() * 24 + left.hours(), left.minutes(), left.seconds()));
    }
}

// ---- drawing

void DrawEggPanel::Draw(const DrawEggData& draw)
{
    if (IsBusy()) return;
    // Set before the task starts, so that a second tap finds the panel busy and sends nothing.
    m_Step = Step::ASKING;
    popups().start(Ask(draw)); // on the popups, so that the prizes are also told when the screen has been left
}

// Takes the request by value: the task outlives the call to Draw(), and a reference might not.
Task DrawEggPanel::Ask(DrawEggData request)
{
    Sending<CmdDrawEgg> draw{request};
    co_await draw.send([&] { draw.result().Resources = getOfflineResources(request.DrawCount); });
    // Idle again before the refusal is checked, so that a refused draw leaves the panel ready for
    // another. Otherwise Present() moves the step on without a wait in between.
    m_Step = Step::IDLE;
    UpdateDisplay();
    if (draw.refused()) co_return;
    Prizes prizes = draw.result().Resources;
    if (request.DrawCount > 1) ShuffleResultList(prizes);
    Present(request.DrawCount, std::move(prizes));
}

DrawEggPanel::Prizes DrawEggPanel::getOfflineResources(int drawCount)
{
    return Prizes(size_t(drawCount), ResourceData::of(ResourceDataEnum::CHAR_SHARD, 1003, chance().whole(2, 20)));
}

template<class T>
void DrawEggPanel::ShuffleResultList(std::vector<T>& list)
{
    for (int i = 0; i < int(list.size()); ++i)
        std::swap(list[size_t(i)], list[size_t(chance().whole(i, int(list.size())))]);
}

void DrawEggPanel::OnTutorFakeDrawBtn()
{
    // Goes past Ask(), so no command is sent, but show and notice are those of a real draw.
    if (!IsBusy()) Present(1, {ResourceData::of(ResourceDataEnum::CHAR_SHARD, 1096, 15)});
}

// ---- the show

void DrawEggPanel::Present(int drawCount, Prizes prizes)
{
    m_ResultDataList = std::move(prizes);
    m_Step = Step::SHOWING;
    // The player may have left while the answer was on its way. Then there is no show, and the
    // notice comes directly.
    if (isActiveAndEnabled())
        m_PlayAnitmationFunc = start(asyncLoadDrawEggSceneAdditive(drawCount));
    else
        TellPrizes();
}

Task DrawEggPanel::WaitloadDrawEggSceneAdditive()
{
    // Holds until this task ends, whichever way it returns.
    const InputBlock blocked;
    if (Scenes::current().isOpen(DrawEggSceneController::SCENE)) co_return;
    const SceneRequest scene =
        Scenes::current().open(DrawEggSceneController::SCENE, Scenes::Mode::ADD, Scenes::Timing::BACKGROUND);
    while (!scene.done()) co_await nextFrame();
}

Task DrawEggPanel::asyncLoadDrawEggSceneAdditive(int drawCount)
{
    co_await WaitloadDrawEggSceneAdditive();
    // Without a controller the show is left out and the prizes are told at once. The order below
    // matters: SetPrizes() chooses the colours that StartDrawEgg() hands to the eggs.
    if (DrawEggSceneController* eggs = DrawEggSceneController::live()) {
        eggs->object().setOn(true);
        eggs->SetPrizes(m_ResultDataList);
        eggs->StartDrawEgg(drawCount);
        for (const Ref<UIInvItemSlot>& prize : m_Prizes) show(prize, false);
        m_EggDrawRenderTexture->setOn(true);
        m_SkipBtn->setOn(true);
        m_SoundManager->PlaySFX(m_DrawEggSound);
        m_PrizeTask = start(ShowPrizes());
        // Both waits are needed. Ten eggs without a guest open by 3.2 + 9 * 0.13 = 4.37 seconds
        // and their task ends at 5.57, before the 6 seconds of the scene are over.
        co_await seconds(DrawEggSceneController::LENGTH);
        co_await m_PrizeTask; // takes longer when a rare machine or pilot is among them
    }
    TellPrizes();
}

// Shows each prize when its egg opens.
Task DrawEggPanel::ShowPrizes()
{
    const bool isOne = m_ResultDataList.size() == 1;
    // The time until the next egg opens: long before the first, 0.13 seconds between the others.
    double wait = isOne ? DrawEggSceneController::FIRST_OPENS : 3.2;
    for (size_t egg = 0; egg < std::min(m_Prizes.size(), m_ResultDataList.size()); ++egg) {
        const ResourceData& prize = m_ResultDataList[egg];
        // Brightness 0 to 2 gives sound 0, 3 and 4 give 1, 5 and 6 give 2. A shorter list of
        // sounds falls back on its last one, so it needs at least one.
        size_t sound = size_t(std::max(brightnessOf(prize) - 1, 0) / 2);
        if (DrawEggGuest::isOne(prize)) {
            constexpr double STILL_CLOSED = 0.08;
            // The guest comes just before his egg opens, and the rest of the wait follows him. For
            // a first egg of several, that is 3.12 seconds before and 0.08 after.
            co_await seconds(wait - STILL_CLOSED);
            co_await Greet(egg);
            wait = STILL_CLOSED;
            sound = 0; // the guest came with a sound of his own
        }
        co_await seconds(wait);
        m_Crack->playOnce(m_CrackSounds[std::min(sound, m_CrackSounds.size() - 1)], isOne ? 1 : 0.6f);
        // Looked up again for each egg, since the scene may have gone during the waits; the prize
        // then appears in the middle.
        const DrawEggSceneController* eggs = DrawEggSceneController::live();
        const Vector2 place = eggs ? eggs->placeOf(egg) : Vector2(0.5f, 0.5f);
        UIRect::of(m_Prizes[egg]->object())->setAnchors(place, place);
        m_Prizes[egg]->SetItemInfo(&prize, true);
        show(m_Prizes[egg], true);
        wait = 0.13;
    }
    co_await seconds(1.2);
}

Task DrawEggPanel::Greet(size_t egg)
{
    // Slots after this egg are still hidden, so only those before it need to make way and come
    // back.
    const auto showOthers = [&](bool isShown) {
        for (size_t other = 0; other < egg; ++other) show(m_Prizes[other], isShown);
    };
    showOthers(false);
    // Invited before the egg comes forward, so that pictures have that time to load.
    m_Guest->Invite(m_ResultDataList[egg]);
    if (DrawEggSceneController* eggs = DrawEggSceneController::live()) co_await eggs->HoldBreath(egg);
    co_await m_Guest->Appear();
    // HoldBreath() leaves the show paused. It goes on only here, after the guest has left.
    if (DrawEggSceneController* eggs = DrawEggSceneController::live()) eggs->Pause(false);
    showOthers(true);
}

void DrawEggPanel::OnSkipBtnPress()
{
    if (m_Step != Step::SHOWING) return;
    // Both tasks must end first, or they would go on showing prizes and open the notice a second
    // time.
    stop(m_PlayAnitmationFunc);
    stop(m_PrizeTask);
    m_SoundManager->PlaySFX({});
    if (DrawEggSceneController* eggs = DrawEggSceneController::live()) eggs->SkipAnim();
    TellPrizes();
}

// Leaving the screen skips the show. When the whole hub is destroyed, nothing more is shown.
void DrawEggPanel::disabled()
{
    // While ASKING nothing is to be done: Ask() runs on the popups, and Present() will find the
    // screen inactive. Once TOLD, the notice is already open.
    if (m_Step != Step::SHOWING || isMarked() || !PopupPanel::Instance()) return;
    m_SoundManager->PlaySFX({});
    HideEggs();
    TellPrizes();
}

void DrawEggPanel::TellPrizes()
{
    m_Step = Step::TOLD;
    m_SkipBtn->setOn(false);
    // A skip can come in the middle of Greet(), with the guest still on the stage.
    show(m_Guest, false);
    popups().ConfirmBuyResources(m_ResultDataList, {this, &DrawEggPanel::OnPrizesSeen}, true, true, false);
}

void DrawEggPanel::OnPrizesSeen()
{
    // Keeps a second call from adding the prizes to the account twice when there is no online
    // mode.
    if (m_Step != Step::TOLD) return;
    m_Step = Step::IDLE;
    if (!GameConfig::EnableOnlineMode) addToAccount(m_ResultDataList);
    HideEggs();
}

// Not the same as IsBusy(): prizes that are told without a show never turn the picture on.
bool DrawEggPanel::IsShowing() const { return m_EggDrawRenderTexture->isOn(); }

void DrawEggPanel::HideEggs()
{
    m_EggDrawRenderTexture->setOn(false);
    // The scene is only switched off, not closed, so the next draw finds it open and need not load
    // it.
    if (DrawEggSceneController* eggs = DrawEggSceneController::live()) eggs->object().setOn(false);
}
