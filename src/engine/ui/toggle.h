#pragma once
#include "engine/ui/control.h"

// Keeps at most one of its toggles on.
class UIToggleGroup : public Component {
public:
    // Whether a press can switch off the toggle that is on.
    bool allowsNone = false;

    class UIToggle* lit() const;
    std::vector<class UIToggle*> members() const; // includes hidden ones

private:
    DESCRIBED(UIToggleGroup, Component)
};

// A switch, alone or in a group: settings, tabs, choices.
class UIToggle : public UIControl, public IPointerClick, public ISubmit {
public:
    ~UIToggle() override;

    bool isOn() const { return m_On; }
    // Raises its event at once if this changes the state. In a group all toggles change first; then those that went off
    // raise theirs, and the one that went on comes last.
    void setOn(bool on);
    void setOnQuietly(bool on);

    UIToggleGroup* group() const { return m_Group.get(); }
    // If another toggle of the group is on, this one goes off without an event.
    void setGroup(UIToggleGroup* group);

    std::shared_ptr<Event<bool>> onChange = std::make_shared<Event<bool>>();

    void OnPointerClick(PointerEvent& event) override;
    void OnSubmit(KeyEvent& event) override;

protected:
    void joined() override;
    void created() override;
    void copiedFrom(const Component& source) override;
    void ApplyLook(Look look) override;

private:
    friend class UIToggleGroup;
    void press();
    std::vector<UIToggle*> change(bool on);

    bool m_On = false;
    Ref<UIToggleGroup> m_Group;
    Ref<SceneObject> m_Mark; // shown while on
    uint32_t m_Changes = 0;
    size_t m_Place = 0; // in the list of all toggles

    DESCRIBED(UIToggle, UIControl)
};
