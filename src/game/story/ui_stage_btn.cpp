/*
 * Draws one stage button from the account's record of the stage and passes the player's choice on.
 * Setting the stage only stores it; RefreshDisplay then works out win, stars, lock, number and
 * event marks anew. It reads whether the button is the last on its map, so SetNextStagePos has to
 * run before it, and that in turn measures from the button's own position. A click is judged by
 * the lock of the latest refresh.
 */
#include "game/story/ui_stage_btn.h"

#include "engine/math/rotation.h"
#include "engine/text/format.h"
#include "engine/ui/image.h"
#include "engine/ui/rect.h"
#include "game/account/battles/event_stage_data.h"
#include "game/account/battles/stage_plays.h"
#include "game/account/inventory_net.h"
#include "game/account/runtime_data_manager.h"
#include "game/tables/stages/stage_info.h"
#include "game/ui/framework/popup_panel.h"
#include "game/ui/widgets/parts.h"
#include "texts/PopupText.h"

DESCRIBE(UIStageBtn)
{
    FIELDS(m_StageNumber, m_StageNumber_Hard, m_StarIcons, m_EmptyStar, m_NormalStar, m_StageImage, m_LockIcon,
           m_ClearIcon, m_SelectedIcon, m_EventIcons, m_TimedEventDropIcon, m_NextMapRoad);
    OPERATIONS(OnButtonClicked);
}

StageInfo* UIStageBtn::stageInfo() const { return m_StageInfo.get(); }

bool UIStageBtn::isAllowToPlay() const { return m_StageInfo && account().IsStageRequirementPass(*m_StageInfo) > 0; }

void UIStageBtn::RefreshDisplay()
{
    const auto history = m_StageInfo ? account().GetStageHistory(m_StageInfo->stageId) : nullptr;
    const bool isWon = history && history->WinCount >= 1;
    ShowWon(isWon);
    // A stage without history gets three times false, so its stars are drawn empty. The loop goes
    // by the icons, so there may be no more than three of them.
    const auto stars = history ? history->Stars() : std::array<bool, 3>{};
    for (size_t i = 0; i < m_StarIcons.size(); ++i) m_StarIcons[i]->setSprite(stars[i] ? m_NormalStar : m_EmptyStar);
    // An open stage carries the mark until it is won. The last one keeps it after the win, as no
    // later button on this map could take it over.
    const bool isNext = isAllowToPlay() && (!isWon || m_isLastStage); // where the player goes next
    show(m_SelectedIcon, isNext);
    object().get<UIImage>()->setStyle(isNext ? "accent" : "plain"); // a transparent one, but keys begin there
    LockStage(!isAllowToPlay());
    ShowNumbers();
    ShowTimedEventDropIcon();
}

// Only a stage that was won has a road to the next one.
void UIStageBtn::ShowWon(bool isWon)
{
    show(m_ClearIcon, isWon);
    // This overrules the road that SetNextStagePos has shown, so the refresh has to come second.
    show(m_NextMapRoad, isWon && !m_isLastStage);
}

void UIStageBtn::LockStage(bool isLocked)
{
    m_isLock = isLocked;
    show(m_LockIcon, isLocked);
    m_StageImage->setColor(isLocked ? Color{0.5f, 0.5f, 0.5f, 1} : Color{});
}

void UIStageBtn::ShowNumbers()
{
    const bool isHard = m_StageInfo && m_StageInfo->hardMode > 0;
    show(m_StageNumber, m_StageInfo && !isHard);
    show(m_StageNumber_Hard, isHard);
    if (!m_StageInfo) return;
    const std::string number = format("{0}-{1}", m_StageInfo->chapterNameId, m_StageInfo->chapterStageNumber);
    write(isHard ? m_StageNumber_Hard : m_StageNumber, number);
}

void UIStageBtn::ShowTimedEventDropIcon()
{
    const EventStageData* event = m_StageInfo ? activeEventOf(m_StageInfo->stageId) : nullptr;
    enum Mark { NONE = -1, EXP_HALF, EXP_TWICE, CASH_HALF, CASH_TWICE, DROPS_TWICE }; // half as much again, or twice
    const auto markOf = [](const EventStageData& event) {
        // The first match wins, drops before cash before EXP: cash at 150 with EXP at 200 gives
        // CASH_HALF, and the EXP bonus stays unmarked.
        if (event.ExtraDropCountModifier >= 200) return DROPS_TWICE;
        if (event.ExtraCashModifier >= 200) return CASH_TWICE;
        if (event.ExtraCashModifier >= 150) return CASH_HALF;
        if (event.ExtraExpModifier >= 200) return EXP_TWICE;
        return event.ExtraExpModifier >= 150 ? EXP_HALF : NONE;
    };
    const bool hasDrops = event && event->ExtraDropGroupId > 0;
    // An event with a drop group of its own is left to the drop icon and gets none of these marks.
    // NONE is -1 and equals no index, so the loop then hides them all.
    const Mark mark = event && !hasDrops ? markOf(*event) : NONE;
    for (size_t i = 0; i < m_EventIcons.size(); ++i) show(m_EventIcons[i], int(i) == mark);
    const auto& drops = state().EventStageDropDataList;
    show(m_TimedEventDropIcon, hasDrops && std::any_of(drops.begin(), drops.end(), [&](const EventStageDropData& drop) {
                                   return drop.GroupId == event->ExtraDropGroupId;
                               }));
}

void UIStageBtn::SetBtnImage(const Ref<Sprite>& sprite)
{
    if (m_StageImage && sprite) m_StageImage->setSprite(sprite);
}

void UIStageBtn::SetNextStagePos(float x, float y, bool isLast)
{
    m_NextPos = {x, y};
    m_isLastStage = isLast;
    show(m_NextMapRoad, !isLast);
    if (isLast) return;
    // From (0, 0) to (30, 40) the road is turned by about 53 degrees and made 50 long; its height
    // stays.
    m_NextMapRoad->object().setLocalRotation(rotationFromAngles(getDirection()));
    m_NextMapRoad->setSize({glm::distance(m_NextPos, Vector2(object().localPosition())), m_NextMapRoad->height()});
}

Vector3 UIStageBtn::getDirection() const
{
    const Vector2 way = m_NextPos - Vector2(object().localPosition());
    return {0, 0, glm::degrees(std::atan2(way.y, way.x))};
}

void UIStageBtn::SetBtnEvent(std::shared_ptr<Event<>> event)
{
    if (event) OpenStageDetailEvent = std::move(event);
}

void UIStageBtn::OnButtonClicked()
{
    if (m_isLock || !m_StageInfo) {
        popups().Confirm(m_StageInfo ? lockOf(*m_StageInfo) : say(PopupText::STAGE_LOCKED));
        return;
    }
    // Stored before the event is raised, so that whoever answers it finds the stage there.
    state().battleStageInfo = m_StageInfo;
    if (OpenStageDetailEvent) (*OpenStageDetailEvent)();
}
