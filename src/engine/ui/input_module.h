#pragma once
#include "engine/ui/event_system.h"

#include <map>

struct PointerStep;

// Turns what the devices report into events of the interface. The event system asks its modules in their order which
// one wants to work; that one gets `Process` in each frame.
class UIInputModule : public Component {
public:
    virtual bool IsModuleSupported() { return true; }
    virtual bool ShouldActivateModule() { return isActiveAndEnabled(); }
    virtual void ActivateModule() {}
    virtual void DeactivateModule() { clearSelection(); }
    virtual void UpdateModule() {}
    virtual void Process() = 0;

    // Every press ends with "up" and "end drag", without a click or a drop.
    void letGoOfAll();
    bool isPointerOver(int pointer) const;
    bool isHeld(const SceneObject& object) const;

protected:
    UIEventSystem& system() const { return *object().get<UIEventSystem>(); }

    const std::map<int, PointerEvent>& pointers() const { return m_Pointers; }
    PointerEvent& pointer(int id) { return m_Pointers.try_emplace(id, PointerEvent{.id = id}).first->second; }

    // One thing that a pointer did. A finger leaves the screen with its release.
    void take(const PointerStep& step);
    // Comes first in each frame: fingers that hold a hidden object let go of it.
    void letGoOfHidden();
    // Selects or deselects; runs after "down" and before any click.
    virtual void OnPress(SceneObject& pressed, PointerEvent& event)
    {
        (void)pressed;
        (void)event;
    }

    void scroll(PointerEvent& pointer, const Vector2& amount);
    void clearSelection() { system().select(nullptr); }
    // Tells the selected object of the frame; true when it uses the keys itself, as a field does.
    bool updateSelected();
    // The same. Then sends moves, submit and cancel, which are read from these axes and buttons of the input.
    void processKeys(const std::string& horizontal, const std::string& vertical, const std::string& submit,
                     const std::string& cancel, float movesPerSecond);

private:
    void look(PointerEvent& pointer);
    void enter(PointerEvent& pointer, SceneObject* object);
    void press(PointerEvent& pointer);
    void move(PointerEvent& pointer);
    void release(PointerEvent& pointer, bool mayClick);
    void deselectAt(PointerEvent& pointer);
    bool isSelectionHeld(const PointerEvent& except) const;

    std::map<int, PointerEvent> m_Pointers;
    double m_NextMove = 0;

    DESCRIBED(UIInputModule, Component)
};

// Mouse and keys. The right and the middle button count as further pointers.
class UIMouseModule : public UIInputModule {
public:
    std::string horizontalAxis = "Horizontal";
    std::string verticalAxis = "Vertical";
    std::string submitButton = "Submit";
    std::string cancelButton = "Cancel";
    float movesPerSecond = 10; // while a stick or key is held

    bool IsModuleSupported() override;
    bool ShouldActivateModule() override;
    void ActivateModule() override;
    void Process() override;

private:
    DESCRIBED(UIMouseModule, UIInputModule)
};

// Fingers. Without a touch screen the left mouse button stands in for one.
class UITouchModule : public UIInputModule {
public:
    bool worksWithoutTouch = true;

    bool IsModuleSupported() override;
    bool ShouldActivateModule() override;
    void Process() override;

private:
    DESCRIBED(UITouchModule, UIInputModule)
};
