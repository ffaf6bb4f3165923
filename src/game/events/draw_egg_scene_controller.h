#pragma once
#include "engine/math/color.h"
#include "engine/math/vector.h"
#include "engine/object/component.h"

class Camera;
class ClipPlayer;
class ParticleSystem;
class Renderer;
struct ResourceData;

// The rarity of a prize, from 0 (N) to 6 (UR). It chooses the colour in which the egg glows.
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

// Plays the eggs of a draw in a scene of its own, "eggdraw", which stays loaded. Its camera films them for
// DrawEggPanel.
class DrawEggSceneController : public Component {
public:
    static constexpr char SCENE[] = "eggdraw";
    static constexpr float LENGTH = 6, FIRST_OPENS = 3.6f; // seconds
    static DrawEggSceneController* live();                 // none before the scene is loaded

    void SetPrizes(const std::vector<ResourceData>& prizes); // call it before the start: it chooses the colours
    void StartDrawEgg(int count);
    void StartDrawEgg1();
    void StartDrawEgg10();
    void SkipAnim();
    // Pauses the show in the dark while this egg comes forward and trembles. Pause(false) goes on.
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
    Ref<Renderer> m_Night; // a dark plane behind the egg that comes forward
    std::vector<Color> m_Lights;

    DESCRIBED(DrawEggSceneController, Component)
};
