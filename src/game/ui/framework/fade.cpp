/*
 * Fades an object by setting a flag and speed on its Animator, which does the actual change.
 * Fading out also starts a task that waits for the alpha to reach 0 and then switches the object
 * off.
 */
#include "game/ui/framework/fade.h"

#include "engine/animation/animator.h"
#include "engine/object/scene_object.h"
#include "engine/ui/group.h"

static void turn(Component& owner, bool isHidden, float speed)
{
    Animator& animator = *owner.object().need<Animator>();
    animator.speed = speed;
    animator.setBool("isHidden", isHidden);
}

void Fade::in(Component& owner, float speed)
{
    // Stops a pending switch-off first, which could otherwise turn the object off again while it
    // comes back.
    owner.stopAllTasks();
    owner.object().setOn(true);
    turn(owner, false, speed);
}

static Task switchOffAtTheEnd(Ref<SceneObject> object)
{
    while (object->get<UIGroup>()->alpha() > 0) co_await nextFrame();
    object->setOn(false);
}

void Fade::out(Component& owner, float speed)
{
    // An object that is off has nothing to fade.
    if (!owner.object().isActive()) return;
    owner.stopAllTasks();
    turn(owner, true, speed);
    owner.start(switchOffAtTheEnd(&owner.object()));
}

bool Fade::isReady(const Component& owner)
{
    const UIGroup* group = owner.object().get<UIGroup>();
    // Without a group it counts as not ready.
    return group && group->isInteractable();
}

std::string Fade::whatIsWrong(const Component& owner)
{
    const bool hasBoth = owner.object().get<Animator>() && owner.object().get<UIGroup>();
    return hasBoth ? "" : "what fades needs a Group and an Animator beside it";
}
