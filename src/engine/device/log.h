#pragma once
#include <string>
#include <string_view>
#include <vector>

// What the program tells its developers. Lines go to the terminal and to the log file, from any thread.
// Never put the query of an address, a request, a reply or a stored setting into a line: all may carry a player's
// secrets.
class Log {
public:
    enum class Level { Info, Warning, Error };

    struct Line {
        Level level;
        std::string text;
        std::string context;
    };

    // The text is kept word for word. The context tells whom it concerns, such as the path of a scene object.
    static void info(std::string_view text, std::string_view context = {}) { write(Level::Info, text, context); }
    static void warning(std::string_view text, std::string_view context = {}) { write(Level::Warning, text, context); }
    static void error(std::string_view text, std::string_view context = {}) { write(Level::Error, text, context); }
    static void write(Level level, std::string_view text, std::string_view context = {});

    // Inside a catch block: the caught error with all errors that led to it, and what it put an end to.
    static void exception(std::string_view context = {}, std::string_view failed = {});

    // From now on every line also goes into this file, which starts empty.
    static void openFile(const std::string& path);
};

// Collects the lines that are written while it lives.
class LogReader {
public:
    LogReader();
    ~LogReader();
    LogReader(const LogReader&) = delete;
    LogReader& operator=(const LogReader&) = delete;

    std::vector<Log::Line> lines() const;
    bool saw(std::string_view part) const;

private:
    friend class Log;
    std::vector<Log::Line> m_Lines;
};
