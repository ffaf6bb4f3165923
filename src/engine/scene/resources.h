#pragma once
#include "engine/object/scene_object.h"
#include "engine/scene/scenes.h"

// What comes with the program and is always there: assets, templates and scenes of the resources pack, by their path
// without ending, such as "ui/Icon". Loading answers at once, and gives the same object as long as anybody holds it.
class Resources {
public:
    // Takes the place of the one before; comes after the engine, which begins without any. False when the file is no
    // pack.
    static bool open(const std::string& packFile);

    template<class T = Referable>
    static Ref<T> load(std::string_view path)
    {
        if (T* fitting = dynamic_cast<T*>(mainOf(path))) return Ref<T>(fitting);
        for (Referable* part : partsOf(path))
            if (T* fitting = dynamic_cast<T*>(part)) return Ref<T>(fitting);
        return {};
    }
    // All that the files of this path hold, the main asset first.
    template<class T = Referable>
    static std::vector<Ref<T>> loadAll(std::string_view path)
    {
        std::vector<Ref<T>> all;
        for (Referable* part : partsOf(path))
            if (T* fitting = dynamic_cast<T*>(part)) all.emplace_back(fitting);
        return all;
    }

    // Frees what was loaded or kept of closed bundles and is held by nobody. Done in the next frame.
    class Unloading {
    public:
        bool done() const;

    private:
        friend class Resources;
        uint64_t m_Number = 0;
    };
    static Unloading unloadUnused();

    // For the frame loop: does what was asked.
    static void poll();
    static bool isAsked();
    // Scenes by name or path, out of open bundles and this pack; see Scenes.
    static std::unique_ptr<SceneSource> scene(const std::string& name);

private:
    static std::vector<size_t> filesOf(std::string_view path);
    static Referable* mainOf(std::string_view path);
    static std::vector<Referable*> partsOf(std::string_view path);
};
