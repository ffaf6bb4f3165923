/*
 * Measures each frame in milliseconds and writes one line for it: its number, its whole time, the
 * time of each part, then the works that took long. writeTo must open the file first; then
 * beginFrame, spentOn after each part and endFrame follow in turn, sharing the static state below
 * without a lock.
 */
#include "engine/time/frame_times.h"

#include "engine/device/log.h"

#include <chrono>
#include <cstdio>
#include <fstream>
#include <map>
#include <vector>

static constexpr double LONG = 0.3; // milliseconds; shorter work is not worth a word

static std::ofstream s_File;
static long s_Frame = 0;
static double s_Begin = 0, s_Last = 0;
static std::vector<std::pair<const char*, double>> s_Parts;
static std::map<std::string, double> s_Works;

static std::string text(double milliseconds)
{
    char written[32];
    std::snprintf(written, sizeof written, "%.1f", milliseconds);
    return written;
}

double FrameTimes::now()
{
    return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

void FrameTimes::writeTo(const std::string& path)
{
    s_File.open(path);
    s_AreWanted = s_File.is_open();
    if (!s_AreWanted) Log::warning("The times of frames cannot be written: " + path);
}

void FrameTimes::beginFrame()
{
    if (!s_AreWanted) return;
    s_Parts.clear();
    s_Works.clear();
    s_Begin = s_Last = now();
}

void FrameTimes::spentOn(const char* part)
{
    if (!s_AreWanted) return;
    const double time = now();
    // The pointer is kept until the line is written, so the name must live that long, as a literal
    // does.
    s_Parts.emplace_back(part, time - std::exchange(s_Last, time));
}

void FrameTimes::endFrame()
{
    if (!s_AreWanted) return;
    s_File << ++s_Frame << ' ' << text(now() - s_Begin);
    for (const auto& [part, spent] : s_Parts) s_File << ' ' << part << '=' << text(spent);
    // The limit applies to the sum: two works of 0.2 with the same name are listed as 0.4.
    for (const auto& [work, spent] : s_Works)
        if (spent > LONG) s_File << "; " << work << ' ' << text(spent);
    s_File << '\n';
}

void FrameTimes::Work::end() const { s_Works[std::string(m_Kind) + ' ' + std::string(m_Name)] += now() - m_Begin; }
