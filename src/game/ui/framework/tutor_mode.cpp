/*
 * Runs the guided lessons: darkens the screen, shows a text and waits until the player presses the
 * right thing. The real controls stay under the dark layer; copies of them stand on m_Shown,
 * mirror their pictures and pass presses on to them. m_Copies pairs each copy with its control,
 * for moving, answering and removing it. OpenWindow() works the other way round: it leaves a gap
 * between four walls, through which the real control is seen. The messages that wait are
 * coroutines, and m_Answering is the control they wait for.
 */
#include "game/ui/framework/tutor_mode.h"

#include "engine/device/log.h"
#include "engine/time/clocks.h"
#include "engine/ui/button.h"
#include "engine/ui/canvas.h"
#include "engine/ui/event_system.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "engine/ui/mirror.h"
#include "engine/ui/rect.h"
#include "engine/ui/scaler.h"
#include "engine/ui/toggle.h"
#include "game/core/util/audio_mixer_group_manager.h"
#include "game/ui/widgets/parts.h"

DESCRIBE(UITutorSystem::TutorDetailPanelLayout)
{
    OPTIONAL_FIELDS(m_HeadIconSprite, m_DetailHeadBaseSprite, m_DetailPanelSprite);
    FIELDS(m_TextOulineColor);
}
DESCRIBE(UITutorSystem)
{
    FIELDS(m_BlockLayer, m_BGButton, m_Shown, m_Walls, m_DetailPanel, m_DetailHeadBase, m_DetailHeadIcon, m_DetailText,
           m_TutorFXPrefab, m_DetailLayoutArray, SEARCH_RETRY_COUNT);
    OPTIONAL_FIELDS(canvasResolution, m_DetailEffectFX, m_DetailFX, m_MiniDetailPanel, m_MiniDetailText, m_SoundManager,
                    m_WindowFXPrefab);
    OPERATIONS(BGButtonClicked);
}

Static<bool> UITutorSystem::InTutorMode{false};

static constexpr float DARK = 0.6f, SECONDS_TO_DARK = 0.2f;
static constexpr float BESIDE = 20;            // between a control and its hint
static constexpr Color UNSEEN{0, 0, 0, 0.01f}; // an image with alpha 0 lets touches through
static constexpr double HIDDEN_FOR_GOOD = 1;   // seconds after which the copy of a hidden control is removed

// ---- lessons

void UITutorSystem::BeginLesson() { InTutorMode = m_IsTeaching = true; }
void UITutorSystem::EndLesson() { InTutorMode = m_IsTeaching = false; }

void UITutorSystem::destroyed()
{
    // InTutorMode is static and outlives this object, so a lesson that is cut short must clear it
    // here. The check leaves the flag alone if this object is not the one teaching.
    if (m_IsTeaching) EndLesson();
}

void UITutorSystem::hidden()
{
    DropCopies();
    HideDetailMessage();
}

// ---- the dark

void UITutorSystem::ShowBlockLayer()
{
    // Only the goal: frame() raises the alpha by 3 a second, so a step of 0.02 s adds 0.06 and the
    // layer is dark after about 0.2 s.
    m_Darkness = DARK;
    if (m_BlockLayer->color().a == 0) m_BlockLayer->setColor(UNSEEN); // blocks touches from now on
}

void UITutorSystem::HideBlockLayer()
{
    // The goal must go to 0 as well, or frame() would darken the layer again.
    m_Darkness = 0;
    m_BlockLayer->setColor({0, 0, 0, 0});
}

void UITutorSystem::LightBlockLayer()
{
    m_Darkness = 0;
    // Nothing looks dark now, but touches are still blocked, unlike after HideBlockLayer().
    m_BlockLayer->setColor(UNSEEN);
}

void UITutorSystem::EnableBGButton() { m_BGButton->object().setOn(true); }

void UITutorSystem::DisableBGButton()
{
    m_BGButton->setInteractable(false);
    m_BGButton->object().setOn(false);
}

void UITutorSystem::frame()
{
    const float now = m_BlockLayer->color().a;
    // Only darkening is gradual. When the goal drops, the methods above set the lighter colour
    // themselves.
    if (now < m_Darkness)
        m_BlockLayer->setColor(
            {0, 0, 0, std::min(now + float(clocks().unscaledStep()) * DARK / SECONDS_TO_DARK, m_Darkness)});
    // Keeps the control of the lesson selected: a click beside it clears the selection, and after a touch there is
    // none. A popup over the lesson has a selection of its own.
    UIEventSystem* system = UIEventSystem::current();
    if (!system || !m_Answering || !m_Answering->isActiveAndEnabled() || !m_Answering->isInReach()) return;
    system->firstSelected = &m_Answering->object();
    system->select(&m_Answering->object());
}

// ---- words

void UITutorSystem::SetHeadIconType(int headIndex)
{
    const TutorDetailPanelLayout& look = m_DetailLayoutArray.at(size_t(headIndex));
    m_DetailHeadIcon->setSprite(look.m_HeadIconSprite);
    m_DetailHeadBase->setSprite(look.m_DetailHeadBaseSprite);
    m_DetailPanel->setSprite(look.m_DetailPanelSprite);
    m_DetailText->setOutline(m_DetailText->outline(), look.m_TextOulineColor);
}

void UITutorSystem::ShowDetailMessage(const UIRect* targetObject, TextName<> message)
{
    ShowDetailMessage(targetObject, say(message));
}

void UITutorSystem::ShowDetailMessage(const UIRect* targetObject, const std::string& text)
{
    m_DetailText->setText(text);
    show(m_DetailPanel, true);
    // This effect belongs to a text without a control to point at.
    show(m_DetailFX, !targetObject);
    show(m_DetailEffectFX, false); // ShowPureBlockMessage shows it when a touch anywhere continues
    show(m_MiniDetailPanel, false);
}

// The area of an element of another canvas, relative to the middle of m_Shown.
Rectangle UITutorSystem::OnSheet(const UIRect& target) const
{
    const UIRect& sheet = *UIRect::of(*m_Shown);
    const Rectangle area = target.area();
    // Goes by way of screen pixels, since the two canvases may differ in scale. Corners at (300,
    // 200) and (500, 260) on a sheet centred at (400, 300) give {-100, -100, 200, 60}. The minimum
    // and the absolute value keep the size positive whichever corner comes out lower.
    Vector2 low{0, 0}, high{0, 0};
    UICanvas::toLocal(sheet, UICanvas::toScreen(target, {area.x, area.y}), low);
    UICanvas::toLocal(sheet, UICanvas::toScreen(target, {area.x + area.width, area.y + area.height}), high);
    const Vector2 corner = glm::min(low, high) - sheet.area().center(), size = glm::abs(high - low);
    return {corner.x, corner.y, size.x, size.y};
}

void UITutorSystem::ShowMiniDetailMessage(const UIRect* targetObject, TextName<> message, bool showOnLeft)
{
    // The small panel is optional in the layout; without it the short form shows no text.
    if (!m_MiniDetailPanel) return;
    m_MiniDetailText->setText(say(message));
    show(m_MiniDetailPanel, true);
    UIRect& box = *m_MiniDetailPanel;
    box.setAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
    box.setPivot({0.5f, 0.5f});
    // Without a target the box stays in the middle of the screen.
    Vector2 place{0, 0};
    if (targetObject) {
        const Rectangle target = OnSheet(*targetObject);
        const Vector2 middle = target.center(), screen = UIRect::of(*m_Shown)->size();
        // With canvasResolution set, the position of the control decides and showOnLeft is
        // ignored: a control in the right half gets its hint on the left.
        const bool isLeft = canvasResolution ? middle.x > 0.5f : showOnLeft;
        // `way` is the distance between the two middles, `room` how far the box may be from the
        // middle of the screen. For a control of 200 x 80, a box of 400 x 100 and a screen of 1280
        // x 720, they are (320, 110) and (430, 300). A control at x = 200 with the hint on its
        // left puts the box at -120, which fits; on its right it would be at 520, so the box goes
        // over or under the control.
        const Vector2 way = (Vector2(target.width, target.height) + box.size()) / 2.0f + BESIDE,
                      room = (screen - box.size()) / 2.0f - BESIDE / 2;
        place = {isLeft ? middle.x - way.x : middle.x + way.x, middle.y};
        // No room beside a control that is as wide as the screen: then over or under it.
        if (std::abs(place.x) > room.x) place = {middle.x, middle.y > 0 ? middle.y - way.y : middle.y + way.y};
        place = glm::clamp(place, -room, room);
    }
    box.setAnchoredPosition(place);
    show(m_DetailPanel, false);
    show(m_DetailFX, false);
}

void UITutorSystem::HideDetailMessage()
{
    show(m_DetailPanel, false);
    show(m_MiniDetailPanel, false);
}

void UITutorSystem::ShowMessage(const UIRect* target, TextName<> message, bool miniForm, bool showOnLeft)
{
    if (miniForm)
        ShowMiniDetailMessage(target, message, showOnLeft);
    else
        ShowDetailMessage(target, message);
}

// ---- copies

static void stand(UIRect& rect, const Rectangle& place)
{
    // Places are measured from the middle of the sheet, so with anchors and pivot there the centre
    // of the rectangle is the position: {100, -50, 200, 100} stands at (200, 0).
    rect.setAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
    rect.setPivot({0.5f, 0.5f});
    rect.setSize({place.width, place.height});
    rect.setAnchoredPosition(place.center());
}

// Some buttons are transparent and cover their parent, which has the picture. Then that is what the copy must show.
static UIRect& pictureOf(UIRect& control)
{
    const auto* sheet = control.object().get<UIImage>();
    SceneObject* card = control.object().parent();
    UIRect* whole = card ? UIRect::of(*card) : nullptr;
    return sheet && sheet->color().a == 0 && whole && whole->size() == control.size() ? *whole : control;
}

SceneObject& UITutorSystem::MakeCopy(UIRect& target, bool isPressable, const UIRect* pointerTemplate)
{
    // Makes the parts that all copies share; the callers add the button or toggle. Only a
    // pressable copy catches the pointer. The copy must be entered in m_Copies, because
    // FollowTargets(), Answer() and DropCopies() find it there.
    SceneObject& copy = SceneObject::make(target.object().name(), m_Shown.get());
    UIRect& rect = copy.add<UIRect>();
    UIMirror& picture = copy.add<UIMirror>();
    picture.show(&pictureOf(target));
    picture.setCatchesPointer(isPressable);
    const Rectangle place = OnSheet(target);
    stand(rect, place);
    UIRect& pointer = SceneObject::copy(pointerTemplate ? *pointerTemplate : *m_TutorFXPrefab, copy);
    // The pointing hand comes from the side with more room.
    const bool isLow = place.center().y < 0;
    if (SceneObject* hand = pointer.object().findChild("FromAbove")) hand->setOn(isLow);
    if (SceneObject* hand = pointer.object().findChild("FromBelow")) hand->setOn(!isLow);
    m_Copies.push_back({&rect, &target});
    return copy;
}

UIRect& UITutorSystem::DuplicateTargetUI(UIRect& target) { return *UIRect::of(MakeCopy(target, false)); }

UIButton& UITutorSystem::DuplicateTargetUIButton(UIButton& target, bool attachEvent)
{
    UIButton& copy = MakeCopy(*UIRect::of(target.object()), true).add<UIButton>();
    if (attachEvent)
        copy.onClick->add(this, [real = Ref(&target)] {
            // The real button may disappear while its copy is still shown, so it is checked at the
            // time of the press.
            if (real && real->onClick) real->onClick->raiseGuarded();
        });
    // A copy serves for one press and then removes itself.
    copy.onClick->add(this, [own = Ref(&copy)] { own->object().destroy(); });
    return copy;
}

// The copy is in no toggle group, so the real tabs don't change until their screen changes them.
UIToggle& UITutorSystem::DuplicateTargetUIToggle(UIToggle& target, bool attachEvent)
{
    UIToggle& copy = MakeCopy(*UIRect::of(target.object()), true).add<UIToggle>();
    // The copy starts in the state of the real toggle, so that a press reports the opposite state.
    copy.setOnQuietly(target.isOn());
    if (attachEvent)
        copy.onChange->add(this, [real = Ref(&target)](bool isOn) {
            if (real && real->onChange) real->onChange->raiseGuarded(isOn);
        });
    copy.onChange->add(this, [own = Ref(&copy)](bool) { own->object().destroy(); });
    return copy;
}

// Moves copies along with their controls, such as rows of a list, and removes those whose control has disappeared.
void UITutorSystem::FollowTargets()
{
    for (Copy& one : m_Copies) {
        // A copy that is already marked may still be in the list; it must be neither moved nor
        // destroyed again.
        if (!one.copy || one.copy->isMarked()) continue;
        if (one.target && one.target->object().isActive()) {
            one.hiddenSince = 0;
            const Rectangle place = OnSheet(*one.target);
            stand(*one.copy, place);
            // With a window open, the gap has to move along with the control.
            if (m_Walls.front()->object().isOn()) PlaceWalls(place);
            continue;
        }
        // 0 means that the control was visible last time. If it hides at 12.0 and is back at 12.6,
        // the time is cleared and the copy stays; if it is still hidden after 13.0, the copy goes.
        // A control that was destroyed takes its copy along at once.
        if (one.hiddenSince == 0) one.hiddenSince = clocks().real();
        if (!one.target || clocks().real() - one.hiddenSince > HIDDEN_FOR_GOOD) one.copy->object().destroy();
    }
    std::erase_if(m_Copies, [](const Copy& one) { return !one.copy; });
}

void UITutorSystem::DropCopies()
{
    for (const Copy& one : m_Copies)
        if (one.copy) one.copy->object().destroy();
    m_Copies.clear();
    for (const Ref<UIRect>& wall : m_Walls) show(wall, false);
    // OpenWindow() turned this layer off in favour of the walls. Its colour still decides whether
    // it is dark or blocks touches.
    show(m_BlockLayer, true);
    m_Answering = nullptr;
}

void UITutorSystem::OpenWindow(UIControl& target)
{
    // Here the copy only carries the frame effect and lets FollowTargets() track the control.
    // Touches in the gap reach the real control, so neither the block layer nor the background
    // button may cover it.
    UIRect& rect = *UIRect::of(target.object());
    SceneObject& copy = MakeCopy(rect, false, m_WindowFXPrefab.get());
    copy.get<UIMirror>()->show(nullptr); // the real control is visible, so the copy shows nothing
    show(m_BlockLayer, false);           // the walls are as dark
    show(m_BGButton, false);
    // Takes the goal rather than the present alpha, so the walls have their full darkness at once.
    const Color dark{0, 0, 0, m_Darkness};
    for (const Ref<UIRect>& wall : m_Walls) {
        show(wall, true);
        wall->object().get<UIImage>()->setColor(dark);
    }
    // The first child is the effect that MakeCopy() put into the copy.
    if (SceneObject* corners = copy.child(0)->findChild("Corners")) corners->get<UIImage>()->setColor(dark);
    PlaceWalls(OnSheet(rect));
}

void UITutorSystem::PlaceWalls(const Rectangle& window)
{
    // The first two walls take the full height at the left and right, the others only the width of
    // the window below and above it. They don't overlap, since overlapping parts would look
    // darker. On a sheet of 1000 x 600, the window {100, -50, 200, 100} gets a left wall 600 wide,
    // a right one 200 wide, and two of height 250. A window that sticks out gives a wall of size
    // 0, not a negative one.
    const Vector2 edge = UIRect::of(*m_Shown)->size() / 2.0f;
    const float right = window.x + window.width, top = window.y + window.height;
    stand(*m_Walls[0], {-edge.x, -edge.y, std::max(window.x + edge.x, 0.0f), edge.y * 2});
    stand(*m_Walls[1], {right, -edge.y, std::max(edge.x - right, 0.0f), edge.y * 2});
    stand(*m_Walls[2], {window.x, -edge.y, window.width, std::max(window.y + edge.y, 0.0f)});
    stand(*m_Walls[3], {window.x, top, window.width, std::max(edge.y - top, 0.0f)});
}

void UITutorSystem::Answer(const UIControl& target)
{
    // Takes the real control and presses its copy, provided that the lesson is waiting for that
    // very copy. While ShowPureBlockMessage() waits, m_Answering is the background button, which
    // is in no pair, so nothing happens.
    if (!m_Answering || !m_Answering->isInReach()) return;
    SceneObject& answering = m_Answering->object();
    const bool isMeant = std::ranges::any_of(m_Copies, [&](const Copy& one) {
        return one.copy && one.target && &one.copy->object() == &answering && &one.target->object() == &target.object();
    });
    KeyEvent press;
    if (isMeant) sendTo(&answering, &ISubmit::OnSubmit, press);
}

// ---- until the player has answered

Task UITutorSystem::WaitForPress(TextName<> message, Ref<UIControl> copy, std::shared_ptr<bool> isPressed)
{
    // From here on frame() keeps the copy selected. A press removes the copy as well, so the loop
    // watches both, and only the flag tells a press from a control that has gone.
    m_Answering = copy;
    while (!*isPressed && copy) co_await nextFrame();
    if (!*isPressed) Log::error("The control of lesson text " + std::to_string(message.number) + " has gone");
    HideDetailMessage();
}

static auto& pressOf(UIButton& button) { return *button.onClick; }
static auto& pressOf(UIToggle& toggle) { return *toggle.onChange; }

template<class Control>
Task UITutorSystem::ShowMessageWithTarget(TextName<> message, Ref<Control> target, bool miniForm, bool showOnLeft)
{
    if (!target) {
        Log::error("Lesson text " + std::to_string(message.number) + " has no control to point at");
        co_return;
    }
    ShowMessage(UIRect::of(target->object()), message, miniForm, showOnLeft);
    // Shared by this task and the handler on the copy, as either may end before the other.
    const auto isPressed = std::make_shared<bool>(false);
    Control* copy;
    if constexpr (std::same_as<Control, UIButton>)
        copy = &DuplicateTargetUIButton(*target, true);
    else
        copy = &DuplicateTargetUIToggle(*target, true);
    // Takes any arguments, because a toggle passes its new state and a button passes nothing.
    pressOf(*copy).add([isPressed](auto...) { *isPressed = true; });
    co_await WaitForPress(message, copy, isPressed);
}

Task UITutorSystem::ShowBlockMessageWithTargetButton(TextName<> message, Ref<UIButton> targetButton, bool miniForm,
                                                     bool showOnLeft)
{
    return ShowMessageWithTarget(message, std::move(targetButton), miniForm, showOnLeft);
}

Task UITutorSystem::ShowBlockMessageWithTargetToggle(TextName<> message, Ref<UIToggle> targetToggle, bool miniForm,
                                                     bool showOnLeft)
{
    return ShowMessageWithTarget(message, std::move(targetToggle), miniForm, showOnLeft);
}

// Without a control to point at, touches count only after half a second, so that fast players see who speaks.
Task UITutorSystem::ShowPureBlockMessage(TextName<> message, Ref<UIRect> fxLocation, bool miniForm, bool showOnLeft)
{
    constexpr double TIME_TO_SEE = 0.5;
    // The button is switched on at once but can't be pressed until the text has been shown and any
    // waiting time is over.
    m_BGButton->setInteractable(false);
    EnableBGButton();
    ShowMessage(fxLocation.get(), message, miniForm, showOnLeft);
    Ref<SceneObject> copy;
    if (!fxLocation) {
        co_await seconds(TIME_TO_SEE);
    } else if (auto* button = fxLocation->object().get<UIButton>()) {
        // The handler of the real button isn't attached: pressing the copy only continues the
        // lesson, like a touch elsewhere.
        UIButton& shown = DuplicateTargetUIButton(*button, false);
        shown.onClick->add(this, &UITutorSystem::BGButtonClicked);
        copy = &shown.object();
    } else {
        copy = &DuplicateTargetUI(*fxLocation).object();
    }
    // Cleared only now, just before the button accepts touches, so that an earlier click can't end
    // the wait.
    m_BGClicked = false;
    m_BGButton->setInteractable(true);
    if (!fxLocation) show(m_DetailEffectFX, true);
    m_Answering = m_BGButton;
    while (!m_BGClicked) co_await nextFrame();
    // A touch beside the copy leaves it standing, so it is removed here. The background button
    // stays on until DisableBGButton() or OpenWindow() hides it.
    if (copy) copy->destroy();
    HideDetailMessage();
}
