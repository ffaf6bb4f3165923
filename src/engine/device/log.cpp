/*
 * Sends a line to the terminal, to a file if one is open, and to the living LogReaders. Info,
 * warnings, errors and caught exceptions all end in write(). One mutex guards the file, the list
 * of readers and the lines inside them, so threads cannot mix their output. It is not recursive:
 * nothing may log while holding it.
 */
#include "engine/device/log.h"

#include <cstdio>
#include <exception>
#include <mutex>

namespace {

struct Outlets {
    std::mutex mutex;
    FILE* file = nullptr;
    std::vector<LogReader*> readers;
};

// Never destroyed: class-wide values may still log while the process ends.
Outlets& outlets()
{
    static Outlets& everywhere = *new Outlets;
    return everywhere;
}

// The errors of a chain, outermost first: "cannot open the bundle: file too short".
std::string fullText(const std::exception& error)
{
    std::string text = error.what();
    try {
        std::rethrow_if_nested(error);
    } catch (const std::exception& cause) {
        text += ": " + fullText(cause);
    } catch (...) {
        text += ": unknown error";
    }
    return text;
}

}

void Log::write(Level level, std::string_view text, std::string_view context)
{
    // Indexed by the enumerator, so the order must be that of Level. A warning "no icon" with the
    // context "shop" prints "warning: [shop] no icon".
    static constexpr const char* MARKS[] = {"", "warning: ", "error: "};

    std::string printed = MARKS[int(level)];
    if (!context.empty()) printed.append("[").append(context).append("] ");
    printed.append(text).append("\n");

    Outlets& out = outlets();
    std::lock_guard lock(out.mutex);
    for (FILE* stream : {stderr, out.file}) {
        if (!stream) continue;
        fwrite(printed.data(), 1, printed.size(), stream);
        // Without this, a crash could lose lines still in the buffer.
        fflush(stream);
    }
    for (LogReader* reader : out.readers) reader->m_Lines.push_back({level, std::string(text), std::string(context)});
}

void Log::exception(std::string_view context, std::string_view failed)
{
    std::string text(failed);
    if (!text.empty()) text += " failed: ";
    try {
        // Throws the current error again to learn its type; outside a catch block this ends the
        // program.
        throw;
    } catch (const std::exception& caught) {
        text += fullText(caught);
    } catch (...) {
        text += "unknown error";
    }
    error(text, context);
}

void Log::openFile(const std::string& path)
{
    FILE* file = fopen(path.c_str(), "we");
    // Warns before taking the lock, because write() takes it too. An earlier file stays in use.
    if (!file) return warning("the log file cannot be written: " + path);

    Outlets& out = outlets();
    std::lock_guard lock(out.mutex);
    if (out.file) fclose(out.file);
    out.file = file;
}

LogReader::LogReader()
{
    std::lock_guard lock(outlets().mutex);
    outlets().readers.push_back(this);
}

// Waits for a write under way, so that none touches a reader that is gone.
LogReader::~LogReader()
{
    std::lock_guard lock(outlets().mutex);
    std::erase(outlets().readers, this);
}

std::vector<Log::Line> LogReader::lines() const
{
    std::lock_guard lock(outlets().mutex);
    return m_Lines;
}

bool LogReader::saw(std::string_view part) const
{
    std::lock_guard lock(outlets().mutex);
    return std::any_of(m_Lines.begin(), m_Lines.end(),
                       [&](const Log::Line& line) { return line.text.find(part) != std::string::npos; });
}
