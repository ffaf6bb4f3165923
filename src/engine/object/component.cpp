/*
 * Switches, destroys and runs tasks for a component by passing the work to the current world.
 */
#include "engine/object/component.h"

#include "engine/object/world.h"

DESCRIBE(Component) { OPERATIONS(setEnabled); }

void Component::setEnabled(bool enabled)
{
    if (m_Enabled == enabled) return;
    m_Enabled = enabled;
    // Before creation only the switch is stored; no callback runs.
    if (!m_Created) return;
    if (enabled)
        World::current().callEnabled(*this);
    else
        World::current().callDisabled(*this);
}

bool Component::isActiveAndEnabled() const { return m_Enabled && m_Object->m_Active && !isMarked(); }

void Component::destroy()
{
    if (isMarked()) return;
    // Marked first, so a repeated call returns above and the component is queued only once.
    m_Marked = true;
    if (m_Object->isTemplate() && !World::exists()) return;
    World::current().sleep(*this);
    World::current().m_DoomedComponents.push_back(this);
}

TaskHandle Component::start(Task task) { return World::current().tasks().start(*this, std::move(task)); }

void Component::stop(const TaskHandle& task) { World::current().tasks().stop(task.task()); }

void Component::stopAllTasks()
{
    // Empties the list first, so stopping a task cannot disturb the loop.
    for (const auto& task : std::exchange(m_Tasks, {})) World::current().tasks().stop(task);
}

std::string Component::pathText() const { return m_Object->path() + " (" + std::string(m_Type->name()) + ")"; }
