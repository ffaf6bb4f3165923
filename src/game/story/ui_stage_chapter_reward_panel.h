#pragma once
#include "engine/math/vector.h"
#include "engine/object/component.h"

class ClipPlayer;
class Material;
class Renderer;
class SoundSource;
class UIInvItemSlot;
struct ResourceData;

// A ball with something in it. It trembles before it opens, or opens at once.
class DrawEggEffectSlot : public Component {
public:
    static constexpr int TREMBLES = 1; // any other mode opens at once

    void Fill(const ResourceData& item, int material); // a material that isn't there changes nothing
    void Prepare(int mode);                            // closed and still
    void Animate();
    void HideDisplay();
    // Moves there in `delay` seconds, then hides.
    void MoveTo(const Vector3& target, float delay);

private:
    void ShowInvItem();
    Task Move(Vector3 target, float delay);

    Ref<ClipPlayer> m_ModelAnimation; // "move" and "move2"
    std::vector<Ref<Renderer>> m_BallRenderer;
    std::vector<Ref<Material>> m_BallMaterials;
    Ref<SceneObject> m_ParticleEffect1, m_ParticleEffect2;
    Ref<UIInvItemSlot> m_InvItem;
    int m_Mode = 0;

    DESCRIBED(DrawEggEffectSlot, Component)
};

// One reward, out of its ball.
class UIStageChapterRewardPanel : public Component {
public:
    void SetDisplayResource(const ResourceData& itemRec, int index);

private:
    Task Reveal();

    Ref<DrawEggEffectSlot> m_EggSlot;
    Ref<SoundSource> m_EggStartSound, m_EggBreakSound;

    DESCRIBED(UIStageChapterRewardPanel, Component)
};
