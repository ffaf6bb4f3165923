#pragma once
#include "engine/object/component.h"
#include "game/core/text/text_group.h"

class LanguageString;

// Where every text that a player reads comes from. Code asks for it by name (`say.h`); numbers come from tables and
// servers.
//
// Stands alone on an object of each scene, with the texts that the scene brings along; the first one installs them, and
// they live through all scenes until those of the downloaded bundle take their place.
class TextResLang : public Component {
public:
    // The text in the language that the game speaks; "TEXT_UIText_300" when there is none. Good until the store is
    // replaced.
    static const std::string& get(TextResGroupEnum group, int index);

    // The live store: the one there is, or a copy of the template.
    static LanguageString* findTextResInstance(const LanguageString* storeTemplate);
    // Puts a copy of the template in place of the live store; none while there is no live store.
    static LanguageString* replaceTextResInstance(const LanguageString* storeTemplate);
    static LanguageString* textResInstance();

protected:
    void created() override;

private:
    static LanguageString* install(const LanguageString* storeTemplate);

    Ref<LanguageString> textRes;

    DESCRIBED(TextResLang, Component)
};
