/*
 * Keeps the scenes and leads objects and components through their lives: waking, starting,
 * stepping, later calls, falling asleep and destruction. Waking calls `created`, `enabled` and
 * `shown`, and queues components for runStarts(), which enters them in the lists that runSteps()
 * walks. Callbacks may come back into nearly any of these functions, so the work is mostly
 * gathered into a list first, and flags are set before a call and checked again after it.
 * Destruction comes in two parts: marking stops the steps at once, and runDestruction() later
 * makes the last calls and frees the memory.
 */
#include "engine/object/world.h"

#include "engine/device/log.h"
#include "engine/object/guard.h"
#include "engine/time/clocks.h"

#include <algorithm>

// Each new World takes this pointer over, so only one should stand at a time.
static World* s_Current = nullptr;

// The scene of the survivors is held apart from m_Scenes, so scenes() does not list it and
// removeScene() cannot remove it.
World::World() : m_Survivors(std::make_unique<Scene>("survivors"))
{
    s_Current = this;
    m_ActiveScene = &addScene("");
}

World::~World()
{
    // Callbacks may still ask for the current world, so the pointer is cleared only after the
    // destruction.
    destroyAll();
    s_Current = nullptr;
}

void World::destroyAll()
{
    // Stays true afterwards, since runDestruction() puts back the value that it found.
    m_Destroying = true;
    for (auto& scene : m_Scenes) closeScene(*scene);
    closeScene(*m_Survivors);
    runDestruction();
}

World& World::current()
{
    if (!s_Current) throw std::runtime_error("No engine is running");
    return *s_Current;
}

bool World::exists() { return s_Current; }

// ---- scenes

Scene& World::addScene(std::string name) { return *m_Scenes.emplace_back(std::make_unique<Scene>(std::move(name))); }

std::vector<Scene*> World::scenes() const
{
    std::vector<Scene*> scenes;
    for (const auto& scene : m_Scenes) scenes.push_back(scene.get());
    return scenes;
}

void World::closeScene(Scene& scene)
{
    // The scene itself stays in m_Scenes until removeScene() is called.
    scene.m_Closing = true;
    for (SceneObject* root : scene.roots()) root->destroy();
}

void World::removeScene(Scene& scene)
{
    // This frees the scene, so afterwards only its address may be compared. If B is the active one
    // of A, B and C, then C becomes active; without any scene left there is no active one.
    std::erase_if(m_Scenes, [&](const auto& held) { return held.get() == &scene; });
    if (m_ActiveScene == &scene) m_ActiveScene = m_Scenes.empty() ? nullptr : m_Scenes.back().get();
}

void World::adopt(const std::vector<SceneObject*>& roots, Scene& scene, SceneObject* parent)
{
    // With a parent, its scene counts and the given one is ignored. All roots are attached before
    // the first callback runs, and below an inactive parent they stay asleep.
    for (SceneObject* root : roots) root->attach(parent, parent ? parent->m_Scene : &scene);
    if (!parent || parent->m_Active) activate(roots);
}

void World::survive(SceneObject& root)
{
    if (root.m_Marked) return;
    if (root.m_Parent) return Log::error("Only a root object can outlive its scene", root.path());
    if (root.m_Scene == m_Survivors.get()) return;
    // The old scene's list must be changed before setSceneBelow() replaces m_Scene.
    std::erase(root.m_Scene->m_Roots, &root);
    m_Survivors->m_Roots.push_back(&root);
    root.setSceneBelow(m_Survivors.get());
}

// ---- finding

std::vector<SceneObject*> World::roots() const
{
    // The survivors come first, so a search meets them before the objects of the scenes.
    std::vector<SceneObject*> roots = m_Survivors->m_Roots;
    for (const auto& scene : m_Scenes) roots.insert(roots.end(), scene->m_Roots.begin(), scene->m_Roots.end());
    return roots;
}

template<class Fits>
static SceneObject* findActive(SceneObject* object, const Fits& fits)
{
    // An inactive object hides everything below it from the search. Otherwise a parent is found
    // before its children.
    if (!object->isActive()) return nullptr;
    if (fits(*object)) return object;
    for (size_t i = 0; i < object->childCount(); ++i)
        if (SceneObject* found = findActive(object->child(i), fits)) return found;
    return nullptr;
}

SceneObject* World::find(std::string_view wanted) const
{
    // "/A/B" is looked up as the path "A/B" from the roots; without the slash the whole text is
    // compared with each name.
    if (wanted.starts_with('/')) return SceneObject::findPath(roots(), wanted.substr(1), SceneObject::Which::ACTIVE);
    for (SceneObject* root : roots())
        if (SceneObject* found = findActive(root, [&](const SceneObject& object) { return object.name() == wanted; }))
            return found;
    return nullptr;
}

SceneObject* World::findTagged(std::string_view tag) const
{
    for (SceneObject* root : roots())
        if (SceneObject* found = findActive(root, [&](const SceneObject& object) { return object.tag() == tag; }))
            return found;
    return nullptr;
}

// ---- coming alive and falling asleep

void World::switchOn(SceneObject& object, std::vector<Component*>& components)
{
    // An object that is active already is skipped with all that is below it, so no component is
    // listed twice.
    if (!object.m_On || object.m_Marked || object.m_Active || (object.m_Parent && !object.m_Parent->m_Active)) return;
    object.m_Active = true;
    components.insert(components.end(), object.m_Components.begin(), object.m_Components.end());
    for (SceneObject* child : object.m_Children) switchOn(*child, components);
}

void World::switchOff(SceneObject& object, std::vector<Component*>& components)
{
    if (!object.m_Active) return;
    object.m_Active = false;
    components.insert(components.end(), object.m_Components.begin(), object.m_Components.end());
    for (SceneObject* child : object.m_Children) switchOff(*child, components);
}

// All objects are marked active first; then every `created` is called, then every `enabled`, parents before children. A
// callback may hide some of them again: those are skipped until the next activation.
void World::activate(std::vector<SceneObject*> tops)
{
    // Objects may be shown again from within deactivate(), which has not yet told all their
    // components that they were hidden. They must hear of that first, or callEnabled() would take
    // them for still enabled and skip them.
    if (m_Hidings)
        for (SceneObject* top : tops) hearOfHiding(*top);
    std::vector<Component*> components;
    components.reserve(16); // lists switch hundreds of small rows
    for (SceneObject* top : tops) switchOn(*top, components);
    for (Component* component : components) callCreated(*component);
    for (Component* component : components) callEnabled(*component);
    for (Component* component : components) callShown(*component);
}

// Each of the three calls checks its own conditions, so on an inactive object none of them does
// anything.
void World::bringAlive(Component& component)
{
    callCreated(component);
    callEnabled(component);
    callShown(component);
}

void World::callCreated(Component& component)
{
    // Comes once in a component's life, and also for a disabled one on an active object. The flag
    // is set before the call, so that an activation from within `created` cannot repeat it.
    if (component.m_Created || !component.m_Object->m_Active || component.isMarked()) return;
    component.m_Created = true;
    guard(component, "created", [&] { component.created(); });
}

void World::callEnabled(Component& component)
{
    // The flag pairs each `enabled` with one `disabled`. A started component that is enabled again
    // during pass 7 gets 8 in m_RunsFrom and so sits out the rest of that pass; outside a pass it
    // gets 0 and takes part in the next one.
    if (component.m_EnabledCalled || !component.m_Created || !component.isActiveAndEnabled()) return;
    component.m_EnabledCalled = true;
    // Components that are added during a pass are called from the next one on.
    if (component.m_Started) component.m_RunsFrom = m_StepPass ? m_StepPass + 1 : 0;
    // Given once and kept when the component is disabled, so the order of the starts follows the
    // first enabling.
    if (!component.m_EnableOrder) component.m_EnableOrder = ++m_LastEnableOrder;
    guard(component, "enabled", [&] { component.enabled(); });
    // The callback may have disabled the component again; it then waits for its next enabling.
    if (!component.m_Started && component.m_EnabledCalled) awaitStart(component);
}

void World::callDisabled(Component& component)
{
    if (!component.m_EnabledCalled) return;
    component.m_EnabledCalled = false;
    // The component stays in the step lists; this value alone makes runSteps() pass over it.
    component.m_RunsFrom = Component::NEVER;
    guard(component, "disabled", [&] { component.disabled(); });
}

void World::callShown(Component& component)
{
    // Only the object has to be active: a disabled component is shown as well.
    if (!(component.m_Type->extra() & SHOWN) || component.m_Shown) return;
    if (!component.m_Created || !component.m_Object->m_Active || component.isMarked()) return;
    component.m_Shown = true;
    guard(component, "shown", [&] { component.shown(); });
}

void World::callHidden(Component& component)
{
    if (!component.m_Shown) return;
    component.m_Shown = false;
    guard(component, "hidden", [&] { component.hidden(); });
}

void World::deactivate(SceneObject& top)
{
    std::vector<Component*> components;
    components.reserve(16);
    switchOff(top, components);
    // A count rather than a flag, since a callback may hide another object while this loop is
    // still running.
    ++m_Hidings;
    for (Component* component : components)
        if (!component->m_Object->m_Active) fallAsleep(*component); // else another callback has shown it again
    --m_Hidings;
}

// A callback shows an object again while it is being hidden: components that were not told of the hiding are told
// first.
void World::hearOfHiding(SceneObject& object)
{
    // Asked anew for each component, since a callback may show the object meanwhile. Those that
    // were told already are not told twice, because callDisabled() and callHidden() check their
    // flags.
    for (Component* component : object.components())
        if (!object.m_Active) fallAsleep(*component);
    for (SceneObject* child : object.children()) hearOfHiding(*child);
}

void World::fallAsleep(Component& component)
{
    // Only these are stopped: a callback may show the object again and start new ones.
    const std::vector<std::shared_ptr<RunningTask>> tasks = component.m_Tasks;
    callDisabled(component);
    // An object that `disabled` has shown again is not hidden any more. In a destruction the
    // object can still be active here, so the mark decides.
    if (!component.m_Object->m_Active || component.isMarked()) callHidden(component);
    for (const auto& task : tasks) m_Tasks.stop(task);
}

// ---- starts and steps

void World::awaitStart(Component& component)
{
    if (component.m_AwaitsStart) return;
    // Such a component never enters the queue or the step lists.
    if (!(component.m_Type->extra() & ~SHOWN)) {
        component.m_Started = true; // it has no callbacks that must wait for a start
        return;
    }
    component.m_AwaitsStart = true;
    auto later = [](const Component* a, const Component* b) { return a->m_EnableOrder < b->m_EnableOrder; };
    // Only the part that has not run yet is searched, and it is sorted by enable order. With 3, 5,
    // 8, 12 in the queue and m_NextStart at 2, a component with order 9 goes between 8 and 12, and
    // one with order 4 goes before 8 and is next.
    auto begin = m_Starts.begin() + ptrdiff_t(m_NextStart);
    m_Starts.insert(std::upper_bound(begin, m_Starts.end(), &component, later), &component);
}

void World::runStarts()
{
    if (m_NextStart) return; // called from within a `started`; the loop that runs it goes on with the others
    while (m_NextStart < m_Starts.size()) {
        // The index moves on before the callback, so components that wake during it are inserted
        // behind this one. The reference is to the component and not to its slot, so it outlasts a
        // growing list.
        Component& component = *m_Starts[m_NextStart++];
        component.m_AwaitsStart = false;
        if (!component.m_EnabledCalled || component.isMarked()) continue; // comes back when it is enabled again
        component.m_Started = true;
        component.m_RunsFrom = 0;
        // Bit i of extra() selects m_Steps[i], so the lowest three bits must stand for fixedStep,
        // frame and lateFrame in this order. A component is entered just once, because m_Started
        // keeps callEnabled() from queueing it again.
        for (int i = 0; i < 3; ++i)
            if (component.m_Type->extra() & (1u << i)) m_Steps[i].push_back(&component);
        if (component.m_Type->extra() & STARTED) guard(component, "started", [&] { component.started(); });
    }
    m_Starts.clear();
    // Zero also tells the next call that no loop is running.
    m_NextStart = 0;
}

template<class Step>
void World::runSteps(const std::vector<Component*>& components, const char* name, Step step)
{
    // While this is not zero, callEnabled() knows that a pass is running and puts components off
    // to the next one.
    const uint32_t pass = m_StepPass = ++m_LastStepPass;
    constexpr size_t AHEAD = 8;
    size_t i = 0;
    while (i < components.size()) {
        // The try block surrounds the whole loop, so it is entered again only after an exception.
        // If the component at index 3 throws, it is reported, i becomes 4 and the walk goes on
        // from there.
        try {
            for (; i < components.size(); ++i) {
                // Components lie all over the memory: the next ones are loaded into the cache while this one runs.
                if (i + AHEAD < components.size()) __builtin_prefetch(components[i + AHEAD]);
                // Disabled and marked components remain in the list until they are destroyed, and
                // are passed over here.
                if (components[i]->m_RunsFrom <= pass) step(*components[i]);
            }
        } catch (...) {
            reportError(*components[i++], name);
        }
    }
    m_StepPass = 0;
}

void World::runSteps(Callbacks callback)
{
    // Three loops, since a plain virtual call costs half of one through a member pointer.
    if (callback == FIXED_STEP) runSteps(m_Steps[0], "fixedStep", [](Component& component) { component.fixedStep(); });
    if (callback == FRAME) runSteps(m_Steps[1], "frame", [](Component& component) { component.frame(); });
    if (callback == LATE_FRAME) runSteps(m_Steps[2], "lateFrame", [](Component& component) { component.lateFrame(); });
}

// ---- later calls and timed destruction

void Component::armCall(const LaterCall& call, double seconds, Later clock, bool onlyOnce)
{
    if (isMarked() || m_Object->m_Template) return;
    auto& calls = World::current().m_Calls;
    // An equal call that is still armed keeps its own due time, and the new delay is dropped.
    // Cancelled ones do not count, so a call may arm itself again while it runs.
    if (onlyOnce)
        for (const auto& armed : calls)
            if (armed->component == this && armed->call == call && !armed->cancelled) return;
    bool real = clock == Later::REAL_TIME;
    double now = real ? clocks().unscaled() : clocks().game();
    // The frame is noted so that even a delay of 0 seconds lasts until a later frame.
    calls.push_back(std::make_shared<World::ArmedCall>(
        World::ArmedCall{this, m_Object, call, real, now + seconds, clocks().frame()}));
}

void Component::cancelCalls(const LaterCall& call)
{
    for (const auto& armed : World::current().m_Calls)
        if (armed->component == this && armed->call == call) armed->cancelled = true;
}

void Component::cancelAllCalls()
{
    for (const auto& armed : World::current().m_Calls)
        if (armed->component == this) armed->cancelled = true;
}

void SceneObject::destroy(double gameSeconds)
{
    // Without a component the entry means the destruction of the object, and cancelCalls() and
    // cancelAllCalls() never match it.
    World::current().m_Calls.push_back(std::make_shared<World::ArmedCall>(
        World::ArmedCall{nullptr, this, {}, false, clocks().game() + gameSeconds, clocks().frame()}));
}

void World::runLaterCalls()
{
    runLaterCalls(false, clocks().game());
    runLaterCalls(true, clocks().unscaled());
    // Taken out only after both clocks have been served; calls that have run count as cancelled,
    // too.
    std::erase_if(m_Calls, [](const auto& armed) { return armed->cancelled || !armed->object; });
}

void World::runLaterCalls(bool real, double now)
{
    // The due calls are gathered first, since a call may arm others and so change m_Calls.
    std::vector<std::shared_ptr<ArmedCall>> due;
    for (const auto& armed : m_Calls)
        if (armed->real == real && armed->due <= now && armed->frame < clocks().frame()) due.push_back(armed);
    // With due times of 2.0 and 1.5 at time 2.1, the one of 1.5 runs first; equal times keep the
    // order in which they were armed.
    std::stable_sort(due.begin(), due.end(), [](const auto& a, const auto& b) { return a->due < b->due; });
    for (const auto& armed : due) {
        if (armed->cancelled) continue;
        // Set before the call, so that it runs once and the same call can be armed anew from
        // within.
        armed->cancelled = true;
        if (!armed->component) {
            if (armed->object) armed->object->destroy();
        } else if (!armed->component->isMarked())
            guard(*armed->component, "a later call", [&] { armed->call.call(*armed->component, armed->call); });
    }
}

// ---- destruction

void World::mark(SceneObject& object)
{
    // The whole tree is marked at once, while its memory stays until runDestruction(). Components
    // get a flag of their own for this, because m_Marked tells there which ones were doomed
    // singly.
    object.m_Marked = true;
    for (Component* component : object.m_Components) {
        component->m_MarkedWithObject = true;
        sleep(*component);
    }
    for (SceneObject* child : object.m_Children) mark(*child);
}

// Neither it nor its tasks take a step from now on.
void World::sleep(Component& component)
{
    component.m_RunsFrom = Component::NEVER;
    for (const auto& task : component.m_Tasks) m_Tasks.rest(*task);
}

static void collect(SceneObject& object, std::vector<SceneObject*>& objects)
{
    objects.push_back(&object);
    for (SceneObject* child : object.children()) collect(*child, objects);
}

void World::runDestruction()
{
    // The old value is restored at the end, so the flag survives when destroyAll() or
    // tellQuitting() has set it.
    bool outer = std::exchange(m_Destroying, true);
    // Callbacks may doom more objects and components; these are taken in another round.
    while (!m_Doomed.empty() || !m_DoomedComponents.empty()) {
        std::vector<SceneObject*> objects;
        for (SceneObject* top : std::exchange(m_Doomed, {})) collect(*top, objects);
        // Components that were doomed singly are in this list already. Only those without a mark
        // of their own are added from the objects, or one would be deleted twice.
        std::vector<Component*> components = std::exchange(m_DoomedComponents, {});
        for (SceneObject* object : objects)
            for (Component* component : object->m_Components)
                if (!component->m_Marked) components.push_back(component);

        // All of them fall asleep before the first `destroyed` is called, so `disabled` and
        // `hidden` still find the whole tree in place.
        for (Component* component : components) fallAsleep(*component);
        for (SceneObject* object : objects) object->m_Active = false;
        // The index is kept across rounds: if one of five callbacks adds a component, the list
        // grows to six and only the new one is called. The flag is set before the callback, so
        // nothing is added twice.
        for (size_t i = 0; i < components.size();) {
            for (; i < components.size(); ++i) {
                components[i]->m_DestroyedCalled = true;
                if (components[i]->m_Object->m_Template) continue; // part of a template, never active
                guard(*components[i], "destroyed", [&] { components[i]->destroyed(); });
            }
            // Components that these callbacks have added to the same objects are destroyed with them.
            for (SceneObject* object : objects)
                for (Component* component : object->m_Components)
                    if (!component->m_DestroyedCalled) components.push_back(component);
        }

        auto isGone = [](const Component* component) { return component->m_DestroyedCalled; };
        // All lists that hold plain pointers to these components must drop them before the memory
        // is freed.
        for (auto& steps : m_Steps) std::erase_if(steps, isGone);
        std::erase_if(m_Starts, isGone);
        std::erase_if(m_Calls, [&](const auto& armed) { return armed->component && isGone(armed->component); });
        for (Component* component : components) {
            component->turnToNone();
            // Matters for a component destroyed singly, whose object lives on.
            std::erase(component->m_Object->m_Components, component);
        }
        for (SceneObject* object : objects) {
            object->turnToNone();
            object->m_Gone = true;
        }
        // Objects that callbacks put below a destroyed one are marked, too. The next round destroys them; they have no
        // parent any more.
        for (SceneObject* late : m_Doomed)
            if (late->m_Parent && late->m_Parent->m_Gone) late->m_Parent = nullptr;
        // The deletes come last, since the steps above still read m_Object of the components and
        // m_Gone of the parents.
        for (Component* component : components) delete component;
        for (SceneObject* object : objects) delete object;
    }
    m_Destroying = outer;
}

// ---- notices of the application

template<class Call>
void World::tellAll(const char* callback, Call call)
{
    // Gathered beforehand, since callbacks may change the tree. Inactive objects are told as well,
    // as long as their components have been created.
    std::vector<SceneObject*> objects;
    for (SceneObject* root : roots()) collect(*root, objects);
    for (SceneObject* object : objects)
        for (Component* component : object->components())
            if (component->m_Created) guard(*component, callback, [&] { call(*component); });
}

void World::tellPaused(bool paused)
{
    tellAll("paused", [paused](Component& component) { component.paused(paused); });
}

void World::tellFocused(bool focused)
{
    tellAll("focused", [focused](Component& component) { component.focused(focused); });
}

void World::tellQuitting()
{
    m_Destroying = true; // from here on no manager is created again
    tellAll("quitting", [](Component& component) { component.quitting(); });
}
