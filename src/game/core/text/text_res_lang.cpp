/*
 * Looks up texts by group and number in one live store, which all components share through a
 * static reference. The first component to start adopts a store that is already in the world or
 * installs a copy of its template; while a store is live, later components destroy their own
 * objects. Both say() and direct callers read through get(), which answers a substitute name when
 * a step of the lookup fails.
 */
#include "game/core/text/text_res_lang.h"

#include "engine/device/settings.h"
#include "engine/object/static.h"
#include "engine/object/world.h"
#include "engine/text/format.h"
#include "game/core/config/game_config.h"
#include "game/core/text/language_string.h"
#include "game/core/text/say.h"

#include <map>

DESCRIBE(TextResLang) { FIELDS(textRes); }

static constexpr const char* STORE_NAME = "textResI";
static Static<Ref<LanguageString>> s_TextResInstance;

LanguageString* TextResLang::textResInstance() { return s_TextResInstance->get(); }

const std::string& TextResLang::get(TextResGroupEnum group, int index)
{
    if (LanguageString* store = textResInstance()) {
        const LanguageString::LangStringContent* language = store->defLang();
        if (language && size_t(group) < language->_groupContent.size()) {
            const std::vector<std::string>& texts = (*language)[size_t(group)]._textArray;
            // The cast turns a negative index into a huge one, so this one comparison refuses both
            // ends of the range.
            if (size_t(index) < texts.size()) return texts[size_t(index)];
        }
    }
    // The answer is a reference, so substitutes must outlive the call. A std::map never moves its
    // entries, so earlier references stay valid when others are added.
    static std::map<std::pair<TextResGroupEnum, int>, std::string> missing;
    std::string& text = missing[{group, index}];
    if (text.empty()) text = format("TEXT_{0}_{1}", group, index);
    return text;
}

const std::string& say(TextName<> text) { return TextResLang::get(text.group, text.number); }

void TextResLang::created()
{
    if (textResInstance())
        object().destroy();
    else
        findTextResInstance(textRes.get());
}

LanguageString* TextResLang::findTextResInstance(const LanguageString* storeTemplate)
{
    if (LanguageString* live = textResInstance()) return live;

    // The reference may be empty although the world has a store of this name; that one is adopted,
    // not doubled.
    const SceneObject* present = World::current().find(STORE_NAME);
    if (LanguageString* store = present ? present->get<LanguageString>() : nullptr) {
        s_TextResInstance = store;
        return store;
    }
    return install(storeTemplate);
}

LanguageString* TextResLang::replaceTextResInstance(const LanguageString* storeTemplate)
{
    LanguageString* old = textResInstance();
    if (!old) return nullptr;
    old->object().destroy();
    return install(storeTemplate);
}

LanguageString* TextResLang::install(const LanguageString* storeTemplate)
{
    if (!storeTemplate) return nullptr;
    LanguageString& store = SceneObject::copy(*storeTemplate);
    store.object().setName(STORE_NAME);
    // Without this the store would go away with the scene in which it was made.
    World::current().survive(store.object());
    // Until somebody chooses a language, the store speaks its own.
    if (settings().has("language")) store.ChooseLanguage(nameOf(*GameConfig::GameLangVersion));
    s_TextResInstance = &store;
    return &store;
}
