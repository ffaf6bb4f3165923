#pragma once
#include "engine/data/ordered_map.h"

#include <string>
#include <string_view>

// Translates the game's names of buttons, such as "Attack", into those that the player has assigned. Names without an
// assignment stay as they are.
class InputMapper {
public:
    using Names = OrderedMap<std::string, std::string>;

    static float GetAxis(const std::string& axisName); // smoothed
    static float GetAxisRaw(const std::string& axisName);
    static bool GetButton(const std::string& buttonName);
    static bool GetButtonDown(const std::string& buttonName);
    static bool GetButtonUp(const std::string& buttonName);

    static std::string translateAxis(const std::string& axisName);
    static std::string translateButton(const std::string& buttonName);
    // `saveFlag` keeps the assignment for the next start.
    static void setTranslateAxis(const std::string& axisName, const std::string& targetName, bool saveFlag);
    static void setTranslateButton(const std::string& buttonName, const std::string& targetName, bool saveFlag);

    // The text in the preferences. A new one is used from the next start on.
    static std::string ButtonMapStorage();
    static void setButtonMapStorage(const std::string& text);

    // Reads "Attack=(Dash);Dash=(Attack);" up to the first mistake.
    static void loadDictionary(Names& map, std::string_view text);
    static std::string saveDictionary(const Names& map);
};
