/*
 * Keeps a list of enabled event systems and runs the front one, so that the next takes over when
 * it is disabled. A run updates the input modules on its object, chooses the active one and lets
 * only that one process input. A module is told to let go of everything before it is deactivated,
 * and also on a pause or loss of focus.
 */
#include "engine/ui/event_system.h"

#include "engine/ui/input_module.h"

DESCRIBE_AS(UIEventSystem, "EventSystem", __COUNTER__)
{
    OPTIONAL_FIELDS(firstSelected);
    FIELDS(sendsKeys, dragThreshold);
}

static std::vector<UIEventSystem*> s_Systems;

UIEventSystem* UIEventSystem::current() { return s_Systems.empty() ? nullptr : s_Systems.front(); }

void UIEventSystem::enabled() { s_Systems.push_back(this); }

void UIEventSystem::disabled()
{
    if (current() == this && m_Active) {
        m_Active->letGoOfAll();
        m_Active->DeactivateModule();
        m_Active = nullptr;
    }
    std::erase(s_Systems, this);
}

void UIEventSystem::paused(bool paused)
{
    if (paused && m_Active) m_Active->letGoOfAll();
}

void UIEventSystem::focused(bool focused)
{
    if (!focused && m_Active) m_Active->letGoOfAll();
}

void UIEventSystem::select(SceneObject* object)
{
    if (m_Selecting || m_KeepsSelection || object == m_Selected) return;
    m_Selecting = true; // handlers of the two events cannot change what is under way
    // The former object gets its event while m_Selected still names it; the new one is stored
    // before it hears of its selection.
    sendEndTo(m_Selected.get(), &IDeselect::OnDeselect);
    m_Selected = object;
    sendTo(object, &ISelect::OnSelect);
    m_Selecting = false;
}

bool UIEventSystem::isPointerOver(int pointer) const { return m_Active && m_Active->isPointerOver(pointer); }

void UIEventSystem::process()
{
    if (UIEventSystem* system = current()) system->run();
}

void UIEventSystem::run()
{
    m_Modules.clear();
    for (UIInputModule* module : object().getAll<UIInputModule>())
        if (module->isActiveAndEnabled()) m_Modules.push_back(module);

    // Module code runs in the loops below, so they walk a copy that stays the same if m_Modules
    // changes. Each Ref is tested again, as an earlier module may have destroyed a later one.
    const std::vector<Ref<UIInputModule>> modules = m_Modules;
    const bool sentKeys = sendsKeys;
    for (const Ref<UIInputModule>& module : modules)
        if (module) module->UpdateModule();

    // The active module stays while it is enabled, unless a supported one asks to be activated;
    // the first to ask wins.
    Ref<UIInputModule> next = m_Active && m_Active->isActiveAndEnabled() ? m_Active : nullptr;
    for (const Ref<UIInputModule>& module : modules)
        if (module && module->IsModuleSupported() && module->ShouldActivateModule()) {
            next = module;
            break;
        }
    if (next != m_Active) {
        if (m_Active) {
            m_Active->letGoOfAll();
            m_Active->DeactivateModule();
        }
        m_Active = next;
        if (m_Active) m_Active->ActivateModule();
    }
    if (m_Active) m_Active->Process();
    // Only a value that was true before the modules ran is restored, so keys switched off by other
    // code stay off.
    if (sentKeys) sendsKeys = true; // a module may keep them from the others, for this frame only
}
