#pragma once
#include "engine/device/database.h"

#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <variant>

// What this device remembers for the player: numbers and texts by exact key. A written value can be read at once and is
// on disk within half a second; a thread of its own carries it there, so that a slider may write in every frame. The
// last good copy of the file lies beside it and takes its place when it is found damaged.
class Preferences {
public:
    // Without a path nothing is kept when the program ends.
    explicit Preferences(std::string path = {});
    ~Preferences();

    // A number of the other kind is converted: to the nearest integer, or the default when it does not fit. Text and
    // numbers do not stand for each other. Reading never makes an entry.
    float number(std::string_view key, float missing = 0) const;
    int integer(std::string_view key, int missing = 0) const;
    std::string text(std::string_view key, std::string_view missing = {}) const;

    void set(std::string_view key, float value) { write(key, value); }
    void set(std::string_view key, int value) { write(key, value); }
    void set(std::string_view key, std::string_view value) { write(key, std::string(value)); }
    // These belong together: whatever happens, all of them are on disk or none.
    void set(const std::map<std::string, std::string>& texts);

    // Returns when everything is on disk, for the moment before the system may end the program. False when it cannot be
    // brought there now.
    bool save();

private:
    using Value = std::variant<float, int, std::string>;
    using Values = std::map<std::string, Value, std::less<>>;

    void write(std::string_view key, Value value) { write(Values{{std::string(key), std::move(value)}}); }
    void write(Values values);
    bool readAll(sqlite3* file);
    bool store(const Values& values);

    const std::string m_Path;
    Values m_Values;
    std::unique_ptr<Database> m_Database;
    struct Saver;
    std::unique_ptr<Saver> m_Saver;
};
