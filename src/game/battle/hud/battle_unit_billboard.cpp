/*
 * Ties the common billboard to a machine: its hit points, name, element and side. attachTarget
 * subscribes to the unit and sets up the look from its present side and type; a side change
 * repeats that from the start. Boss signs are also moved in each late frame so that they stay
 * below the clock.
 */
#include "game/battle/hud/battle_unit_billboard.h"

#include "engine/math/numbers.h"
#include "engine/object/scene_object.h"
#include "engine/render/camera.h"
#include "engine/ui/image.h"
#include "engine/ui/theme.h"
#include "game/battle/units/attributes/npc_attrib_cpn.h"
#include "game/battle/units/unit.h"
#include "game/tables/units/unit_info.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/ui_char_element_type.h"

DESCRIBE(BattleUnitBillboard) { OPTIONAL_FIELDS(m_TargetUnit); }

// By default it belongs to the machine above it.
void BattleUnitBillboard::created()
{
    if (!m_TargetUnit) m_TargetUnit = object().getAbove<Unit>();
}

bool BattleUnitBillboard::isTargetInited() const { return m_TargetUnit->PrepareModelDone(); }
int BattleUnitBillboard::CurHp() { return m_TargetUnit->attrib().CurHp(); }
int BattleUnitBillboard::MaxHp() { return m_TargetUnit->attrib().CurAttrib().hpMax; }

Vector3 BattleUnitBillboard::placeOverHead() const
{
    const CharBaseInfo* info = m_TargetUnit->attrib().getCharInfo();
    return {0, (info ? info->bodyHeight : 0) + ABOVE_HEAD, 0};
}

void BattleUnitBillboard::lateFrame()
{
    BattleBaseBillboard::lateFrame();
    if (m_IsBoss && m_TargetUnit) stayBelowClock();
}

// Giants are taller than the picture.
void BattleUnitBillboard::stayBelowClock()
{
    constexpr float CLOCK = 0.1f; // of the picture's height
    constexpr float SIGN = 1.9f;  // height of a sign of full size, while the sum of the blows jumps
    const Camera* camera = Camera::main();
    if (!camera) return;
    // Each frame starts from the normal place; otherwise the last lowering would remain and the
    // sign couldn't rise again.
    object().setLocalPosition(placeOverHead());
    const SceneObject& eye = camera->object();
    const Vector3 way = object().position() - eye.position();
    // Half the picture's height at the sign's depth. It is zero or less when the sign is level
    // with or behind the camera, and then nothing is lowered.
    const float top = glm::dot(way, eye.forward()) * std::tan(camera->fieldOfView / 2 * DEGREES_TO_RADIANS);
    // The clock's share is doubled because top is half a height. With top 10 the limit is 8; a
    // sign at 7 with scale 1 reaches 8.9 and is lowered by 0.9.
    const float tooHigh = glm::dot(way, eye.up()) + SIGN * object().localScale().y - top * (1 - 2 * CLOCK);
    if (top > 0 && tooHigh > 0) object().setPosition(object().position() - eye.up() * tooHigh);
}

void BattleUnitBillboard::attachTarget()
{
    UnitAttribCPN& attrib = m_TargetUnit->attrib();
    attrib.hpMpChangedEvent.add(this, &BattleUnitBillboard::OnUnitHPMPChanged);
    m_TargetUnit->changeSideEvent.add(this, &BattleUnitBillboard::OnUnitChangeSide);

    const auto* npc = attrib.get<NPCAttribCPN>();
    const bool isHostile = Unit::isHostileSide(m_TargetUnit->SideId(), Unit::PLAYER_SIDEID);
    // All three conditions count, so a boss that comes over to the player's side loses its boss
    // look.
    m_IsBoss = isHostile && npc && npc->npcType() == NPCType::Boss;
    // Helpers often look like the enemies; a green bar tells them apart.
    if (npc && m_UnitHPBar) m_UnitHPBar->setColor(Theme::current().color(isHostile ? "bad" : "good"));
    const CharBaseInfo* info = attrib.getCharInfo();
    write(m_UnitName, info ? info->DisplayName() : std::string());
    show(m_UnitName, m_IsBoss);
    show(m_UnitHPBarRoot, m_IsBoss);
    show(m_BossIcon, m_IsBoss);
    m_HPBarAppearAlways = m_IsBoss;
    if (m_UnitElementTypeIcon) m_UnitElementTypeIcon->SetByElementType(attrib.damageElementType());
    object().setLocalPosition(placeOverHead());
}

void BattleUnitBillboard::detachTarget()
{
    if (!m_TargetUnit) return;
    // attrib() is used here only while its component exists; the side event belongs to the unit
    // and is removed either way.
    if (m_TargetUnit->unitAttribComponent)
        m_TargetUnit->attrib().hpMpChangedEvent.remove(this, &BattleUnitBillboard::OnUnitHPMPChanged);
    m_TargetUnit->changeSideEvent.remove(this, &BattleUnitBillboard::OnUnitChangeSide);
}

void BattleUnitBillboard::OnUnitHPMPChanged(Unit*) { BattleBaseBillboard::OnUnitHPMPChanged(); }

void BattleUnitBillboard::OnUnitChangeSide()
{
    // Detaching first keeps both handlers from being subscribed twice.
    detachTarget();
    attachTarget();
    ShowOrHide();
}
