/*
 * Ties a label to a text of the game: a layout value is read into a LayoutText, checked against
 * the authored texts and shown when the component is enabled. LayoutTextForm takes a packed pair,
 * a bare number or a name, and only a name makes it search the authored texts. A name that is not
 * found is kept for whatIsWrong() to report.
 */
#include "game/core/text/game_text.h"

#include "engine/object/scene_object.h"
#include "engine/scene/suggest.h"
#include "engine/text/number.h"
#include "engine/ui/label.h"
#include "game/core/config/game_config.h"
#include "game/core/text/authored_texts.h"
#include "game/core/text/text_res_lang.h"

DESCRIBE(GameText)
{
    FIELD_NAMED(group, m_Group);
    FIELD_NAMED(says, m_Text);
    FIELD_NAMED(alone, m_Alone);
    NEEDS(UILabel);
}

namespace {
// Only needed where layouts are read from their sources; packs hold numbers.
const AuthoredTexts& authoredTexts()
{
    // Read from disk at the first use and kept; later changes to the files are not seen.
    static const AuthoredTexts texts = [] {
        AuthoredTexts texts;
        texts.read();
        return texts;
    }();
    return texts;
}

struct LayoutTextForm {
    static bool read(LayoutText& text, const Value& value)
    {
        text = {};
        if (const auto* packed = value.as<Value::List>()) {
            // write() stores -1 for a missing group, and here it becomes none again.
            if (const int group = int(packed->at(0).number()); group >= 0) text.group = TextResGroupEnum(group);
            text.number = int(packed->at(1).number());
            return true;
        }
        const auto* word = value.as<std::string>();
        if (!word) return false;
        // A bare number leaves the group open, so that the group of the component applies.
        if (const auto number = readNumber<int>(*word)) {
            text.number = *number;
            return true;
        }
        const size_t point = word->find('.');
        const std::string name = point == word->npos ? *word : word->substr(point + 1);
        // BACK is searched as UILabelText.BACK, which groupOfNames() leads to UILabel.
        const auto group = AuthoredTexts::groupOfNames(point == word->npos ? "UILabelText" : word->substr(0, point));
        const auto number = group ? authoredTexts().numberOf(*group, name) : std::nullopt;
        // The group is kept even if the name is not found, so that the suggestions come from the
        // right list.
        text.group = group;
        text.number = number.value_or(-1);
        if (!number) text.unknown = *word;
        return true;
    }
    static Value write(const LayoutText& text)
    {
        return {Value::List{{int64_t(text.group ? int(*text.group) : -1)}, {int64_t(text.number)}}};
    }
};
}
const Kind KindOf<LayoutText>::kind = SpecialKind<LayoutText, LayoutTextForm>::make();

std::string GameText::whatIsWrong() const
{
    const std::string wrong = whatIsWrongWith(m_Text);
    return wrong.empty() ? whatIsWrongWith(m_Alone) : wrong;
}

std::string GameText::whatIsWrongWith(const LayoutText& said) const
{
    if (said.unknown.empty()) {
        // A number that has no text is not reported here.
        const auto& texts = authoredTexts().group(groupOf(said));
        const auto text = texts.find(said.number);
        return text != texts.end() && !text->second.fillings.empty()
                   ? "a text with places to fill needs code that fills them"
                   : "";
    }
    std::vector<std::string_view> names;
    for (const auto& [number, text] : authoredTexts().group(groupOf(said))) names.push_back(text.name);
    // Without a point find() gives npos, and adding 1 wraps to 0, so the whole name is compared.
    return "no text is called " + said.unknown + suggest(said.unknown.substr(said.unknown.find('.') + 1), names);
}

void GameText::enabled()
{
    // The text for playing alone counts only if it was given and online mode is off. A negative
    // number empties the label.
    const LayoutText& said = m_Alone.number < 0 || GameConfig::EnableOnlineMode ? m_Text : m_Alone;
    get<UILabel>()->setText(said.number < 0 ? "" : TextResLang::get(groupOf(said), said.number));
}
