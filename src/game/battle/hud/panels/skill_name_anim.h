#pragma once
#include "engine/object/component.h"

class ClipPlayer;
class Texture;
class UIPicture;

// Moves the name of a skill, drawn as a picture, over the screen.
class SkillNameAnim : public Component {
public:
    void setTexture(Texture* texture);
    void PlayAnim(bool hori); // across, or downwards

private:
    Ref<UIPicture> m_Picture;
    Ref<ClipPlayer> m_Animation;

    DESCRIBED(SkillNameAnim, Component)
};
