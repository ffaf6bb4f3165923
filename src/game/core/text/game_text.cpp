#include "game/core/text/game_text.h"

#include "engine/object/scene_object.h"
#include "engine/ui/label.h"
#include "game/core/text/text_res_lang.h"

DESCRIBE(GameText)
{
    FIELD_NAMED(group, m_Group);
    FIELD_NAMED(says, m_Text);
    NEEDS(UILabel);
}

void GameText::enabled() { get<UILabel>()->setText(TextResLang::get(m_Group, m_Text)); }
