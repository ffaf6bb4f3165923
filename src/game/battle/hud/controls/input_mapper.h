#pragma once
#include "engine/data/ordered_map.h"

#include <string>
#include <string_view>

// Lets players assign keys: the game asks for "Attack", and this asks the input for whatever stands for it. Without an
// assignment a name stands for itself.
class InputMapper {
public:
    using Names = OrderedMap<std::string, std::string>;

    static float GetAxis(const std::string& axisName); // follows the raw value smoothly
    static float GetAxisRaw(const std::string& axisName);
    static bool GetButton(const std::string& buttonName);
    static bool GetButtonDown(const std::string& buttonName);
    static bool GetButtonUp(const std::string& buttonName);

    static std::string translateAxis(const std::string& axisName);
    static std::string translateButton(const std::string& buttonName);
    // `saveFlag`: also for the next time.
    static void setTranslateAxis(const std::string& axisName, const std::string& targetName, bool saveFlag);
    static void setTranslateButton(const std::string& buttonName, const std::string& targetName, bool saveFlag);

    // As the preferences keep it; what is written counts from the next start on.
    static std::string ButtonMapStorage();
    static void setButtonMapStorage(const std::string& text);

    // "Attack=(Dash);Dash=(Attack);": what is broken ends the list.
    static void loadDictionary(Names& map, std::string_view text);
    static std::string saveDictionary(const Names& map);
};
