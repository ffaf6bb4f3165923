#pragma once
#include "engine/object/component.h"
#include "game/core/text/text_group.h"

class LanguageString;

// Holds all texts that a player reads. Code asks for them by name (`say.h`); tables and servers use numbers.
//
// Each scene has one with a template of the texts. The first one that starts makes the live store from it, which
// survives changes of the scene; the downloaded bundle replaces it.
class TextResLang : public Component {
public:
    // In the language of the game; "TEXT_UIText_300" for a missing text. The reference is valid until the store is
    // replaced.
    static const std::string& get(TextResGroupEnum group, int index);

    // The live store; makes it from the template if there is none.
    static LanguageString* findTextResInstance(const LanguageString* storeTemplate);
    // Replaces the live store by a copy of the template. Does nothing and answers none while there is no live store.
    static LanguageString* replaceTextResInstance(const LanguageString* storeTemplate);
    static LanguageString* textResInstance();

protected:
    void created() override;

private:
    static LanguageString* install(const LanguageString* storeTemplate);

    Ref<LanguageString> textRes;

    DESCRIBED(TextResLang, Component)
};
