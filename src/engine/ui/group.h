#pragma once
#include "engine/object/component.h"

class SceneObject;

// Fades everything below it, and says whether controls below it can be used. Groups inside groups add up.
class UIGroup : public Component {
public:
    ~UIGroup() override;

    float alpha() const { return m_Alpha; }
    void setAlpha(float alpha);
    bool isInteractable() const { return m_Interactable; }
    void setInteractable(bool interactable);

    // Of this object and all above it.
    static bool interactableAt(const SceneObject& object);
    // Controls at or below an object find out whether they can still be used.
    static void tellBelow(const SceneObject& object);

    void fieldsWritten() override;

protected:
    void joined() override;
    void enabled() override { fieldsWritten(); }
    void disabled() override { fieldsWritten(); }

private:
    float m_Alpha = 1;
    bool m_Interactable = true;
    bool m_Told = true; // what the controls below heard last

    DESCRIBED(UIGroup, Component)
};
