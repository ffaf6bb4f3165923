/*
 * Shows a reward coming out of a ball, with animation, particles and sound. SetDisplayResource
 * fills the slot and starts Reveal, which closes the ball with Prepare and sets it going with
 * Animate in the mode just stored. The item itself appears by a delayed call, and HideDisplay
 * takes that call back.
 */
#include "game/story/ui_stage_chapter_reward_panel.h"

#include "engine/animation/clip_player.h"
#include "engine/audio/sound_source.h"
#include "engine/render/renderer.h"
#include "engine/time/clocks.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/ui_inv_item_slot.h"

DESCRIBE(DrawEggEffectSlot)
{
    FIELDS(m_ModelAnimation, m_BallRenderer, m_BallMaterials, m_ParticleEffect1, m_ParticleEffect2, m_InvItem);
    OPERATIONS(HideDisplay);
}
DESCRIBE(UIStageChapterRewardPanel) { FIELDS(m_EggSlot, m_EggStartSound, m_EggBreakSound); }

void DrawEggEffectSlot::Fill(const ResourceData& item, int material)
{
    m_InvItem->SetItemInfo(&item, true);
    if (material < 0 || size_t(material) >= m_BallMaterials.size()) return;
    for (const Ref<Renderer>& half : m_BallRenderer) half->materials = {m_BallMaterials[size_t(material)]};
}

void DrawEggEffectSlot::Prepare(int mode)
{
    m_Mode = mode;
    show(m_ModelAnimation, true);
    show(m_InvItem, false);
    show(m_ParticleEffect1, false);
    show(m_ParticleEffect2, false);
    ClipPlayer& model = *m_ModelAnimation;
    // Playing, sampling once and stopping puts the model into the first pose of the clip without
    // letting it run.
    model.play("move2");
    model.sample();
    model.stop();
}

void DrawEggEffectSlot::Animate()
{
    const bool trembles = m_Mode == TREMBLES;
    m_ModelAnimation->play(trembles ? "move" : "move2");
    show(trembles ? m_ParticleEffect1 : m_ParticleEffect2, true);
    callOnceLater(&DrawEggEffectSlot::ShowInvItem, trembles ? 1.2 : 0.3);
}

void DrawEggEffectSlot::ShowInvItem() { show(m_InvItem, true); }

void DrawEggEffectSlot::HideDisplay()
{
    // Otherwise a call still waiting would bring the item back after the ball is hidden.
    cancelCalls(&DrawEggEffectSlot::ShowInvItem);
    show(m_InvItem, false);
    m_ModelAnimation->stop();
    show(m_ModelAnimation, false);
}

void DrawEggEffectSlot::MoveTo(const Vector3& target, float delay)
{
    start(Move(target, delay));
    callOnceLater(&DrawEggEffectSlot::HideDisplay, double(delay) + 0.1);
}

Task DrawEggEffectSlot::Move(Vector3 target, float delay)
{
    const Vector3 from = object().position();
    // With a delay of 0 the loop is skipped, so nothing is divided by zero and the slot jumps to
    // the target.
    for (float passed = 0; passed < delay; passed += float(clocks().step())) {
        object().setPosition(glm::mix(from, target, passed / delay));
        co_await nextFrame();
    }
    object().setPosition(target);
}

void UIStageChapterRewardPanel::SetDisplayResource(const ResourceData& itemRec, int index)
{
    object().setOn(true);
    m_EggSlot->Fill(itemRec, index + 1);
    // Ends a Reveal that is still waiting, or its breaking sound would fall into the new one.
    stopAllTasks();
    start(Reveal());
}

Task UIStageChapterRewardPanel::Reveal()
{
    // Equal to the delay in Animate for a ball that trembles, so that sound and item come
    // together; change both at once.
    constexpr double UNTIL_IT_BREAKS = 1.2;
    m_EggSlot->Prepare(DrawEggEffectSlot::TREMBLES);
    m_EggSlot->Animate();
    m_EggStartSound->play();
    co_await seconds(UNTIL_IT_BREAKS);
    m_EggBreakSound->play();
}
