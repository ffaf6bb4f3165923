/*
 * Loads the axes and buttons of the input table from a YAML file. A missing file and broken YAML
 * both end as a std::runtime_error that names the path, so callers have one kind of error to
 * handle.
 */
#include "engine/input/input_table.h"

#include "engine/device/files.h"

#include <stdexcept>
#include <yaml-cpp/yaml.h>

static std::vector<std::string> words(const YAML::Node& list)
{
    // A list that is absent from the file gives no words and no error.
    std::vector<std::string> words;
    for (const auto& word : list) words.push_back(word.as<std::string>());
    return words;
}

InputTable InputTable::read(const std::string& path)
{
    const std::optional<std::string> file = readFile(path);
    if (!file) throw std::runtime_error("no input table " + path);
    InputTable table;
    try {
        const YAML::Node root = YAML::Load(*file);
        for (const auto& entry : root["axes"]) {
            const YAML::Node& from = entry.second;
            // The values follow the order of the fields in Axis; swapping two of the same type
            // would still compile. Stick, pair and mouse may be left out and are then empty.
            table.axes[entry.first.as<std::string>()] = {
                words(from["less"]), words(from["more"]), from["stick"].as<std::string>(""),
                from["pair"].as<std::string>(""), from["mouse"].as<std::string>("")};
        }
        for (const auto& entry : root["buttons"]) table.buttons[entry.first.as<std::string>()] = words(entry.second);
    } catch (const YAML::Exception& error) {
        throw std::runtime_error(path + ": " + error.what());
    }
    return table;
}
