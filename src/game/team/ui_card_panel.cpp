/*
 * Fills a machine's card from its table record and the player's improvements, and keeps the
 * optional model in step with the card. Machines given only as a table record are first turned
 * into a unit by `fresh`, so one method does all the drawing.
 */
#include "game/team/ui_card_panel.h"

#include "game/battle/models/ui_char_model_rt_loader.h"
#include "game/tables/units/unit_info.h"
#include "game/team/member_records.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/ui_char_element_type.h"
#include "game/ui/widgets/ui_tarvex_name_text.h"

DESCRIBE(UICardPanel)
{
    OPTIONAL_FIELDS(m_TypeIcon, m_Model);
    OPERATIONS(OnMachinePress);
}

void UICardPanel::SetCardDetail(const CharInfo& unit) { SetCardDetail(fresh(unit)); }

void UICardPanel::SetCardDetail(const NetUnitInfo& unit)
{
    const CharInfo* info = unit.charInfo();
    // Without a table record the card keeps what it showed before.
    if (!info) return;
    if (m_Model) m_Model->SetCharInfo(unit.charInfo());
    ShowPicture(info->cardGraphicRef);
    ShowRare(info->rare, info->tarvexSeriesIndex);
    if (m_TypeIcon) m_TypeIcon->SetByElementType(info->defaultDamageElementType);
    m_CharName->SetTarvexName(info->DisplayName(), unit.Quality);
    ShowFrame(CharInfo::GetDisplayQualityIndex(unit.Quality));
    ShowStars(unit.Star, info->maxStar);
    ShowLevel(unit.Level);
    ShowBattlePoint(unit.GetBattlePoint());
}

// ---- the machine itself

void UICardPanel::enabled()
{
    MemberCard::enabled();
    // The model is switched on and off along with the card, here and in disabled.
    show(m_Model, true);
}

void UICardPanel::disabled()
{
    MemberCard::disabled();
    show(m_Model, false);
}

void UICardPanel::PlayLevelUpAnimation(Callback<> ended)
{
    // `ended` belongs to the card's animation alone; the machine's move starts beside it and does
    // not report back.
    MemberCard::PlayLevelUpAnimation(std::move(ended));
    OnMachinePress();
}

void UICardPanel::OnMachinePress()
{
    if (m_Model) m_Model->ModelAnimation();
}
