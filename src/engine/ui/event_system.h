#pragma once
#include "engine/ui/pointer.h"

class UIInputModule;

// Knows which object is selected and lets one of its input modules, components beside it, turn fingers, mouse and keys
// into events. The first one that is alive serves the whole game; another one that comes with an added scene stays
// idle.
class UIEventSystem : public Component {
public:
    static UIEventSystem* current();

    SceneObject* selected() const { return m_Selected.get(); }
    // None clears the selection. The former object hears of it first.
    void select(SceneObject* object);
    // Chosen when keys begin to be used.
    Ref<SceneObject> firstSelected;
    bool sendsKeys = true;  // moves, submit and cancel, to the selected object
    int dragThreshold = 10; // pixels

    UIInputModule* activeModule() const { return m_Active.get(); }
    const std::vector<Ref<UIInputModule>>& modules() const { return m_Modules; }
    // Whether there is an element of the interface under a pointer: a finger's number, or MOUSE_LEFT and so on.
    bool isPointerOver(int pointer = -1) const;

    // The frame loop calls it after the devices were read.
    static void process();

protected:
    void enabled() override;
    void disabled() override;
    void paused(bool paused) override;
    void focused(bool focused) override;

private:
    friend class UIInputModule;
    void run();

    Ref<SceneObject> m_Selected;
    std::vector<Ref<UIInputModule>> m_Modules;
    Ref<UIInputModule> m_Active;
    bool m_Selecting = false;
    bool m_KeepsSelection = false; // while another finger does something beside the object that one holds

    DESCRIBED(UIEventSystem, Component)
};
