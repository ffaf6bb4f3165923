/*
 * Owns the world and drives it frame by frame in a fixed order. Each step first takes in news from
 * the device, then runs fixed steps with physics, the frame's own steps, animation, late steps and
 * drawing, and last destruction and scene changes. Later phases build on what earlier ones left,
 * so moving a call changes which frame sees a result. While the device is paused, only its notices
 * are passed on.
 */
#include "engine/app/engine.h"

#include "engine/animation/animation_player.h"
#include "engine/audio/sound_device.h"
#include "engine/audio/sound_source.h"
#include "engine/device/memory_device.h"
#include "engine/device/reset.h"
#include "engine/input/input.h"
#include "engine/input/window_input.h"
#include "engine/object/guard.h"
#include "engine/particles/particles.h"
#include "engine/render/drawing.h"
#include "engine/scene/bundle.h"
#include "engine/scene/resources.h"
#include "engine/time/clocks.h"
#include "engine/time/frame_times.h"
#include "engine/ui/canvas.h"
#include "engine/ui/event_system.h"

// A new engine begins with all class-wide values as declared.
Engine::FreshStart::FreshStart() { OnReset::runAll(); }

Engine::Engine() : Engine(std::make_unique<MemoryDevice>()) {}

// The device is lent to the other constructor first and taken over afterwards. The move changes
// only the owner, so m_Device stays valid. m_OwnDevice is declared before the world and therefore
// outlives it.
Engine::Engine(std::unique_ptr<Device> own) : Engine(*own) { m_OwnDevice = std::move(own); }

Engine::Engine(Device& device) : m_Device(device), m_Scenes(m_World)
{
    clocks().setRealSource([&device] { return device.secondsSinceStart(); });
    m_Scenes.addProvider(&Resources::scene);
}

Engine::~Engine()
{
    // Objects hear of the end while all of them still exist. Both calls stand in the body because
    // the members, physics among them, are destroyed only after it.
    m_World.tellQuitting();
    m_World.destroyAll(); // while all services still exist
}

// Messages from Java reach the object of exactly that name, and of its operations only those marked for it.
static bool deliverText(const std::string& objectName, const std::string& operation, const std::string& text)
{
    SceneObject* object = World::current().find(objectName);
    if (!object) return false;
    const std::array<Argument, 1> arguments{Argument(text)};
    bool answered = false;
    // Offers the call to each component even after one has answered, as |= does not cut short. The
    // result is true if at least one accepted it.
    for (Component* component : object->components())
        guard(*component, operation,
              [&] { answered |= component->concreteType().callRemote(component, operation, arguments); });
    return answered;
}

void Engine::tellNotices()
{
    m_Device.deliverNotices([this](Device::Notice notice) {
        const bool isFocus = notice.kind == Device::Notice::FOCUSED;
        // True for focus lost (FOCUSED, off) and for a pause that begins (not FOCUSED, on). Focus
        // gained and a pause that ends leave the input alone.
        if (notice.on != isFocus) input().letGo(); // the player turns away
        if (isFocus) return m_World.tellFocused(notice.on);
        if (SoundDevice* sound = SoundDevice::current()) sound->setSilent(notice.on);
        m_World.tellPaused(notice.on);
    });
}

void Engine::step(double seconds)
{
    FrameTimes::beginFrame();
    m_Device.pass(seconds);
    // Read before readWindow(), so that only the step in which the window closes is cut short.
    const bool wasOpen = !m_Device.isQuitting();
    readWindow();
    // In the background time passes, but no frame.
    if (m_Device.isPaused()) return tellNotices();
    // Nor once the player has closed the window: managers that it used for the first time would not be made any more.
    if (wasOpen && m_Device.isQuitting()) return;
    clocks().beginFrame(seconds);
    SoundSource::passTime();
    m_Device.poll();
    BundleOpening::poll(m_Device.backgroundLoadingSeconds());
    Resources::poll();
    input().beginFrame();
    tellNotices();
    m_Device.java.deliver(deliverText);
    UIEventSystem::process();
    m_World.runStarts();
    FrameTimes::spentOn("news");

    // Runs as often as the clock has fixed steps due, possibly not at all. Starts come first in
    // each round, so objects made in the round before take part.
    while (clocks().nextFixedStep()) {
        m_World.runStarts();
        m_World.runSteps(FIXED_STEP);
        FrameTimes::spentOn("step");
        // Follows the fixed steps, so physics moves with what they have just set, and the tasks
        // after it see the outcome.
        m_Physics.step(clocks().step());
        FrameTimes::spentOn("physics");
        m_World.tasks().run(TaskRunner::Pass::FixedStep);
    }

    m_World.runStarts();
    m_World.runSteps(FRAME);
    m_World.tasks().run(TaskRunner::Pass::Frame);
    m_World.runLaterCalls();
    FrameTimes::spentOn("frame");
    // Poses follow the frame's steps, which may change animations, and precede the late steps,
    // which can then read the new poses.
    AnimationPlayer::stepAll();
    FrameTimes::spentOn("poses");

    m_World.runStarts();
    m_World.runSteps(LATE_FRAME);
    Particles::stepAll();
    UICanvas::layOut();
    FrameTimes::spentOn("late");

    Drawing::frame();

    m_World.tasks().run(TaskRunner::Pass::EndOfFrame);

    // Destruction and scene changes wait until the passes over the world and the drawing are over.
    m_World.runDestruction();
    m_Scenes.change();
    FrameTimes::spentOn("end");
    FrameTimes::endFrame();
}

void Engine::run(double seconds, double frameLength)
{
    // Half a frame of slack absorbs rounding in the sum. For 0.5 seconds at 1/60 the limit is
    // about 0.492: the 30th step begins at 0.483, and 0.5 ends the loop.
    for (double passed = 0; passed < seconds - frameLength / 2; passed += frameLength) step(frameLength);
}
