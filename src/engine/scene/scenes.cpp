/*
 * Opens and closes scenes on request. A request waits in a list until change() carries it out at
 * the end of a frame, closings first, then openings in the order they were asked for. A
 * SceneSource reads the data, perhaps over many frames, and builds the trees that go into the
 * World. The state of a request is shared with the caller's SceneRequest, which shows progress and
 * failure. m_Opening marks the request being carried out, so that handlers calling back in do not
 * cancel it.
 */
#include "engine/scene/scenes.h"

#include "engine/device/log.h"

static Scenes* s_Current = nullptr;

Scenes::Scenes(World& world) : m_World(world) { s_Current = this; }

Scenes::~Scenes() { s_Current = nullptr; }

Scenes& Scenes::current()
{
    if (!s_Current) throw std::runtime_error("No engine is running");
    return *s_Current;
}

// Joins an unfinished request of the same name where it can: an added scene is content with one
// that replaces, but a replacing one needs another that replaces. The joined request keeps the
// timing it was first asked with.
SceneRequest Scenes::open(std::string name, Mode mode, Timing timing)
{
    SceneRequest request;
    bool replaces = mode == Mode::REPLACE;
    for (const auto& pending : m_Requests) {
        if (pending->name != name || pending->done || (replaces && !pending->replaces)) continue;
        request.m_State = pending;
        return request;
    }
    request.m_State = std::make_shared<State>();
    request.m_State->name = std::move(name);
    request.m_State->replaces = replaces;
    request.m_State->background = timing == Timing::BACKGROUND;
    if (!replaces && willBeOpen(request.m_State->name)) {
        finish(*request.m_State, false);
        return request;
    }
    // All that was asked for before would be swept away by this scene, so it ends as failed. The
    // request being opened is spared, since openPrepared still works on it.
    if (replaces)
        for (const auto& pending : m_Requests)
            if (!pending->done && pending.get() != m_Opening) finish(*pending, true);
    m_Requests.push_back(request.m_State);
    return request;
}

// Open, and nothing that was asked for before takes it away.
bool Scenes::willBeOpen(const std::string& name) const
{
    // A replacing request that is held back does not count: until activation is allowed it takes
    // nothing away.
    auto replaces = [this](const auto& pending) {
        return pending->replaces && pending->allowed && !pending->done && pending.get() != m_Opening;
    };
    return isOpen(name) && std::find(m_Closing.begin(), m_Closing.end(), name) == m_Closing.end() &&
           std::none_of(m_Requests.begin(), m_Requests.end(), replaces);
}

void Scenes::close(std::string name)
{
    for (const auto& pending : m_Requests)
        if (pending->name == name && !pending->replaces && !pending->done && pending.get() != m_Opening)
            finish(*pending, true);
    m_Closing.push_back(std::move(name));
}

bool Scenes::isOpen(std::string_view name) const
{
    // Hides a half built scene, and also an old one of the same name while it is being replaced.
    if (m_Opening && m_Opening->name == name) return false;
    const std::vector<Scene*> scenes = m_World.scenes();
    return std::any_of(scenes.begin(), scenes.end(), [&](const Scene* scene) { return scene->name() == name; });
}

std::vector<std::string> Scenes::openNames() const
{
    std::vector<std::string> names;
    for (const Scene* scene : m_World.scenes())
        if (isOpen(scene->name())) names.push_back(scene->name());
    return names;
}

std::vector<std::string> Scenes::loadingNames() const
{
    std::vector<std::string> names;
    for (const auto& pending : m_Requests)
        if (!pending->done) names.push_back(pending->name);
    return names;
}

std::vector<SceneObject*> Scenes::roots(std::string_view name) const
{
    for (const Scene* scene : m_World.scenes())
        if (scene->name() == name) return scene->roots();
    return {};
}

// ---- where scenes come from

namespace {
class MadeScene : public SceneSource {
public:
    explicit MadeScene(std::function<std::vector<SceneObject*>()> build) : m_Build(std::move(build)) {}
    std::vector<SceneObject*> build() override { return m_Build(); }

private:
    std::function<std::vector<SceneObject*>()> m_Build;
};
}

void Scenes::provide(std::string name, std::function<std::vector<SceneObject*>()> build)
{
    m_Made[std::move(name)] = std::move(build);
}

std::unique_ptr<SceneSource> Scenes::source(const std::string& name) const
{
    if (auto made = m_Made.find(name); made != m_Made.end()) return std::make_unique<MadeScene>(made->second);
    for (const Provider& provider : m_Providers)
        if (auto source = provider(name)) return source;
    return nullptr;
}

// ---- the changes at the end of a frame

void Scenes::finish(State& request, bool failed)
{
    request.done = true;
    request.failed = failed;
    if (!failed) request.progress = 1;
    request.source.reset();
}

bool Scenes::prepare(State& request)
{
    // Kept in the request, so that reading goes on from frame to frame instead of starting anew.
    if (!request.source) request.source = source(request.name);
    if (!request.source || request.source->failed()) {
        Log::error("There is no scene \"" + request.name + "\"");
        finish(request, true);
        return false;
    }
    float read = request.source->progress();
    request.progress = read * 0.9f;
    if (request.background) return read >= 1 && request.allowed;
    while (!request.source->failed() && request.source->progress() < 1) {
    }
    // A source that failed during the wait goes through prepare once more, which logs it and ends
    // the request.
    return request.source->failed() ? prepare(request) : request.allowed;
}

void Scenes::openPrepared(State& request)
{
    // It was to be replaced first, but what should have replaced it could not be read.
    if (!request.replaces && isOpen(request.name)) return finish(request, false);
    // Built before anything goes: a scene that cannot be read leaves all as it was.
    std::vector<SceneObject*> trees;
    try {
        trees = request.source->build();
    } catch (...) {
        Log::exception(request.name, "opening a scene");
        return finish(request, true);
    }
    m_Opening = &request;
    std::vector<Scene*> old;
    if (request.replaces) old = m_World.scenes();
    for (Scene* scene : old) m_World.closeScene(*scene);
    m_World.runDestruction();

    // The new scene is there and active before the old ones are removed, so the active scene is
    // not among those that go.
    Scene& scene = m_World.addScene(request.name);
    if (request.replaces) m_World.setActiveScene(scene);
    std::vector<std::string> gone;
    for (Scene* closing : old) {
        if (!closing->name().empty()) gone.push_back(closing->name());
        m_World.removeScene(*closing);
    }
    // Raised before the new trees are adopted and with m_Opening still set, so isOpen is false in
    // the handlers even when a scene replaces itself.
    for (const std::string& name : gone) closed.raiseGuarded(name);
    m_World.adopt(trees, scene);
    m_Opening = nullptr;
    finish(request, false);
    opened.raiseGuarded(request.name);
}

void Scenes::change()
{
    // The list is emptied first: a close() called by a handler waits for the next frame. The
    // active scene is passed over.
    for (const std::string& name : std::exchange(m_Closing, {})) {
        for (Scene* scene : m_World.scenes()) {
            if (scene->name() != name || scene == &m_World.activeScene()) continue;
            m_World.closeScene(*scene);
            m_World.runDestruction();
            m_World.removeScene(*scene);
            closed.raiseGuarded(name);
        }
    }
    // What is asked for while scenes are built comes with the next frame.
    bool blocked = false;
    // A copy, since handlers may call open() and make m_Requests grow.
    for (const auto& request : std::vector(m_Requests)) {
        if (request->done) continue;
        // Reading goes on even while blocked. With Town replacing in the background and Hud added
        // after it, Hud waits at 0.9 until Town is open; otherwise Town would take it away again.
        bool ready = prepare(*request);
        if (ready && !blocked)
            openPrepared(*request);
        else if (request->replaces && request->allowed && !request->done)
            blocked = true;
    }
    std::erase_if(m_Requests, [](const auto& request) { return request->done; });
}
