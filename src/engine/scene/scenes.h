#pragma once
#include "engine/object/world.h"

#include <map>

// The source of one scene: reads its data, then builds its objects.
class SceneSource {
public:
    virtual ~SceneSource() = default;
    // 0 to 1; at 1 it is ready to build. Data is read in the background; opening a scene at once polls this.
    virtual float progress() const { return 1; }
    virtual bool failed() const { return false; }
    // The finished trees, made as templates; the scene brings them to life.
    virtual std::vector<SceneObject*> build() = 0;
};

// Tells how far the opening of a scene is.
class SceneRequest {
public:
    // Below 0.9 while data is read, 0.9 when it is ready, 1 when the scene is open.
    float progress() const { return m_State ? m_State->progress : 1; }
    // After the scene's `created` and `enabled`, or when it failed.
    bool done() const { return !m_State || m_State->done; }
    bool failed() const { return m_State && m_State->failed; }
    // While it is held back, a scene that is ready does not open, and the old ones stay.
    void allowActivation(bool allow)
    {
        if (m_State) m_State->allowed = allow;
    }

private:
    friend class Scenes;
    struct State {
        std::string name;
        bool replaces = true;
        bool background = false;
        bool allowed = true;
        bool done = false;
        bool failed = false;
        float progress = 0;
        std::unique_ptr<SceneSource> source;
    };
    std::shared_ptr<State> m_State;
};

// Opens and closes scenes. Every change happens at the end of a frame.
class Scenes {
public:
    enum class Mode { REPLACE, ADD };
    enum class Timing { AT_ONCE, BACKGROUND };

    explicit Scenes(World& world);
    ~Scenes();
    static Scenes& current();

    SceneRequest open(std::string name, Mode mode = Mode::REPLACE, Timing timing = Timing::AT_ONCE);
    // Takes one added scene away.
    void close(std::string name);

    bool isOpen(std::string_view name) const; // only once it is built
    std::string activeName() const { return m_World.activeScene().name(); }
    std::vector<std::string> openNames() const;    // in order of opening
    std::vector<std::string> loadingNames() const; // asked for and not open yet
    std::vector<SceneObject*> roots(std::string_view name) const;

    // With the scene's name; the closed one no longer counts as open.
    Event<const std::string&> opened;
    Event<const std::string&> closed;

    // Where scenes come from: asked in order, none when the source has no scene of that name.
    using Provider = std::function<std::unique_ptr<SceneSource>(const std::string& name)>;
    void addProvider(Provider provider) { m_Providers.push_back(std::move(provider)); }
    // A scene made by code, for tests and tools.
    void provide(std::string name, std::function<std::vector<SceneObject*>()> build);

    // Carries out what was asked; the frame loop calls it last.
    void change();

private:
    using State = SceneRequest::State;
    std::unique_ptr<SceneSource> source(const std::string& name) const;
    bool willBeOpen(const std::string& name) const;
    bool prepare(State& request); // true when it can be opened now
    void openPrepared(State& request);
    void finish(State& request, bool failed);

    World& m_World;
    std::vector<Provider> m_Providers;
    std::map<std::string, std::function<std::vector<SceneObject*>()>> m_Made;
    std::vector<std::shared_ptr<State>> m_Requests;
    std::vector<std::string> m_Closing;
    State* m_Opening = nullptr; // carried out at this moment
};
