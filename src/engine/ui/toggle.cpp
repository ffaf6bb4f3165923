/*
 * Switches toggles on and off, alone or in groups, and tells listeners about it. A group keeps no
 * list of its own: it searches s_Toggles, the list of all toggles, for those that point to it.
 * Presses and code alike go through change(), which sets all states first and then refreshes the
 * looks; setOn() adds the events, setOnQuietly() leaves them out.
 */
#include "engine/ui/toggle.h"

#include "engine/input/input.h"

DESCRIBE_AS(UIToggleGroup, "ToggleGroup", __COUNTER__) { FIELDS(allowsNone); }
DESCRIBE_AS(UIToggle, "Toggle", __COUNTER__)
{
    FIELD_NAMED(on, m_On);
    OPTIONAL_FIELD_NAMED(group, m_Group);
    OPTIONAL_FIELD_NAMED(mark, m_Mark);
    OPTIONAL_FIELDS(onChange);
}

// Groups also include toggles that are hidden or were never shown.
static std::vector<UIToggle*> s_Toggles;

void UIToggle::joined()
{
    // The place is remembered so that the destructor can find this entry without a search.
    m_Place = s_Toggles.size();
    s_Toggles.push_back(this);
}

UIToggle::~UIToggle()
{
    // The last entry fills the gap and must learn its new place. This changes the order of the
    // list, so members() promises none.
    s_Toggles[m_Place] = s_Toggles.back();
    s_Toggles[m_Place]->m_Place = m_Place;
    s_Toggles.pop_back();
}

std::vector<UIToggle*> UIToggleGroup::members() const
{
    std::vector<UIToggle*> members;
    for (UIToggle* toggle : s_Toggles)
        if (toggle->m_Group == this && !toggle->isMarked() && !toggle->object().isTemplate()) members.push_back(toggle);
    return members;
}

UIToggle* UIToggleGroup::lit() const
{
    for (UIToggle* toggle : members())
        if (toggle->m_On) return toggle;
    return nullptr;
}

void UIToggle::created()
{
    if (!m_On || !m_Group) return;
    // Of several toggles described as on, the first one created stays on: it finds no other
    // created yet, and the later ones find it.
    for (UIToggle* other : m_Group->members())
        if (other != this && other->m_On && other->isCreated()) m_On = false;
}

// A copy leaves a group that was not copied with it, so that it can't switch the original tabs.
void UIToggle::copiedFrom(const Component& source)
{
    if (m_Group == static_cast<const UIToggle&>(source).m_Group) m_Group = nullptr;
}

void UIToggle::setGroup(UIToggleGroup* group)
{
    if (m_Group == group) return;
    m_Group = nullptr;
    // Asked before joining, because a lit toggle inside the group could be given itself as the
    // answer.
    if (group && m_On && group->lit()) setOnQuietly(false);
    m_Group = group;
}

void UIToggle::ApplyLook(Look look)
{
    UIControl::ApplyLook(look);
    if (UIElement* element = target()) element->setLit(m_On);
    if (m_Mark) m_Mark->setOn(m_On);
}

// All toggles that have changed, this one last.
std::vector<UIToggle*> UIToggle::change(bool on)
{
    std::vector<UIToggle*> changed;
    if (m_On == on) return changed;
    if (on && m_Group)
        for (UIToggle* other : m_Group->members())
            if (other->m_On) changed.push_back(other);
    changed.push_back(this);
    for (UIToggle* toggle : changed) {
        // With A on, switching on B gives the list A, B: A goes off and B goes on before any look
        // or handler runs.
        toggle->m_On = toggle == this && on;
        ++toggle->m_Changes;
    }
    for (UIToggle* toggle : changed) toggle->ApplyLook(toggle->look());
    return changed;
}

void UIToggle::setOnQuietly(bool on) { change(on); }

void UIToggle::setOn(bool on)
{
    struct Notice {
        Ref<UIToggle> toggle;
        uint32_t change;
    };
    std::vector<Notice> notices;
    for (UIToggle* toggle : change(on)) notices.push_back({toggle, toggle->m_Changes});
    // A handler may switch toggles again; outdated events are left out.
    for (const Notice& notice : notices) {
        // If A's handler switches A on again, B's count moves from 1 to 2, so the waiting notice
        // for B no longer fits and is dropped.
        if (!notice.toggle || notice.toggle->m_Changes != notice.change) continue;
        // The copied pointer keeps the event alive while its handlers run.
        if (const auto event = notice.toggle->onChange) event->raiseGuarded(notice.toggle->m_On);
    }
}

void UIToggle::press()
{
    // Only presses are held back here; setOn(false) can still leave a group with none on.
    if (m_On && m_Group && !m_Group->allowsNone) return;
    setOn(!m_On);
}

void UIToggle::OnPointerClick(PointerEvent& event)
{
    if (event.id != MOUSE_RIGHT && event.id != MOUSE_MIDDLE && isInteractable()) press();
}

void UIToggle::OnSubmit(KeyEvent& event)
{
    if (!isInteractable()) return;
    event.isUsed = true;
    press();
}
