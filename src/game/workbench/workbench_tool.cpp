#include "engine/scene/content.h"
#include "engine/ui/toggle.h"
#include "game/workbench/workbench.h"

// A toggle of the workbench. While it is on, a component of the given kind runs on the picked thing. It enables an
// existing one there or on a parent, else it adds one, unless the thing lacks a component that it needs.
class WorkbenchTool : public Component, public IAuthoredCheck {
public:
    std::string whatIsWrong() const override;

protected:
    void started() override;

private:
    void Follow();

    std::string m_Component;
    Ref<Component> m_AtWork;
    bool m_IsMade = false;

    DESCRIBED(WorkbenchTool, Component)
};

DESCRIBE(WorkbenchTool)
{
    FIELDS(m_Component);
    NEEDS(UIToggle);
}

std::string WorkbenchTool::whatIsWrong() const
{
    const Type* kind = Type::find(m_Component);
    return kind && kind->isA(Component::type()) ? "" : "there is no component " + m_Component;
}

void WorkbenchTool::started()
{
    get<UIToggle>()->onChange->add(this, [this](bool) { Follow(); });
    Workbench::live()->onPicked.add(this, &WorkbenchTool::Follow);
    Follow();
}

void WorkbenchTool::Follow()
{
    if (m_AtWork && m_IsMade) m_AtWork->destroy();
    if (m_AtWork) m_AtWork->setEnabled(false);
    m_AtWork = nullptr;
    SceneObject* picked = Workbench::live()->Picked();
    if (!picked || !get<UIToggle>()->isOn()) return;

    const Type& kind = *Type::find(m_Component);
    for (const SceneObject* at = picked; at && !m_AtWork; at = at->parent())
        for (Component* component : at->components())
            if (component->concreteType().isA(kind)) m_AtWork = component;
    m_IsMade = !m_AtWork;
    if (m_IsMade) {
        const std::vector<Component*> present = picked->components();
        for (const Type& (*needed)() : kind.needs())
            if (std::none_of(present.begin(), present.end(),
                             [&](const Component* one) { return one->concreteType().isA(needed()); }))
                return;
        m_AtWork = &picked->add(kind);
    }
    m_AtWork->setEnabled(true);
}
