#include "engine/app/engine.h"

#include "engine/device/reset.h"
#include "engine/time/clocks.h"

// A new engine begins with all class-wide values as declared.
Engine::FreshStart::FreshStart() { OnReset::runAll(); }

Engine::Engine() : m_Scenes(m_World) {}

Engine::~Engine() { m_World.tellQuitting(); }

void Engine::step(double seconds)
{
    clocks().beginFrame(seconds);
    m_World.runStarts();

    while (clocks().nextFixedStep()) {
        m_World.runStarts();
        m_World.runSteps(FIXED_STEP);
        m_World.tasks().run(TaskRunner::Pass::FixedStep);
    }

    m_World.runStarts();
    m_World.runSteps(FRAME);
    m_World.tasks().run(TaskRunner::Pass::Frame);
    m_World.runLaterCalls();

    m_World.runStarts();
    m_World.runSteps(LATE_FRAME);

    m_World.tasks().run(TaskRunner::Pass::EndOfFrame);

    m_World.runDestruction();
    m_Scenes.change();
}

void Engine::run(double seconds, double frameLength)
{
    for (double passed = 0; passed < seconds - frameLength / 2; passed += frameLength) step(frameLength);
}
