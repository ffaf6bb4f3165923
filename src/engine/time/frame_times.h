#pragma once
#include <string>
#include <string_view>

// Writes down where the time of each frame goes, for developers; see "Speed" in docs/engine.md. Does nothing unless it
// was asked for.
class FrameTimes {
public:
    static void writeTo(const std::string& path);

    static void beginFrame();
    // All time since the last part went into this one.
    static void spentOn(const char* part);
    static void endFrame();

    // Something that happens now and then and may take long, named from its beginning to the end of its block.
    class Work {
    public:
        Work(const char* kind, std::string_view name) : m_Kind(kind), m_Name(name), m_Begin(s_AreWanted ? now() : 0) {}
        ~Work()
        {
            if (s_AreWanted) end();
        }
        Work(const Work&) = delete;

    private:
        void end() const;

        const char* m_Kind;
        std::string_view m_Name;
        double m_Begin;
    };

private:
    static double now(); // in milliseconds
    static inline bool s_AreWanted = false;
};
