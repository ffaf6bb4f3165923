/*
 * Keeps a machine's face, bars and point images in step with its attributes. Follow() and Leave()
 * add and remove the same pair of handlers, which merely set a mark, and frame() does the painting
 * at most once per frame. Derived headers decide which machine is followed and when face and rank
 * are refreshed.
 */
#include "game/battle/hud/ui_unit_hp_mp_header_base.h"

#include "engine/math/numbers.h"
#include "engine/ui/image.h"
#include "game/battle/hud/ui_unit_state_bar.h"
#include "game/battle/modes/battle_coop_manager.h"
#include "game/battle/units/attributes/char_attrib_cpn.h"
#include "game/battle/units/nl_unit.h"
#include "game/tables/units/unit_info.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/ui_face_icon.h"

DESCRIBE(UIUnitHpMpHeaderBase)
{
    OPTIONAL_FIELDS(m_HpBar, m_DamageShieldBar, m_UnitFace, m_SpPoints, m_DashPoints, m_DamageRank);
}

namespace {
constexpr Color DOWN{0.35f, 0.35f, 0.35f, 1};

// Each image stands for a hundred points; the last one is filled in part.
void showPoints(const std::vector<Ref<UIImage>>& images, int points)
{
    for (const Ref<UIImage>& image : images) {
        // Points go below zero once they are used up, which hides the remaining images: 120 points
        // fill the first, a fifth of the second, and no third.
        show(image, points >= 1);
        if (image) image->setAmount(std::min(float(points) / UIUnitHpMpHeaderBase::POINTS_EACH, 1.0f));
        points -= UIUnitHpMpHeaderBase::POINTS_EACH;
    }
}
}

void UIUnitHpMpHeaderBase::OnUnitHPMPChanged(Unit* targetUnit)
{
    m_IsHPMPChanged = true;
    m_TargetUnit = targetUnit;
}

void UIUnitHpMpHeaderBase::Leave(Unit* unit)
{
    // A machine may have lost its attributes by now; there is then nothing to unsubscribe from.
    if (!unit || !unit->unitAttribComponent) return;
    unit->attrib().hpMpChangedEvent.remove(this, &UIUnitHpMpHeaderBase::OnUnitHPMPChanged);
    unit->attrib().damageShieldChangedEvent.remove(this, &UIUnitHpMpHeaderBase::OnUnitHPMPChanged);
}

void UIUnitHpMpHeaderBase::Follow(Unit* unit)
{
    m_IsHPMPChanged = true;
    m_TargetUnit = unit;
    // An empty target is allowed and just ends the updates.
    if (!unit) return;
    unit->attrib().hpMpChangedEvent.add(this, &UIUnitHpMpHeaderBase::OnUnitHPMPChanged);
    unit->attrib().damageShieldChangedEvent.add(this, &UIUnitHpMpHeaderBase::OnUnitHPMPChanged);
}

void UIUnitHpMpHeaderBase::ShowFace()
{
    if (!m_UnitFace || !m_TargetUnit) return;
    if (const auto* owned = m_TargetUnit->object().get<CharAttribCPN>())
        m_UnitFace->SetUnitInfo(owned->charUnitInfo.get());
    else
        m_UnitFace->SetCharInfo(dynamic_cast<CharInfo*>(m_TargetUnit->charInfo()), true);
}

void UIUnitHpMpHeaderBase::frame()
{
    // The values are read here and not in the handler, so several hits in one frame are painted
    // together.
    if (!m_IsHPMPChanged) return;
    m_IsHPMPChanged = false;
    if (!m_TargetUnit) return;
    UnitAttribCPN& attrib = m_TargetUnit->attrib();
    const int most = attrib.CurAttrib().hpMax;
    // Converted before dividing, since whole numbers would give 0 for anything below the maximum.
    if (m_HpBar) m_HpBar->setFillAmount(most ? float(attrib.CurHp()) / float(most) : 0);
    if (m_DamageShieldBar) m_DamageShieldBar->setFillAmount(attrib.DamageShieldRemainRatio());
    showPoints(m_SpPoints, attrib.CurSp());
    showPoints(m_DashPoints, attrib.CurDashPt());
    if (m_UnitFace) m_UnitFace->SetFaceColor(attrib.CurHp() < 1 ? DOWN : Color());
}

void UIUnitHpMpHeaderBase::SetColor(const Color& color)
{
    if (m_UnitFace) m_UnitFace->Tint(color);
    if (m_HpBar) m_HpBar->SetColor(color);
    // Images may be missing from the layout, hence the test for each.
    for (const Ref<UIImage>& point : m_SpPoints)
        if (point) point->setColor(color);
}

void UIUnitHpMpHeaderBase::UpdateDamageRank()
{
    const auto* unit = dynamic_cast<const NLUnit*>(m_TargetUnit.get());
    const auto* battle = dynamic_cast<const BattleCoopManager*>(BattleManager::I());
    // Only an NLUnit has the room id by which the cooperative battle looks up its rank.
    const int rank = unit && battle ? battle->GetDamageRankByIndex(unit->m_RoomUnitUniqueId) : 0;
    if (rank > 0) write(m_DamageRank, rank);
    show(m_DamageRank, rank > 0);
}
