#include "game/account/inventory_net.h"
#include "game/account/runtime_data_manager.h"
#include "game/lessons/lesson_words.h"
#include "game/roster/ui_char_select_box.h"
#include "game/roster/ui_upgrade_char_quality_panel.h"
#include "game/roster/ui_upgrade_panel.h"
#include "game/story/ui_stage_btn.h"
#include "game/tables/stages/stage_info.h"
#include "game/tables/units/unit_info.h"
#include "game/ui/framework/popup_panel.h"
#include "game/ui/widgets/ui_face_icon.h"

// Lessons on machines: how to get, send and improve them. The machine Korrin has lessons of its own.

namespace {
using Lessons = UITutorMainScene;

const std::string LIST = "Screens/TarvexListPanel/Machines/List/All/", OWNED = LIST + "Owned",
                  MISSING = LIST + "Missing", MACHINE = "Screens/TarvexPanel/Machine", TABS = MACHINE + "/Side/Tabs",
                  LEVEL_UP = MACHINE + "/Side/Level/Pay/Up", TO_THE_TOP = MACHINE + "/Side/Level/Pay/Top",
                  STAR_UP = MACHINE + "/Side/Stars/Up", REFIT = MACHINE + "/Side/Refit",
                  REFITTED = "Screens/TarvexPanel/RefitDone", UNLOCK = "Screens/TarvexUnlockPanel/Unlock/Side/Ready/Go",
                  EGGS = "Screens/DrawEggPanel/Eggs/";

std::shared_ptr<NetUnitInfo> unitOf(const SceneObject& entry)
{
    const auto* box = entry.get<UICharSelectBox>();
    return box ? account().GetUnitInfo(box->GetSelectBoxItemId()) : nullptr;
}
bool isKorrin(const SceneObject& entry)
{
    const auto* box = entry.get<UICharSelectBox>();
    return box && box->GetSelectBoxItemId() == Lessons::KorrinCharId;
}
bool canBeUnlocked(const Lessons&, SceneObject& entry)
{
    const auto* box = entry.get<UICharSelectBox>();
    return box && box->GetCurrentShardCount() >= box->GetNextRareShardCount();
}
bool canLevelUp(const Lessons&, SceneObject& entry)
{
    const auto unit = unitOf(entry);
    return unit && unit->nextLevelCashCost() > 0;
}
bool canStarUp(const Lessons&, SceneObject& entry)
{
    const auto unit = unitOf(entry);
    return unit && unit->charInfo() && unit->ShardCount >= unit->nextStarShardCost() &&
           unit->Star < unit->charInfo()->maxStar;
}

// Whether the offers for these eggs are already unfolded.
bool isUnfolded(const Lessons& lessons) { return lessons.IsActive(EGGS + "Pibo/Sub"); }
bool areEggsShown(const Lessons& lessons) { return lessons.IsActive(EGGS + "View"); }
bool areEggsSeen(const Lessons& lessons) { return !areEggsShown(lessons); }

bool isPrizeShown(const Lessons&) { return popups().GetConfirmPanel() && popups().GetConfirmPanel()->IsDisplay(); }
bool hasSecondMachine(const Lessons&)
{
    const auto party = account().GetCurrentPartyInfo();
    return party && party->MemberOneCharInfoId != 0;
}
bool hasNoMoreStars(const Lessons& lessons) { return !lessons.get<UIUpgradePanel>(MACHINE).CanRareUp(); }
bool hasNoParts(const Lessons& lessons) { return !lessons.get<UIUpgradeCharQualityPanel>(REFIT).canUpgrade(); }
bool isRefitSeen(const Lessons& lessons)
{
    return lessons.IsActive(REFITTED) && lessons.get<UICharAdvancedAnimPanel>(REFITTED).IsReady();
}
bool isRefitClosed(const Lessons& lessons) { return !lessons.IsActive(REFITTED); }
bool hasLeftHome(const Lessons& lessons) { return !lessons.isFromLobby; }

// ---- what several lessons do

const std::vector<LessonStep> TO_MACHINES = {press(Says::TAP_HERE, MACHINES), ready("TarvexListPanel"), pause(0.5)};
// From the list to the machine's new parts, if there are some.
std::vector<LessonStep> refit(TutorFlag lesson)
{
    return {pressTab(Says::NEW_PARTS, TABS, UIUpgradePanel::QUALITY_UP),
            jumpIf(hasNoParts, "no parts"),
            press(Says::NEW_PARTS, REFIT + "/Step/Up"),
            mark(lesson),
            await(isRefitSeen),
            press(Says::NEW_PARTS, REFITTED + "/Show/Close/On"),
            await(isRefitClosed),
            jump("refitted"),
            place("no parts"),
            mark(lesson),
            place("refitted")};
}
const std::vector<LessonStep> FORGET_KORRIN = {mark(KORRIN_UNLOCK_TUTOR), mark(KORRIN_UPGRADE_TUTOR),
                                               mark(KORRIN_STARUP_TUTOR), mark(KORRIN_RANKUP_TUTOR),
                                               jump(LessonStep::NOTHING_FOLLOWS)};
// Opens the list and finds Korrin. Skips that when the lesson has not begun on the home screen.
std::vector<LessonStep> findKorrin(const std::string& orElse)
{
    return std::vector{jumpIf(hasLeftHome, "here")} + TO_MACHINES +
           std::vector{find(OWNED, [](const Lessons&, SceneObject& entry) { return isKorrin(entry); }).orGoTo(orElse),
                       pressFound(Says::TAP_HERE), ready("TarvexPanel"), place("here")};
}
}

std::vector<HubLesson> unitLessons()
{
    return {
        {"TutorDrawEggTutorial",
         std::vector{speakAs(ILWEI), tell(Says::YOU_GOT_AN_EGG), press(Says::EGGS_ARE_HERE, HOME + "Bar/Eggs"),
                     ready("DrawEggPanel"), tell(Says::WHEN_EGGS_ARE_FREE).beside(EGGS + "Pibo/Big/FreeTime"),
                     jumpIf(isUnfolded, "one"), press(Says::TAP_DOCKYARD_EGGS, EGGS + "Pibo/Big"), place("one"),
                     press(Says::OPEN_DOCKYARD_EGG, EGGS + "Pibo/Sub/One").calling("OnTutorFakeDrawBtn"),
                     await(areEggsShown), letHimUntil(areEggsSeen), speakAs(ILWEI_PLEASED), back(Says::GOOD_GO_BACK),
                     ready("IndexPanel"), speakAs(ODDA)} +
             TO_MACHINES +
             std::vector{find(MISSING, canBeUnlocked).orGoTo("none"), hide(LIST + "OwnedTitle"), hide(OWNED),
                         pressFound(Says::ENOUGH_SHARDS), press(Says::UNLOCK_IT, UNLOCK), mark(DRAW_EGG_TUTOR),
                         await(isPrizeShown), revealAll(), tell(Says::IT_FLIES_WITH_YOU), pause(0.5),
                         ready("TarvexListPanel"), jump("home"), place("none"), mark(DRAW_EGG_TUTOR), place("home"),
                         back()},
         "TutorTarvexParty"},
        {"TutorTarvexParty",
         {jumpIf(hasSecondMachine, "end"), tell(Says::PUT_IT_ON_THE_TEAM), press(Says::TO_THE_TEAM, TEAM),
          ready("PartyPanel"), pause(0.5),
          find("Screens/PartyPanel/Party/Machines/List/Grid",
               [](const Lessons&, SceneObject& entry) {
                   const auto* face = entry.get<UIFaceIcon>();
                   return face && !face->IsInParty();
               })
              .orGoTo("placed"),
          pressFound(Says::TAP_HERE), await(hasSecondMachine), place("placed"), back(), // which saves the team
          mark(TARVEX_PARTY_TUTOR), ready("IndexPanel"), forcePlus()},
         "TutorParty"},
        {"TutorParty",
         {speakAs(TASU), run([](Lessons& lessons) { lessons.PlayBossSound(); }), tell(Says::MAIL_ROUTE_BLOCKED),
          press(Says::ROUTE_MAP, LAUNCH), ready("StagePanel"), pause(0.5),
          find("Screens/StagePanel/Story/Chapter",
               [](const Lessons&, SceneObject& entry) {
                   const auto* stage = entry.get<UIStageBtn>();
                   return stage && stage->isAllowToPlay();
               })
              .whereItIs(),
          pressFound(Says::THIS_STAGE), ready("StageReadyPanel"), pause(0.5),
          press(Says::LAUNCH, "Screens/StageReadyPanel/Ready/Go/Start")}},
        {"TutorTarvexUpgrade",
         std::vector{tell(Says::LEVEL_UP_YOUR_MACHINE)} + TO_MACHINES +
             std::vector{find(OWNED, canLevelUp).orGoTo("none"),
                         pressFound(Says::TAP_HERE),
                         ready("TarvexPanel"),
                         pressTab(Says::STRONGER_STILL, TABS, UIUpgradePanel::LEVEL_UP),
                         press(Says::STRONGER_STILL, LEVEL_UP),
                         mark(UPGRADE_TUTOR),
                         watch(1.5),
                         tell(Says::ENGINE_SOUNDS_DIFFERENT),
                         jumpIf(hasNoMoreStars, "back"),
                         tell(Says::GIVE_IT_A_STAR_TOO),
                         pressTab(Says::STAR_UP, TABS, UIUpgradePanel::STAR_UP),
                         press(Says::STAR_UP, STAR_UP),
                         tell(Says::ALL_OF_IT_WENT_UP).beside(MACHINE + "/Side/Stars/Power"),
                         mark(STAR_UP_TUTOR),
                         watch(1.5),
                         place("back"),
                         back(),
                         ready("TarvexListPanel"),
                         jump("home"),
                         place("none"),
                         mark(UPGRADE_TUTOR),
                         mark(STAR_UP_TUTOR),
                         place("home"),
                         back()},
         "TutorUnboundedStageTutorial"},
        {"TutorTarvexStarUp",
         std::vector{tell(Says::ENOUGH_FOR_A_STAR)} + TO_MACHINES +
             std::vector{find(OWNED, canStarUp).orGoTo("none"), pressFound(Says::TAP_HERE), ready("TarvexPanel"),
                         pressTab(Says::STAR_UP, TABS, UIUpgradePanel::STAR_UP), press(Says::STAR_UP, STAR_UP),
                         tell(Says::ALL_OF_IT_WENT_UP).beside(MACHINE + "/Side/Stars/Power"), mark(STAR_UP_TUTOR),
                         watch(1.5), back(), ready("TarvexListPanel"), jump("home"), place("none"), mark(STAR_UP_TUTOR),
                         place("home"), back()},
         "TutorUnboundedStageTutorial"},
        {"TutorTarvexRankup",
         std::vector{tell(Says::PARTS_FOR_A_REFIT), press(Says::STRAIGHT_TO_IT, LEADER), ready("TarvexPanel")} +
             refit(TARVEX_RANKUP_TUTOR) + std::vector{back(), ready("IndexPanel"), forcePlus()},
         HubLesson::DIRECTOR},
        {"TutorOneButtonLevelup",
         {tell(Says::ALL_LEVELS_AT_ONCE), press(Says::STRAIGHT_TO_IT, LEADER), ready("TarvexPanel"),
          pressTab(Says::STRONGER_STILL, TABS, UIUpgradePanel::LEVEL_UP), press(Says::STRONGER_STILL, TO_THE_TOP),
          mark(ONE_BUTTON_LEVELUP_TUTOR), watch(1.5), back(), tell(Says::OFF_YOU_GO),
          run([](Lessons&) { state().showingHardMode = 0; }), press(Says::ROUTE_MAP, LAUNCH)}},

        {"TutorKorrinUnlock",
         TO_MACHINES +
             std::vector{
                 find(MISSING, [](const Lessons& lessons,
                                  SceneObject& entry) { return isKorrin(entry) && canBeUnlocked(lessons, entry); })
                     .orGoTo("none"),
                 hide(LIST + "OwnedTitle"), hide(OWNED), pressFound(Says::KORRIN_IS_COMPLETE),
                 press(Says::UNLOCK_IT, UNLOCK), mark(KORRIN_UNLOCK_TUTOR), await(isPrizeShown), revealAll(),
                 ready("TarvexListPanel"), jump("end"), place("none")} +
             FORGET_KORRIN,
         "TutorKorrinUpgrade", true},
        // Begins on the home screen, or on the list when another lesson has led there.
        {"TutorKorrinUpgrade",
         std::vector{jumpIf(hasLeftHome, "list")} + TO_MACHINES +
             std::vector{place("list"), tell(Says::KORRIN_SLEPT_TOO_LONG),
                         find(OWNED, [](const Lessons& lessons,
                                        SceneObject& entry) { return isKorrin(entry) && canLevelUp(lessons, entry); })
                             .orGoTo("none"),
                         pressFound(Says::TAP_HERE), ready("TarvexPanel"),
                         pressTab(Says::STRONGER_STILL, TABS, UIUpgradePanel::LEVEL_UP),
                         press(Says::STRONGER_STILL, TO_THE_TOP), mark(KORRIN_UPGRADE_TUTOR), jump("end"),
                         place("none")} +
             FORGET_KORRIN,
         "TutorKorrinStarup", true},
        {"TutorKorrinStarup",
         findKorrin("none") +
             std::vector{jumpIf(hasNoMoreStars, "end"), pressTab(Says::STAR_UP, TABS, UIUpgradePanel::STAR_UP),
                         press(Says::STAR_UP, STAR_UP), mark(KORRIN_STARUP_TUTOR), watch(1.5), jump("end"),
                         place("none")} +
             FORGET_KORRIN,
         "TutorKorrinRankup", true},
        {"TutorKorrinRankup",
         findKorrin("none") + refit(KORRIN_RANKUP_TUTOR) +
             std::vector{back(), ready("TarvexListPanel"), back(), ready("IndexPanel"), pause(0.5),
                         press(Says::TO_THE_TEAM, TEAM), jump("end"), place("none"), mark(KORRIN_RANKUP_TUTOR)}},
    };
}
