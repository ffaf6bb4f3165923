/*
 * Holds settings as plain texts and converts them only when asked, so a malformed value shows up
 * at its first use. read() replaces the whole map, so takeFrom() must come after it for the
 * command line to win. settings() keeps one shared instance, which it reads on first use.
 */
#include "engine/device/settings.h"

#include <charconv>
#include <stdexcept>
#include <yaml-cpp/yaml.h>

static std::runtime_error refusal(std::string_view key, const char* what)
{
    return std::runtime_error("setting " + std::string(key) + " " + what);
}

void Settings::read(const std::string& path)
{
    const std::optional<std::string> file = readFile(path);
    if (!file) throw std::runtime_error("no settings file " + path);

    // Filled apart from m_Values, so a file that fails halfway leaves the old settings whole.
    std::map<std::string, std::string, std::less<>> values;
    try {
        for (const auto& entry : YAML::Load(*file)) values[entry.first.Scalar()] = entry.second.as<std::string>();
    } catch (const YAML::Exception& error) {
        // Its own text may quote a value.
        throw std::runtime_error(path + " line " + std::to_string(error.mark.line + 1) +
                                 ": a key and a value are expected");
    }
    m_Values = std::move(values);
}

void Settings::takeFrom(int argc, const char* const* argv)
{
    for (int i = 1; i < argc; ++i) {
        if (std::string_view(argv[i]) != "--set") continue;
        // Steps past the pair so that it isn't examined as an option; a missing one becomes empty
        // and is refused below.
        const std::string_view pair = i + 1 < argc ? argv[++i] : "";
        // Only the first equals sign divides: "a=b=c" sets a to "b=c", and "a=" sets it to an
        // empty text.
        const size_t equals = pair.find('=');
        if (equals == pair.npos || equals == 0) throw std::runtime_error("--set wants key=value");
        set(std::string(pair.substr(0, equals)), std::string(pair.substr(equals + 1)));
    }
}

std::string Settings::text(std::string_view key) const
{
    const auto found = m_Values.find(key);
    if (found == m_Values.end()) throw refusal(key, "is missing");
    return found->second;
}

template<class Number>
static Number parse(std::string_view key, const std::string& text, const char* refused)
{
    Number value;
    const char* end = text.data() + text.size();
    const auto [last, error] = std::from_chars(text.data(), end, value);
    // The whole text must be used up: "12px" is refused, as is "1.5" for an integer. Empty and
    // overflowing texts give an error code.
    if (error != std::errc() || last != end) throw refusal(key, refused);
    return value;
}

int Settings::integer(std::string_view key) const { return parse<int>(key, text(key), "is no whole number"); }

double Settings::number(std::string_view key) const { return parse<double>(key, text(key), "is no number"); }

bool Settings::flag(std::string_view key) const
{
    const std::string value = text(key);
    if (value != "true" && value != "false") throw refusal(key, "is neither true nor false");
    return value == "true";
}

Bytes Settings::bytes(std::string_view key) const
{
    std::optional<Bytes> bytes = fromHex(text(key));
    if (!bytes) throw refusal(key, "is no list of hexadecimal digits");
    return *std::move(bytes);
}

static std::unique_ptr<Settings> s_OfThisRun;

Settings& settings()
{
    if (!s_OfThisRun) {
        auto fresh = std::make_unique<Settings>();
        // Read before it is stored: if this throws, the next call starts again.
        fresh->read();
        s_OfThisRun = std::move(fresh);
    }
    return *s_OfThisRun;
}

// References obtained from settings() earlier are invalid after this.
void forgetSettings() { s_OfThisRun.reset(); }
