#include "game/battle/hud/panels/skill_name_anim.h"

#include "engine/animation/clip_player.h"
#include "engine/render/texture.h"
#include "engine/ui/image.h"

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
