#pragma once
#include "engine/math/color.h"
#include "engine/math/vector.h"
#include "engine/object/component.h"

class Camera;
class ClipPlayer;
class ParticleSystem;
class Renderer;
struct ResourceData;

// How good a prize is, from 0 to 6 like the rarity of machines; the light of an egg tells it before the egg opens.
int brightnessOf(const ResourceData& prize);

// One egg of the show.
class DrawEggCapsule : public Component {
public:
    void Glow(const Color& color);
    void Pause(bool isPaused);
    void Tremble();

private:
    Ref<ClipPlayer> m_Trembling;
    Ref<Renderer> m_Seam;
    std::vector<Ref<Renderer>> m_Beams;
    Ref<ParticleSystem> m_Sparks;

    DESCRIBED(DrawEggCapsule, Component)
};

// The show of a draw, alone in a scene of its own, "eggdraw", that stays loaded. It is filmed for the screen that
// draws.
class DrawEggSceneController : public Component {
public:
    static constexpr char SCENE[] = "eggdraw";
    static constexpr float LENGTH = 6, FIRST_OPENS = 3.6f; // seconds
    static DrawEggSceneController* live();                 // none before the scene is loaded

    void SetPrizes(const std::vector<ResourceData>& prizes); // before it starts: the eggs take their light from them
    void StartDrawEgg(int count);
    void StartDrawEgg1();
    void StartDrawEgg10();
    void SkipAnim();
    // Everything stands still in the dark until it is told to go on; one egg comes forward and trembles longer than
    // others do.
    Task HoldBreath(size_t egg);
    void Pause(bool isPaused);
    // Where the prize of an egg comes out, as fractions of the picture.
    Vector2 placeOf(size_t egg) const;

private:
    void Play(const Ref<ClipPlayer>& shown, const Ref<ClipPlayer>& other);
    const std::vector<Ref<DrawEggCapsule>>& eggs() const;

    Ref<ClipPlayer> m_AnimatorEgg1, m_AnimatorEgg10; // "Press" and "End3"
    std::vector<Ref<DrawEggCapsule>> m_Eggs1, m_Eggs10;
    Ref<Camera> m_Eye;
    Ref<Renderer> m_Night; // between the eggs and whichever comes forward
    std::vector<Color> m_Lights;

    DESCRIBED(DrawEggSceneController, Component)
};
