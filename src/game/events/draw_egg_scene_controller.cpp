/*
 * Runs the egg show and gives each egg the light of its prize. SetPrizes() stores the colours,
 * StartDrawEgg() switches on the set for one egg or for ten and starts its animation, and eggs()
 * then answers with the set that is on. HoldBreath() interrupts the show for one egg and leaves it
 * paused until Pause(false). The dark plane m_Night also serves as the sign that the show is
 * paused.
 */
#include "game/events/draw_egg_scene_controller.h"

#include "engine/animation/clip_player.h"
#include "engine/particles/particles.h"
#include "engine/render/camera.h"
#include "engine/scene/scenes.h"
#include "engine/time/clocks.h"
#include "game/account/resource_data.h"
#include "game/tables/item_info.h"
#include "game/tables/units/pilot_info.h"
#include "game/tables/units/unit_info.h"

DESCRIBE(DrawEggCapsule) { FIELDS(m_Trembling, m_Seam, m_Beams, m_Sparks); }
DESCRIBE(DrawEggSceneController) { FIELDS(m_AnimatorEgg1, m_AnimatorEgg10, m_Eggs1, m_Eggs10, m_Eye, m_Night); }

// N, N+, R, R+, SR, SSR, UR
static const Color LIGHTS[] = {{0.60f, 0.65f, 0.71f}, {0.50f, 0.79f, 0.56f}, {0.35f, 0.66f, 0.90f},
                               {0.31f, 0.82f, 0.88f}, {0.66f, 0.55f, 0.92f}, {0.96f, 0.73f, 0.26f},
                               {1, 0.44f, 0.38f}};

int brightnessOf(const ResourceData& prize)
{
    const bool isWhole =
        prize.GetTypeEnum() == ResourceDataEnum::CHAR || prize.GetTypeEnum() == ResourceDataEnum::PILOT;
    int rare = 0;
    if (const CharInfo* unit = prize.GetCharInfo()) rare = unit->rare;
    if (const PilotInfo* pilot = prize.GetPilotInfo()) rare = pilot->rareForDrawEgg;
    // Items have a finer scale, which is halved: 5 becomes 2. The limit below keeps the result a
    // valid index into LIGHTS.
    if (const ItemInfo* item = prize.GetItemInfo()) rare = int(item->itemRare) / 2;
    // A whole machine or pilot glows at least as SR: one of rarity 2 counts as 4.
    return std::clamp(isWhole ? std::max(rare, 4) : rare, 0, int(std::size(LIGHTS)) - 1);
}

// ---- an egg

static void tint(const Ref<Renderer>& renderer, const char* name, const Color& color)
{
    // Changes a copy of the present overrides and puts it back, so that other values set on this
    // renderer survive.
    ShaderValues values = renderer->overrides();
    values.set(name, color);
    renderer->setOverrides(std::move(values));
}

void DrawEggCapsule::Glow(const Color& color)
{
    tint(m_Seam, "_EmissionColor", color);
    for (const Ref<Renderer>& beam : m_Beams) tint(beam, "_Color", {color.r, color.g, color.b, 0.3f});
    m_Sparks->colors = {color, Color(1, 1, 1)};
}

void DrawEggCapsule::Tremble() { m_Trembling->play(); }
void DrawEggCapsule::Pause(bool isPaused)
{
    // The trembling stops whether the show pauses or goes on, so Tremble() has to come after
    // Pause(true).
    m_Trembling->stop();
    isPaused ? m_Sparks->pause() : m_Sparks->play();
}

// ---- the show

DrawEggSceneController* DrawEggSceneController::live()
{
    const std::vector<SceneObject*> roots = Scenes::current().roots(SCENE);
    // Null as well when the scene has any number of roots but one; callers must check.
    return roots.size() == 1 ? roots.front()->get<DrawEggSceneController>() : nullptr;
}

void DrawEggSceneController::SetPrizes(const std::vector<ResourceData>& prizes)
{
    m_Lights.clear();
    // Light and egg share an index, so the prizes must come in the order in which the eggs open.
    for (const ResourceData& prize : prizes) m_Lights.push_back(LIGHTS[brightnessOf(prize)]);
}

void DrawEggSceneController::StartDrawEgg(int count) { count == 1 ? StartDrawEgg1() : StartDrawEgg10(); }
void DrawEggSceneController::StartDrawEgg1() { Play(m_AnimatorEgg1, m_AnimatorEgg10); }
void DrawEggSceneController::StartDrawEgg10() { Play(m_AnimatorEgg10, m_AnimatorEgg1); }

void DrawEggSceneController::Play(const Ref<ClipPlayer>& shown, const Ref<ClipPlayer>& other)
{
    other->object().setOn(false);
    shown->object().setOn(false); // restarts its sparks
    shown->object().setOn(true);
    // Only now, after the switch above, does eggs() answer with the right set. Eggs beyond the
    // prizes get the lowest light.
    for (size_t egg = 0; egg < eggs().size(); ++egg)
        eggs()[egg]->Glow(egg < m_Lights.size() ? m_Lights[egg] : LIGHTS[0]);
    m_Night->object().setOn(false); // the last show may have been left in the dark
    shown->play("Press");
}

void DrawEggSceneController::SkipAnim()
{
    // A skip during HoldBreath() finds the clips disabled; they have to run again before the end
    // can be played.
    if (m_Night->object().isOn()) Pause(false);
    for (const Ref<ClipPlayer>& set : {m_AnimatorEgg1, m_AnimatorEgg10}) {
        if (!set->object().isActive()) continue;
        set->play("End3");
        // Applies the final pose at once instead of waiting for the next update.
        set->sample();
    }
}

void DrawEggSceneController::Pause(bool isPaused)
{
    for (ClipPlayer* player : {m_AnimatorEgg1.get(), m_AnimatorEgg10.get(), m_Eye->get<ClipPlayer>()})
        for (const auto& clip : player->states())
            if (clip->time > 0) clip->enabled = !isPaused;
    for (const Ref<DrawEggCapsule>& egg : eggs()) egg->Pause(isPaused);
    m_Night->object().setOn(isPaused);
}

Task DrawEggSceneController::HoldBreath(size_t egg)
{
    constexpr float LASTS = 1.7f, COMES = 0.5f;
    constexpr Vector3 NEAR{0, 2.3f, -3.2f};
    const Ref<DrawEggCapsule> held = eggs()[egg];
    const Vector3 place = held->object().localPosition();
    Pause(true);
    held->Tremble();
    for (float passed = 0; passed < LASTS; passed += float(clocks().step())) {
        // Fast at first, then slowing down: after 0.25 seconds share is 0.5 and way 0.75. From 0.5
        // seconds on, way stays 1 and the egg trembles in front until 1.7 seconds are over.
        const float share = std::min(passed / COMES, 1.0f), way = share * (2 - share);
        held->object().setLocalPosition(place + (NEAR - place) * way);
        tint(m_Night, "_Color", {0.02f, 0.03f, 0.07f, 0.85f * way});
        co_await nextFrame();
    }
}

const std::vector<Ref<DrawEggCapsule>>& DrawEggSceneController::eggs() const
{
    return m_AnimatorEgg10->object().isOn() ? m_Eggs10 : m_Eggs1;
}

Vector2 DrawEggSceneController::placeOf(size_t egg) const
{
    // The middle of the picture stands in for an egg that the present set lacks.
    if (egg >= eggs().size()) return {0.5f, 0.5f};
    const Vector3 pixel = m_Eye->toScreen(eggs()[egg]->object().position());
    const Rectangle picture = m_Eye->pixelRectangle();
    // Fractions fit a picture of any size: pixel 480 of a width of 1920 gives 0.25, which
    // DrawEggPanel uses as an anchor.
    return {pixel.x / picture.width, pixel.y / picture.height};
}
