#pragma once
#include "engine/object/scene.h"
#include "engine/object/scene_object.h"
#include "engine/object/task_runner.h"

// Everything that lives: the open scenes with their objects, and the passes that call them. The frame loop calls the
// passes in their order; nobody else needs to.
class World {
public:
    World();
    ~World();
    World(const World&) = delete;
    World& operator=(const World&) = delete;
    static World& current();
    static bool exists();

    // ---- scenes
    Scene& addScene(std::string name);
    Scene& activeScene() { return *m_ActiveScene; }
    void setActiveScene(Scene& scene) { m_ActiveScene = &scene; }
    std::vector<Scene*> scenes() const; // in order of opening, without the survivors
    Scene& survivors() { return *m_Survivors; }
    // Marks all objects of the scene for destruction; whatever is created in it from now on is marked, too.
    void closeScene(Scene& scene);
    void removeScene(Scene& scene); // once its objects are gone
    // Puts finished trees into a scene or below a parent and brings them to life in one activation.
    void adopt(const std::vector<SceneObject*>& roots, Scene& scene, SceneObject* parent = nullptr);
    // Keeps a root object through scene changes.
    void survive(SceneObject& root);

    // ---- finding among active objects of all scenes; none when there is nothing
    SceneObject* find(std::string_view nameOrRootPath) const; // "Name" or "/Root/Child"
    SceneObject* findTagged(std::string_view tag) const;
    std::vector<SceneObject*> roots() const; // survivors first, inactive ones too

    // ---- the passes of a frame
    void runStarts();
    void runSteps(Callbacks callback);
    void runLaterCalls();
    void runDestruction();
    // Ends everything that lives, for the end of the engine.
    void destroyAll();
    TaskRunner& tasks() { return m_Tasks; }
    void tellPaused(bool paused);
    void tellFocused(bool focused);
    void tellQuitting();

    // While objects are being destroyed or the engine shuts down, accessors make nothing new.
    bool isDestroying() const { return m_Destroying; }

private:
    friend class SceneObject;
    friend class Component;
    friend class TaskRunner;

    void activate(std::vector<SceneObject*> tops);
    static void switchOn(SceneObject& object, std::vector<Component*>& components);
    static void switchOff(SceneObject& object, std::vector<Component*>& components);
    void deactivate(SceneObject& top);
    void hearOfHiding(SceneObject& object);
    void fallAsleep(Component& component);
    void callCreated(Component& component);
    void callEnabled(Component& component);
    void callDisabled(Component& component);
    void callShown(Component& component);
    void callHidden(Component& component);
    void bringAlive(Component& component);
    void awaitStart(Component& component);
    void mark(SceneObject& object);
    void sleep(Component& component);
    template<class Step>
    void runSteps(const std::vector<Component*>& components, const char* name, Step step);
    template<class Call>
    void tellAll(const char* callback, Call call);

    struct ArmedCall {
        Component* component; // none for the destruction of an object
        Ref<SceneObject> object;
        Component::LaterCall call;
        bool real;
        double due;
        uint64_t frame;
        bool cancelled = false;
    };
    void runLaterCalls(bool real, double now);

    std::vector<std::unique_ptr<Scene>> m_Scenes;
    Scene* m_ActiveScene = nullptr;
    std::unique_ptr<Scene> m_Survivors;
    int m_Hidings = 0; // `deactivate` calls under way

    std::vector<Component*> m_Starts; // by the order in which they were first enabled
    size_t m_NextStart = 0;
    uint64_t m_LastEnableOrder = 0;
    std::vector<Component*> m_Steps[3]; // by the order of their starts
    uint32_t m_StepPass = 0;            // the number of the pass under way, 0 between passes
    uint32_t m_LastStepPass = 0;

    std::vector<std::shared_ptr<ArmedCall>> m_Calls;
    TaskRunner m_Tasks;
    std::vector<SceneObject*> m_Doomed;
    std::vector<Component*> m_DoomedComponents;
    bool m_Destroying = false;
};
