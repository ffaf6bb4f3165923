#pragma once
#include <cstdint>
#include <functional>

// The clocks of the running game. All values are seconds as doubles; keep copies in double, too.
class Clocks {
public:
    // Grows by real time multiplied by the time scale. Inside a fixed step it is that step's own time.
    double game() const { return m_InFixedStep ? m_FixedTime : m_GameTime; }
    // How much game time this frame or fixed step covers; exactly 0 at time scale 0.
    double step() const { return m_InFixedStep ? m_FixedLength : m_FrameStep; }
    // Real time as of the start of this frame.
    double unscaled() const { return m_Unscaled; }
    double unscaledStep() const { return m_UnscaledStep; }
    // Real time since the start of the program at this very moment, also in the background.
    double real() const { return m_Source ? m_Source() : m_Unscaled; }
    uint64_t frame() const { return m_Frame; }

    double fixedLength() const { return m_FixedLength; }
    void setFixedLength(double seconds) { m_FixedLength = seconds; }
    // Holds from the next frame on.
    double scale() const { return m_Scale; }
    void setScale(double scale) { m_Scale = scale; }
    // The most game time that one frame adds, before scaling: a battle need not make up for a stall in a hundred steps.
    void setLongestFrame(double seconds) { m_LongestFrame = seconds; }
    void setRealSource(std::function<double()> secondsSinceStart) { m_Source = std::move(secondsSinceStart); }

    void beginFrame(double realSeconds);
    // Enters the next fixed step that is due in this frame, or leaves the last one and answers false.
    bool nextFixedStep();

private:
    double m_GameTime = 0, m_FrameStep = 0, m_FixedTime = 0;
    double m_Unscaled = 0, m_UnscaledStep = 0;
    double m_Scale = 1, m_FixedLength = 0.02, m_LongestFrame = 0.1;
    uint64_t m_Frame = 0;
    bool m_InFixedStep = false;
    std::function<double()> m_Source;

    friend Clocks& clocks();
    static Clocks s_Running;
};

// Those of the one engine that runs.
inline Clocks& clocks() { return Clocks::s_Running; }
