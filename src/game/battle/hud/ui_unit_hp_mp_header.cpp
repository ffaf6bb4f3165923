/*
 * Draws the gauges of the player's side: a bar that scales its image, the shared base of the
 * headers, the large header of the steered machine and the small ones of the others. Follow()
 * subscribes to a machine's events, the events only set a mark, and frame() reads the values and
 * paints them. Whoever changes the machine must call Leave() for the old one before Follow(),
 * since Follow() does not unsubscribe.
 */
#include "game/battle/hud/ui_unit_hp_mp_header.h"

#include "engine/math/numbers.h"
#include "engine/math/vector.h"
#include "engine/ui/image.h"
#include "engine/ui/rect.h"
#include "game/battle/modes/battle_coop_manager.h"
#include "game/battle/modes/battle_manager.h"
#include "game/battle/units/attributes/char_attrib_cpn.h"
#include "game/battle/units/nl_unit.h"
#include "game/battle/units/unit.h"
#include "game/core/text/text_res_lang.h"
#include "game/tables/units/unit_info.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/ui_face_icon.h"

// A bar whose width shows a value. A mark can follow its end; it stands beside the image, below an object whose origin
// is the middle of the full bar.
class UIUnitStateBar : public Component {
public:
    float fillAmount() const { return percent; }
    void setFillAmount(float amount);
    void SetColor(const Color& color);

protected:
    void created() override;

private:
    Ref<SceneObject> m_EndTransform;
    Ref<UIImage> m_ImageCompRef;
    // Size of the full bar, taken from the layout.
    Vector2 m_dummySize{0, 0};
    float percent = 1;

    DESCRIBED(UIUnitStateBar, Component)
};

DESCRIBE(UIUnitStateBar)
{
    OPTIONAL_FIELDS(m_EndTransform);
    NEEDS(UIImage);
}

void UIUnitStateBar::created()
{
    m_ImageCompRef = get<UIImage>();
    // Read once, before the first change. Each later width is computed from it, so repeated calls
    // do not shrink the bar further.
    m_dummySize = m_ImageCompRef->rect().size();
}

void UIUnitStateBar::SetColor(const Color& color)
{
    if (m_ImageCompRef) m_ImageCompRef->setColor(color);
}

void UIUnitStateBar::setFillAmount(float amount)
{
    percent = clamp01(amount);
    if (!m_ImageCompRef) return;
    m_ImageCompRef->rect().setSize({m_dummySize.x * percent, m_dummySize.y});
    if (!m_EndTransform) return;
    // A bar with its pivot on the left ends at its share of the width, any other is taken to
    // shrink towards the right. For a width of 200 filled to 0.25, the mark goes to (0.25 - 0.5) *
    // 200 = -50 in the first case and to (0.75 - 0.5) * 200 = 50 in the second.
    const float end = m_ImageCompRef->rect().pivot().x < 0.5f ? percent : 1 - percent;
    const Vector3 place = m_EndTransform->localPosition();
    m_EndTransform->setLocalPosition({m_dummySize.x * (end - 0.5f), place.y, place.z});
}

DESCRIBE(UIUnitHpMpHeaderBase)
{
    OPTIONAL_FIELDS(m_HpBar, m_DamageShieldBar, m_UnitFace, m_SpPoints, m_DashPoints, m_DamageRank);
}

namespace {
constexpr Color DOWN{0.35f, 0.35f, 0.35f, 1};

// Each image stands for a hundred points; the last one is filled in part.
void showPoints(const std::vector<Ref<UIImage>>& images, int points)
{
    // With 250 points, three images are filled to 1, 1 and 0.5. A fourth one finds -50 left and is
    // hidden.
    for (const Ref<UIImage>& image : images) {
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
    // attrib() is used only while the machine still has its attribute component.
    if (!unit || !unit->unitAttribComponent) return;
    unit->attrib().hpMpChangedEvent.remove(this, &UIUnitHpMpHeaderBase::OnUnitHPMPChanged);
    unit->attrib().damageShieldChangedEvent.remove(this, &UIUnitHpMpHeaderBase::OnUnitHPMPChanged);
}

void UIUnitHpMpHeaderBase::Follow(Unit* unit)
{
    // Marked as changed at once, so that the next frame paints the new machine without waiting for
    // an event.
    m_IsHPMPChanged = true;
    m_TargetUnit = unit;
    if (!unit) return;
    unit->attrib().hpMpChangedEvent.add(this, &UIUnitHpMpHeaderBase::OnUnitHPMPChanged);
    unit->attrib().damageShieldChangedEvent.add(this, &UIUnitHpMpHeaderBase::OnUnitHPMPChanged);
}

void UIUnitHpMpHeaderBase::ShowFace()
{
    if (!m_UnitFace || !m_TargetUnit) return;
    // A machine with CharAttribCPN shows its own unit record, any other the general data of its
    // type.
    if (const auto* owned = m_TargetUnit->object().get<CharAttribCPN>())
        m_UnitFace->SetUnitInfo(owned->charUnitInfo.get());
    else
        m_UnitFace->SetCharInfo(dynamic_cast<CharInfo*>(m_TargetUnit->charInfo()), true);
}

void UIUnitHpMpHeaderBase::frame()
{
    if (!m_IsHPMPChanged) return;
    // Cleared before the values are read; however many events came since the last frame, they cost
    // one update.
    m_IsHPMPChanged = false;
    if (!m_TargetUnit) return;
    UnitAttribCPN& attrib = m_TargetUnit->attrib();
    const int most = attrib.CurAttrib().hpMax;
    // A maximum of 0 gives an empty bar instead of a division by zero.
    if (m_HpBar) m_HpBar->setFillAmount(most ? float(attrib.CurHp()) / float(most) : 0);
    if (m_DamageShieldBar) m_DamageShieldBar->setFillAmount(attrib.DamageShieldRemainRatio());
    showPoints(m_SpPoints, attrib.CurSp());
    showPoints(m_DashPoints, attrib.CurDashPt());
    // Grey below 1 hit point; the normal colour returns with the first update above that.
    if (m_UnitFace) m_UnitFace->SetFaceColor(attrib.CurHp() < 1 ? DOWN : Color());
}

void UIUnitHpMpHeaderBase::SetColor(const Color& color)
{
    if (m_UnitFace) m_UnitFace->Tint(color);
    if (m_HpBar) m_HpBar->SetColor(color);
    for (const Ref<UIImage>& point : m_SpPoints)
        if (point) point->setColor(color);
}

void UIUnitHpMpHeaderBase::UpdateDamageRank()
{
    const auto* unit = dynamic_cast<const NLUnit*>(m_TargetUnit.get());
    const auto* battle = dynamic_cast<const BattleCoopManager*>(BattleManager::I());
    // 0 stands for no rank, as when the machine is no NLUnit or the battle is not a cooperative
    // one.
    const int rank = unit && battle ? battle->GetDamageRankByIndex(unit->m_RoomUnitUniqueId) : 0;
    if (rank > 0) write(m_DamageRank, rank);
    show(m_DamageRank, rank > 0);
}

// The large header, for the machine that the player steers.
class UIUnitHpMpHeader : public UIUnitHpMpHeaderBase {
public:
    void OnControlUnitChanged(Unit* oldUnit, Unit* nextUnit);

protected:
    void started() override;

private:
    DESCRIBED(UIUnitHpMpHeader, UIUnitHpMpHeaderBase)
};

DESCRIBE(UIUnitHpMpHeader) {}

void UIUnitHpMpHeader::started()
{
    BattleManager* battle = BattleManager::I();
    if (!battle) return;
    // The machine may have been chosen before this header started, and that event would be missed.
    OnControlUnitChanged(nullptr, battle->m_ControlUnit.get());
    battle->controlUnitChangedEvent.add(this, &UIUnitHpMpHeader::OnControlUnitChanged);
}

void UIUnitHpMpHeader::OnControlUnitChanged(Unit* oldUnit, Unit* nextUnit)
{
    // Comes before the comparison, so that an event for an unchanged machine still refreshes the
    // rank.
    if (m_TargetUnit) UpdateDamageRank();
    if (oldUnit == nextUnit) return;
    Leave(oldUnit);
    if (m_TargetUnit.get() == nextUnit) Leave(nextUnit); // rooms raise the event twice for the same machine
    Follow(nextUnit);
    // The machine before may have left the face grey.
    if (m_UnitFace) m_UnitFace->SetFaceColor({});
    ShowFace();
    UpdateDamageRank();
}

DESCRIBE(UIUnitSubHeader) { OPTIONAL_FIELDS(m_SelectedArrow, m_IconBg, m_EmotionPanel, m_EmotionText); }

void UIUnitSubHeader::enabled() { show(m_EmotionPanel, false); }

void UIUnitSubHeader::AssignTargetUnit(Unit* targetUnit)
{
    // Following the same machine again would add its handlers twice.
    if (m_TargetUnit.get() == targetUnit) return;
    if (m_TargetUnit) {
        Leave(m_TargetUnit.get());
        m_TargetUnit->receiveEmotionEvent.remove(this, &UIUnitSubHeader::OnreceiveEmotion);
    }
    Follow(targetUnit);
    // Without a machine the gauges keep what they last showed, because frame() paints nothing for
    // an empty target.
    if (!targetUnit) return;
    targetUnit->receiveEmotionEvent.add(this, &UIUnitSubHeader::OnreceiveEmotion);
    ShowFace();
}

void UIUnitSubHeader::OnreceiveEmotion(int emotionId)
{
    if (!m_EmotionPanel || !m_EmotionText) return;
    // Otherwise the older message's timer would hide the new one: with messages at 0 and 3
    // seconds, the second would vanish at 5 instead of 8.
    stop(m_ShowEmotionCoroutine);
    show(m_EmotionPanel, false); // hidden and shown again, so that its animation restarts
    m_EmotionText->setText(TextResLang::get(TextResGroupEnum::CoopMessage, emotionId));
    m_ShowEmotionCoroutine = start(ShowEmotion());
}

Task UIUnitSubHeader::ShowEmotion()
{
    show(m_EmotionPanel, true);
    co_await realSeconds(EMOTION_SECONDS);
    show(m_EmotionPanel, false);
}
