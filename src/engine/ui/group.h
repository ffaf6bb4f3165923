#pragma once
#include "engine/object/component.h"

class SceneObject;

// Fades everything below it and decides whether controls below it can be used. Groups can be nested.
class UIGroup : public Component {
public:
    ~UIGroup() override;

    float alpha() const { return m_Alpha; }
    void setAlpha(float alpha);
    bool isInteractable() const { return m_Interactable; }
    void setInteractable(bool interactable);

    // Of this object and all above it.
    static bool interactableAt(const SceneObject& object);
    // Tells the controls at and below an object that this may have changed.
    static void tellBelow(const SceneObject& object);

    void fieldsWritten() override;

protected:
    void joined() override;
    void enabled() override { fieldsWritten(); }
    void disabled() override { fieldsWritten(); }

private:
    float m_Alpha = 1;
    bool m_Interactable = true;
    bool m_Told = true; // what the controls below were told last

    DESCRIBED(UIGroup, Component)
};
