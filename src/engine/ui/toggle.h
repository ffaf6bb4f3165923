#pragma once
#include "engine/ui/control.h"

// Of its toggles at most one is on.
class UIToggleGroup : public Component {
public:
    // Whether a press can turn the one that is on off.
    bool allowsNone = false;

    class UIToggle* lit() const;
    std::vector<class UIToggle*> members() const; // hidden ones too

private:
    DESCRIBED(UIToggleGroup, Component)
};

// On or off, alone or as one of a group: switches, tabs, choices.
class UIToggle : public UIControl, public IPointerClick, public ISubmit {
public:
    ~UIToggle() override;

    bool isOn() const { return m_On; }
    // Tells at once, inside the call, when this changes something. In a group all states change first; then those that
    // went off tell, and last the one that went on.
    void setOn(bool on);
    void setOnQuietly(bool on);

    UIToggleGroup* group() const { return m_Group.get(); }
    // One that joins while another is on goes off without telling.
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
    size_t m_Place = 0; // among all toggles

    DESCRIBED(UIToggle, UIControl)
};
