#pragma once
#include "engine/object/component.h"
#include "engine/physics/contact.h"

class SceneObject;
class SkillInfo;

// An item on the ground. A player's unit that walks over it gets its effect, which is a skill.
class ItemOnFloor : public Component, public IContactHandler {
public:
    Ref<SceneObject> unlockPrefab; // what one sees of it then
    Ref<SkillInfo> PrizeSkillInfo;
    int PrizeSkilllevel = 1;

    bool Claimed() const { return claimed; }

protected:
    void contactBegan(const Contact& contact) override;

private:
    bool claimed = false;

    DESCRIBED(ItemOnFloor, Component)
};
