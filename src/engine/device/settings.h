#pragma once
#include "engine/crypto/bytes.h"
#include "engine/device/files.h"

#include <map>
#include <string>
#include <string_view>

// What differs between builds: server addresses, salts, keys, switches. Read from settings.yaml, where every key is
// explained; the command line overrides single values with `--set key=value`. No value is ever written to the log.
class Settings {
public:
    // Reads the file in place of what was there. Throws when it is no list of keys and values.
    void read(const std::string& path = programFile("settings.yaml"));
    void set(std::string key, std::string value) { m_Values[std::move(key)] = std::move(value); }
    // Takes all `--set key=value` out of the arguments of the program.
    void takeFrom(int argc, const char* const* argv);

    bool has(std::string_view key) const { return m_Values.contains(key); }

    // These throw when the key is missing or its value is of another kind; the key is named, the value is not.
    std::string text(std::string_view key) const;
    int integer(std::string_view key) const;
    double number(std::string_view key) const;
    bool flag(std::string_view key) const;
    Bytes bytes(std::string_view key) const; // written as hexadecimal digits

    // With an answer for a missing key.
    std::string text(std::string_view key, std::string_view missing) const
    {
        return has(key) ? text(key) : std::string(missing);
    }
    int integer(std::string_view key, int missing) const { return has(key) ? integer(key) : missing; }
    double number(std::string_view key, double missing) const { return has(key) ? number(key) : missing; }
    bool flag(std::string_view key, bool missing) const { return has(key) ? flag(key) : missing; }

private:
    std::map<std::string, std::string, std::less<>> m_Values;
};

// The settings of this run. The first call reads the file.
Settings& settings();
// The next call reads it anew; for tests, which change single values.
void forgetSettings();
