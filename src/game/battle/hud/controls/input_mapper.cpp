/*
 * Sends every query of an axis or button through a table of the player's assignments before it
 * reaches the input device. Axes and buttons have a table each, read from the preferences at its
 * first use and then kept in memory. The setters change that table at once and write it back as
 * text only on request.
 */
#include "game/battle/hud/controls/input_mapper.h"

#include "engine/device/device.h"
#include "engine/input/input.h"
#include "engine/object/static.h"

#include <optional>

static constexpr char AXIS_KEY[] = "InputMapper_axis", BUTTON_KEY[] = "InputMapper_button";
static constexpr std::string_view OPENS = "=(", CLOSES = ");";

static Static<std::optional<InputMapper::Names>> s_AxisMap, s_ButtonMap;

static InputMapper::Names& kept(Static<std::optional<InputMapper::Names>>& map, const char* key)
{
    // The empty optional means "not read yet", so a table without entries isn't read again at each
    // query.
    if (!*map) InputMapper::loadDictionary(map->emplace(), device().preferences.text(key));
    return **map;
}
static InputMapper::Names& axisMap() { return kept(s_AxisMap, AXIS_KEY); }
static InputMapper::Names& buttonMap() { return kept(s_ButtonMap, BUTTON_KEY); }

static std::string translate(const InputMapper::Names& map, const std::string& name)
{
    // Looks up one step only. With Attack assigned to Dash and Dash to Attack, "Attack" gives
    // "Dash" and stops there, so a swap can't loop.
    const std::string* assigned = map.find(name);
    return assigned ? *assigned : name;
}
std::string InputMapper::translateAxis(const std::string& axisName) { return translate(axisMap(), axisName); }
std::string InputMapper::translateButton(const std::string& buttonName) { return translate(buttonMap(), buttonName); }

void InputMapper::setTranslateAxis(const std::string& axisName, const std::string& targetName, bool saveFlag)
{
    axisMap().set(axisName, targetName);
    if (saveFlag) device().preferences.set(AXIS_KEY, saveDictionary(axisMap()));
}

void InputMapper::setTranslateButton(const std::string& buttonName, const std::string& targetName, bool saveFlag)
{
    buttonMap().set(buttonName, targetName);
    // The text holds the whole table, so assignments made earlier without `saveFlag` are saved
    // along with this one.
    if (saveFlag) setButtonMapStorage(saveDictionary(buttonMap()));
}

std::string InputMapper::ButtonMapStorage() { return device().preferences.text(BUTTON_KEY); }
void InputMapper::setButtonMapStorage(const std::string& text) { device().preferences.set(BUTTON_KEY, text); }

float InputMapper::GetAxis(const std::string& axisName) { return input().axis(translateAxis(axisName)); }
float InputMapper::GetAxisRaw(const std::string& axisName) { return input().rawAxis(translateAxis(axisName)); }
bool InputMapper::GetButton(const std::string& buttonName) { return input().button(translateButton(buttonName)).held; }
bool InputMapper::GetButtonDown(const std::string& buttonName)
{
    return input().button(translateButton(buttonName)).wentDown;
}
bool InputMapper::GetButtonUp(const std::string& buttonName)
{
    return input().button(translateButton(buttonName)).wentUp;
}

void InputMapper::loadDictionary(Names& map, std::string_view text)
{
    while (!text.empty()) {
        const size_t opens = text.find(OPENS);
        // An empty name or a missing "=(" ends the reading; entries set before it stay in the map.
        if (opens == 0 || opens == text.npos) return;
        const std::string logical(text.substr(0, opens));
        text.remove_prefix(opens + OPENS.size());
        // In "Dash);Dash=(Attack);" the end is at 4, so 6 characters go and the next name comes
        // first. Without an end the rest of the text is the value.
        const size_t closes = text.find(CLOSES);
        map.set(logical, std::string(text.substr(0, closes)));
        text.remove_prefix(closes == text.npos ? text.size() : closes + CLOSES.size());
    }
}

std::string InputMapper::saveDictionary(const Names& map)
{
    std::string text;
    // Nothing is escaped: a name must not contain "=(", nor its assignment ");".
    for (size_t i = 0; i < map.size(); ++i)
        text.append(map.keys()[i]).append(OPENS).append(map.values()[i]).append(CLOSES);
    return text;
}
