#include "engine/animation/clip_player.h"
#include "engine/object/component.h"
#include "engine/render/texture.h"
#include "engine/ui/image.h"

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

DESCRIBE(SkillNameAnim) { FIELDS(m_Picture, m_Animation); }

// Unscaled, the picture is one unit large.
void SkillNameAnim::setTexture(Texture* texture)
{
    m_Picture->setTexture(texture);
    if (texture)
        object().setLocalScale({2 * float(texture->width()), 2 * float(texture->height()), object().localScale().z});
}

void SkillNameAnim::PlayAnim(bool hori)
{
    m_Animation->stop();
    m_Animation->play(hori ? "skillNameH" : "skillNameV");
}
