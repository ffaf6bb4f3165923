/*
 * Plays the lessons of the hub, each a list of steps, in one task at a time. Begin() looks a
 * lesson up, checks that what it points at exists, and starts Give(), which passes the steps to
 * Do(). Steps influence each other through members: Find() leaves an entry in m_Found for later
 * presses, a jump leaves a name in m_GoTo, and a wait that fails sets m_IsOver. At the end Give()
 * restores the screens and then begins the next lesson, looks for a due one, or rests.
 */
#include "game/lessons/ui_tutor_main_scene.h"

#include "engine/audio/sound_clip.h"
#include "engine/device/log.h"
#include "engine/time/clocks.h"
#include "engine/ui/button.h"
#include "engine/ui/rect.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/toggle.h"
#include "game/account/inventory_net.h"
#include "game/core/util/audio_mixer_group_manager.h"
#include "game/hub/ui_index_panel.h"
#include "game/hub/ui_main_scene.h"
#include "game/hub/ui_player_info_panel.h"
#include "game/lessons/marking.h"
#include "game/lessons/speakers.h"
#include "game/net/http_command_executer.h"
#include "game/net/net_request_manager.h"
#include "game/roster/ui_upgrade_char_level_panel.h"
#include "game/ui/framework/popup_panel.h"
#include "game/ui/framework/ui_fade_panel.h"
#include "game/ui/framework/ui_middle_panel.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/tab_bar.h"
#include "game/ui/widgets/ui_toggle_button.h"

DESCRIBE(UITutorMainScene)
{
    FIELDS(m_Hub, m_MainScene, m_IndexFunctionPanel, m_TopCanvasBlocking, m_BossSound);
    OPTIONAL_FIELDS(timedGiftPanel);
    OPERATIONS(CheckNeedTutorial, PvpCheckNeedTutorial, ExpeditionCheckNeedTutorial);
}

// Not in started(): if a lesson is due, the home screen must open, not the screen to which the last battle leads.
void UITutorMainScene::created()
{
    // Lessons depend on the account, so without a loaded one the object is switched off and
    // nothing begins here.
    if (InventoryNet::I() && account().loadFinished)
        CheckNeedTutorial();
    else
        object().setOn(false);
}

void UITutorMainScene::shown() { show(m_TopCanvasBlocking, true); }

// The counterpart of shown(): the top canvas is released when the object goes off, which is why
// Rest() has to switch it off.
void UITutorMainScene::hidden()
{
    UITutorSystem::hidden();
    show(m_TopCanvasBlocking, false);
}

void UITutorMainScene::Rest()
{
    EndLesson();
    object().setOn(false);
}

// ---- where things are

SceneObject* UITutorMainScene::at(const std::string& path) const { return m_Hub->findChild(path); }

UIFadePanel* UITutorMainScene::screen(const std::string& name) const
{
    SceneObject* panel = at("Screens/" + name);
    return panel ? panel->get<UIFadePanel>() : nullptr;
}

bool UITutorMainScene::IsActive(const std::string& path) const { return at(path) && at(path)->isActive(); }

// Being active is not enough, since a screen that is still fading is active too.
bool UITutorMainScene::IsShown(const std::string& name) const
{
    const UIFadePanel* panel = screen(name);
    return panel && panel->object().isActive() && panel->IsReadyFade();
}

// Placeholders of screens that are not built yet have the tag "NotYet".
static bool isRoom(const SceneObject* screen) { return screen && screen->tag() != "NotYet"; }

bool UITutorMainScene::IsThere(const HubLesson& lesson) const
{
    // Checked for the whole lesson in advance, so that it does not get stuck halfway. A READY step
    // holds the bare name of a screen, so "PartyPanel" is looked up as "Screens/PartyPanel"; other
    // steps hold a path from the hub. Steps without a path pass.
    return std::ranges::all_of(lesson.steps, [this](const LessonStep& step) {
        if (step.at.empty()) return true;
        return step.what == LessonStep::Do::READY ? isRoom(at("Screens/" + step.at)) : at(step.at) != nullptr;
    });
}

bool UITutorMainScene::Begin(const std::string& name, bool isFromHome)
{
    // On false nothing has changed, and the caller can do something else. Give() keeps a reference
    // to the lesson through all its waits, so the lessons behind HubLesson::named() must stay
    // where they are in memory.
    const HubLesson* lesson = HubLesson::named(name);
    if (!lesson || !IsThere(*lesson)) return false;
    isFromLobby = isFromHome;
    object().setOn(true);
    stopAllTasks(); // news that still wait for the home screen
    start(Give(*lesson));
    return true;
}

// ---- waiting

bool UITutorMainScene::IsUndisturbed() const
{
    return m_MainScene->IsReady() &&
           !get<UIUpgradeCharLevelPanel>("Screens/TarvexPanel/Machine/Side/Level").IsTellingOfSkills();
}

// Also waits for the last request, since its reply may open a popup.
bool UITutorMainScene::IsCalm() const { return IsUndisturbed() && !NetRequestManager::I()->isWaitingRequest(); }

// The name is taken by value because the task goes on after the call has returned.
Task UITutorMainScene::WaitForBeginning(std::string name, bool isLesson)
{
    constexpr double BREATH = 0.5;
    const UIFadePanel* panel = screen(name);
    const auto isHere = [panel] {
        return panel->object().isActive() && UIMiddlePanel::Instance()->ShowingPanel() == panel;
    };
    do { // again if the player leaves before the screen has opened
        HideBlockLayer();
        DisableBGButton();
        while (!IsUndisturbed() || !isHere()) co_await nextFrame();
        // Until now the player could walk about freely. For a lesson he is held as soon as the
        // screen is the showing one, though it may still be fading, so that a tap cannot lead him
        // away.
        if (isLesson) {
            ShowBlockLayer();
            EnableBGButton();
        }
        while (isHere() && !panel->IsReadyFade()) co_await nextFrame();
    } while (!isHere());
    co_await seconds(BREATH);
}

// Waits for something that a reply of the server brings. If it does not come, the lesson ends: 3 seconds after a popup
// was closed (it may have told a refusal), else after LESSON_WAIT_LIMIT.
Task UITutorMainScene::Expect(std::function<bool()> holds)
{
    constexpr double AFTER_NOTICE = 3;
    // `left` runs down in real time, but only while nothing disturbs and no request is open, so a
    // slow reply costs nothing. If a popup opens with 8 seconds left, they are cut to 3, which
    // begin to run when it is closed.
    double left = LESSON_WAIT_LIMIT, last = clocks().real();
    while (!holds() && left > 0) {
        co_await nextFrame();
        const double now = clocks().real();
        if (!IsUndisturbed())
            left = std::min(left, AFTER_NOTICE);
        else if (!NetRequestManager::I()->isWaitingRequest())
            left -= now - last;
        // Set in every frame, also in those that do not count; otherwise the first counted frame
        // would subtract the whole interruption at once.
        last = now;
    }
    // Tells the two ways out of the loop apart. m_IsOver then ends the loop in Give().
    if (!holds()) m_IsOver = true;
}

// ---- one lesson

Task UITutorMainScene::Give(const HubLesson& lesson)
{
    BeginLesson();
    m_IsOver = false;
    SetHeadIconType(ODDA);
    // A lesson that goes on from another one begins on the screen where that one stopped, so it
    // does not wait for its own.
    if (!lesson.begins.empty() && isFromLobby) co_await WaitForBeginning(lesson.begins);
    for (size_t i = 0; i < lesson.steps.size() && !m_IsOver; ++i) {
        // An empty name after the step means to go on with the next one. Otherwise `i` is set to
        // the place itself and the loop adds one: a place at 7 continues with step 8. Jumps may
        // lead backwards as well.
        m_GoTo.clear();
        co_await Do(lesson.steps[i]);
        if (m_GoTo.empty()) continue;
        const auto isPlace = [this](const LessonStep& step) {
            return step.what == LessonStep::Do::PLACE && step.place == m_GoTo;
        };
        const auto place = std::ranges::find_if(lesson.steps, isPlace);
        // A name without a place, such as "end", also finishes the lesson, but leaves m_IsOver
        // false, so that the follower still begins. NOTHING_FOLLOWS prevents that.
        m_IsOver = m_GoTo == LessonStep::NOTHING_FOLLOWS;
        if (place == lesson.steps.end()) break;
        i = size_t(place - lesson.steps.begin());
    }
    PutBack();
    DropCopies();
    HideDetailMessage();
    // A lesson that was broken off has no follower and leads to Rest(). Asking for a due lesson
    // here could begin the same one again at once.
    const std::string next = m_IsOver ? "" : lesson.next;
    EndLesson();
    if (next == HubLesson::DIRECTOR)
        CheckNeedTutorial();
    else if (next.empty() || !Begin(next, !lesson.goesOn))
        Rest();
}

Task UITutorMainScene::Do(const LessonStep& step)
{
    using What = LessonStep::Do;
    switch (step.what) {
    case What::SPEAK_AS: SetHeadIconType(step.number); break;
    case What::TELL: {
        while (!IsCalm()) co_await nextFrame();
        // Looked up after the wait, since a reply may have changed the screen. Without a control
        // the text is shown without pointing at anything.
        const Ref<SceneObject> control = ControlOf(step);
        const Ref<UIRect> place = control ? UIRect::of(*control) : nullptr;
        co_await ShowPureBlockMessage(step.text, place, bool(place));
        break;
    }
    case What::PRESS: co_await Press(step); break;
    case What::READY: {
        const std::function<bool()> isShown = [this, &step] { return IsShown(step.at); };
        co_await Expect(isShown);
        break;
    }
    case What::PAUSE: co_await seconds(step.seconds); break;
    case What::WATCH:
        LightBlockLayer();
        co_await seconds(step.seconds);
        ShowBlockLayer();
        break;
    case What::FIND: co_await Find(step); break;
    // Does not wait for the reply, unlike LEARNT below, which can also end the lesson.
    case What::MARK: markPassed(step.number); break;
    case What::LEARNT: co_await Learn(TutorFlag(step.number)); break;
    case What::HIDE:
        // Noted before it is hidden, so that PutBack() can show it again even if the lesson breaks
        // off. IsThere() has made sure that the path leads somewhere.
        m_HiddenParts.push_back(at(step.at));
        m_HiddenParts.back()->setOn(false);
        break;
    case What::REVEAL: PutBack(); break;
    case What::AWAIT: {
        const std::function<bool()> holds = [this, &step] { return step.holds(*this); };
        co_await Expect(holds);
        break;
    }
    // Unlike AWAIT this has no time limit, so the condition must be one that the player can bring
    // about himself.
    case What::LET:
        HideBlockLayer();
        DisableBGButton();
        while (!step.holds(*this)) co_await nextFrame();
        ShowBlockLayer();
        EnableBGButton();
        break;
    case What::FORCE:
        if (UIPlayerInfoPanel* info = UIPlayerInfoPanel::Instance()) co_await info->PlayForcePlusAnimation();
        break;
    case What::RUN: step.run(*this); break;
    case What::JUMP:
        // Only notes the name; Give() does the jump after this step.
        if (step.holds(*this)) m_GoTo = step.place;
        break;
    case What::PLACE: break;
    }
}

// Restores what the lesson has moved and hidden.
void UITutorMainScene::PutBack()
{
    // The list is emptied as it is read, so the call at the end of a lesson does nothing more for
    // parts that a REVEAL step has already shown.
    for (const Ref<SceneObject>& part : std::exchange(m_HiddenParts, {})) show(part, true);
    PutFoundBack();
}

void UITutorMainScene::PutFoundBack()
{
    // 0 means that the entry was not moved or was first anyway, and then there is nothing to do.
    // An entry taken from place 4 goes back to 4.
    const size_t place = std::exchange(m_FoundPlace, 0);
    if (m_Found && place) m_Found->setSiblingPosition(place);
}

Ref<SceneObject> UITutorMainScene::ControlOf(const LessonStep& step) const
{
    // Starts from the found entry or the path, then narrows it by the first that applies: a named
    // part, the first child, a tab. A control without children stands for its own first child. Tab
    // 3 of three tabs gives null, as counting starts at 0, and Press() treats null as not usable
    // yet.
    SceneObject* control = step.isFound ? m_Found.get() : step.at.empty() ? nullptr : at(step.at);
    if (control && !step.part.empty()) return control->findChild(step.part);
    if (control && step.isFirstChild && control->childCount()) return control->child(0);
    if (!control || step.tab < 0) return control;
    const auto& tabs = control->get<TabBar>()->Buttons();
    return size_t(step.tab) < tabs.size() ? &tabs[size_t(step.tab)]->object() : nullptr;
}

// Lists longer than the screen show the place in question.
static void bringIntoView(SceneObject& control)
{
    auto* list = control.getAbove<UIScrollView>();
    UIRect* content = list ? list->content() : nullptr;
    // Parts of the list outside its content do not scroll, so they are left alone.
    if (!content || !control.isBelow(content->object())) return;
    const Vector2 room = content->size() - UIRect::of(list->object())->size();
    const Rectangle area = content->area(), own = UIRect::of(control)->area();
    // The scroll position that puts the control in the middle. With content of 1000, a view of 400
    // and a control centred at 500, this is 500 - 200 = 300, and 300 of 600 spare gives 0.5. A
    // control at 100 gives a negative value and is clamped to 0.
    const Vector2 middle =
        Vector2(content->object().world().pointToLocal(control.world().pointToWorld(Vector3(own.center(), 0)))) -
        Vector2(area.x, area.y) - UIRect::of(list->object())->size() / 2.0f;
    // In a direction without spare room the old position is kept, which also avoids a division by
    // zero.
    const Vector2 now = list->position();
    list->setPosition({room.x > 0 ? glm::clamp(middle.x / room.x, 0.0f, 1.0f) : now.x,
                       room.y > 0 ? glm::clamp(middle.y / room.y, 0.0f, 1.0f) : now.y});
}

Task UITutorMainScene::Press(const LessonStep& step)
{
    // Looks the control up anew each time, because lists may be rebuilt while the lesson waits. A
    // control that is outside a fading screen needs no panel to be ready.
    const std::function<bool()> isUsable = [this, &step] {
        const Ref<SceneObject> object = ControlOf(step);
        const UIControl* control = object ? object->getFirstBelow<UIControl>() : nullptr;
        const auto* panel = object ? object->getAbove<UIFadePanel>() : nullptr;
        return control && control->isActiveAndEnabled() && control->isInteractable() && IsCalm() &&
               (!panel || panel->IsReadyFade());
    };
    co_await Expect(isUsable);
    if (m_IsOver) co_return;
    const Ref<SceneObject> control = ControlOf(step);
    bringIntoView(*control);
    const Ref<UIToggle> toggle = control->getFirstBelow<UIToggle>(false);
    const Ref<UIButton> button = control->getFirstBelow<UIButton>(false);
    const Ref<UIRect> rect = UIRect::of(*control);
    // A call that replaces the press goes first, then a toggle, then a button, so a control that
    // has both is taught as a toggle.
    if (!step.instead.empty())
        co_await PressInstead(step, rect);
    else if (toggle)
        co_await ShowBlockMessageWithTargetToggle(step.text, toggle, !step.isAloud);
    else
        co_await ShowBlockMessageWithTargetButton(step.text, button, !step.isAloud);
}

// Calls step.instead; the event of the real button is not raised.
Task UITutorMainScene::PressInstead(const LessonStep& step, Ref<UIRect> control)
{
    // The copy gets a button of its own, which sends step.instead to the children of the screen
    // around the real control. Without such a screen nothing is sent.
    const Ref<SceneObject> standIn = &DuplicateTargetUI(*control).object();
    UIButton& button = standIn->add<UIButton>();
    button.onClick->add(this, [&step, panel = Ref(control->object().getAbove<UIFadePanel>())] {
        if (panel) panel->object().sendToChildren(step.instead);
    });
    const Ref<UIButton> target = &button;
    co_await ShowBlockMessageWithTargetButton(step.text, target, true);
    // The copy may be gone already, for example with the other copies.
    if (standIn) standIn->destroy();
}

Task UITutorMainScene::Find(const LessonStep& step)
{
    // Only one moved entry is remembered, so the last one must return to its place before another
    // is looked for.
    PutFoundBack();
    m_Found = nullptr;
    SceneObject& list = *at(step.at);
    // A negative SEARCH_RETRY_COUNT searches without end. Otherwise the frames in which a request
    // is open are free: with a count of 3 and a reply after 100 frames, the tries are still there
    // when it arrives.
    for (int tries = 0; SEARCH_RETRY_COUNT < 0 || tries < SEARCH_RETRY_COUNT;) {
        for (SceneObject* entry : list.children()) {
            if (!entry->isActive() || !step.search(*this, *entry)) continue;
            m_Found = entry;
            // Without this the loop runs on and the last match wins: of matches at 2 and 5, the
            // one at 5 is kept.
            if (step.isFirst) break;
        }
        if (m_Found) break;
        co_await nextFrame();
        if (!NetRequestManager::I()->isWaitingRequest()) ++tries; // during a request the list may still come
    }
    if (!m_Found) {
        m_GoTo = step.place.empty() ? "end" : step.place;
        co_return;
    }
    if (step.isMoved) {
        // The old place has to be read before the move, which overwrites it.
        m_FoundPlace = m_Found->siblingPosition();
        m_Found->setSiblingPosition(0);
    }
    // Gives the list a frame to settle after the move before the next step points at the entry.
    co_await nextFrame();
}

// The next lesson starts only when the server has noted this one.
Task UITutorMainScene::Learn(TutorFlag lesson)
{
    // Shared with the handler, because the reply may come after this task was stopped.
    const auto isNoted = std::make_shared<bool>(false);
    const auto mark = markPassed(lesson, [isNoted] { *isNoted = true; });
    while (mark && !*isNoted && HttpCommandExecuter::IsRunning(*mark)) co_await nextFrame();
    // Without a server there is no command, and the lesson counts as learnt. If the request ended
    // without the handler being called, the lesson is over and no follower begins; the account
    // would still call this one due.
    if (mark && !*isNoted) m_IsOver = true;
}

void UITutorMainScene::PlayBossSound()
{
    // Without a sound manager or a clip the lesson goes on in silence.
    if (m_SoundManager && m_BossSound) m_SoundManager->PlaySFX(m_BossSound);
}
