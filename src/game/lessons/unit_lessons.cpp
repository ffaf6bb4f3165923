/*
 * Builds the lessons on machines as lists of steps, which UITutorMainScene carries out. Small
 * checks on list entries and screens choose a machine, decide a jump or end a wait, and step
 * groups such as openOwned, unlock and refit are shared between lessons. A search in those groups
 * that fits nothing jumps to "none", so a lesson that uses one has to define that place and set
 * its flags there. The Korrin lessons also hand over to each other without returning home.
 */
#include "game/account/inventory_net.h"
#include "game/account/runtime_data_manager.h"
#include "game/lessons/lesson_words.h"
#include "game/roster/ui_char_select_box.h"
#include "game/roster/ui_upgrade_char_quality_panel.h"
#include "game/tables/units/unit_info.h"
#include "game/ui/framework/popup_panel.h"
#include "game/ui/widgets/ui_face_icon.h"

// Lessons on machines: how to get, send and improve them. The machine Korrin has lessons of its own.

namespace {
using Lessons = UITutorMainScene;

// The order matters: OWNED and MISSING are put together from LIST, which must already be
// initialised.
const std::string LIST = "Screens/TarvexListPanel/Machines/List/All/", OWNED = LIST + "Owned",
                  MISSING = LIST + "Missing", REFIT = IMPROVE + "Refit", REFITTED = "Screens/TarvexPanel/RefitDone";

// Gives null for an entry without a select box, so callers test the result before they read it.
std::shared_ptr<NetUnitInfo> unitOf(const SceneObject& entry)
{
    const auto* box = entry.get<UICharSelectBox>();
    return box ? account().GetUnitInfo(box->GetSelectBoxItemId()) : nullptr;
}
bool canBeUnlocked(const Lessons&, SceneObject& entry)
{
    const auto* box = entry.get<UICharSelectBox>();
    // Exactly enough will do: with 30 shards needed, 30 fits and 29 does not.
    return box && box->GetCurrentShardCount() >= box->GetNextRareShardCount();
}
bool canLevelUp(const Lessons&, SceneObject& entry)
{
    const auto unit = unitOf(entry);
    // An entry with nothing to pay for the next level is passed over. Whether the player has that
    // much cash is not asked here.
    return unit && unit->nextLevelCashCost() > 0;
}
bool canStarUp(const Lessons&, SceneObject& entry)
{
    const auto unit = unitOf(entry);
    // The shard count alone is not enough: a machine with 5 of 5 stars is refused however many
    // shards it has. charInfo() is tested before its maxStar is read.
    return unit && unit->charInfo() && unit->ShardCount >= unit->nextStarShardCost() &&
           unit->Star < unit->charInfo()->maxStar;
}
bool isKorrin(const Lessons&, SceneObject& entry)
{
    const auto* box = entry.get<UICharSelectBox>();
    return box && box->GetSelectBoxItemId() == Lessons::KorrinCharId;
}
bool canUnlockKorrin(const Lessons& lessons, SceneObject& entry)
{
    // In TutorKorrinUnlock, Korrin with too few shards counts as not found. The search then goes
    // to "none", where all four Korrin lessons are marked as given.
    return isKorrin(lessons, entry) && canBeUnlocked(lessons, entry);
}
bool canLevelUpKorrin(const Lessons& lessons, SceneObject& entry)
{
    // Korrin without a further level to pay for ends at "none" as well, which also gives up the
    // star and refit lessons.
    return isKorrin(lessons, entry) && canLevelUp(lessons, entry);
}

// Whether the offers for these eggs are already unfolded.
bool isUnfolded(const Lessons& lessons) { return lessons.IsActive(EGGS + "Pibo/Sub"); }

// A missing confirm panel means "not yet", so unlock can go on waiting for it.
bool isPrizeShown(const Lessons&) { return popups().GetConfirmPanel() && popups().GetConfirmPanel()->IsDisplay(); }
bool hasSecondMachine(const Lessons&)
{
    const auto party = account().GetCurrentPartyInfo();
    // An id of 0 is an empty place, and no party at all also counts as no second machine. The same
    // check skips the team lesson at its start and ends its wait after a machine was picked.
    return party && party->MemberOneCharInfoId != 0;
}
// get() dereferences what it finds, so ask this only after the machine's screen has opened, as the
// lessons do by way of openOwned.
bool hasNoMoreStars(const Lessons& lessons) { return !lessons.get<UIUpgradePanel>(MACHINE).CanRareUp(); }
bool hasNoParts(const Lessons& lessons) { return !lessons.get<UIUpgradeCharQualityPanel>(REFIT).canUpgrade(); }
bool isRefitSeen(const Lessons& lessons)
{
    // IsActive has to come first: it keeps get() from reaching for a panel that is not there while
    // the wait is still running.
    return lessons.IsActive(REFITTED) && lessons.get<UICharAdvancedAnimPanel>(REFITTED).IsReady();
}
bool isRefitClosed(const Lessons& lessons) { return !lessons.IsActive(REFITTED); }
bool hasLeftHome(const Lessons& lessons) { return !lessons.isFromLobby; }

// ---- what several lessons do

const LessonSteps GO_TO_MACHINES = {press(Says::TAP_HERE, MACHINES), ready("TarvexListPanel"), pause(0.5)};
// From the list to one of his machines. When none fits, it goes on at "none".
LessonSteps openOwned(LessonStep::Search machine)
{
    // pressFound acts on the entry that find has just stored, so the two steps belong together.
    return {find(OWNED, machine).orGoTo("none"), pressFound(Says::TAP_HERE), ready("TarvexPanel")};
}
// From the list to one that he has enough shards of, until it has joined.
LessonSteps unlock(LessonStep::Search machine, TextName<> text, TutorFlag lesson)
{
    // The flag is set straight after the unlocking press and before the wait for the prize, so a
    // wait that runs out does not leave a joined machine unmarked. The owned machines stay hidden
    // until revealAll, which therefore has to close the list.
    return {
        find(MISSING, machine).orGoTo("none"),
        hide(LIST + "OwnedTitle"),
        hide(OWNED),
        pressFound(text),
        press(Says::UNLOCK_IT, "Screens/TarvexUnlockPanel/Unlock/Side/Ready/Go"),
        mark(lesson),
        await(isPrizeShown),
        revealAll(),
    };
}
// Sets no flag itself, because its users differ: FIRST_STAR marks STAR_UP_TUTOR, the Korrin lesson
// marks KORRIN_STARUP_TUTOR.
const LessonSteps GAIN_STAR = {
    pressTab(Says::STAR_UP, IMPROVE + "Tabs", UIUpgradePanel::STAR_UP),
    press(Says::STAR_UP, IMPROVE + "Stars/Up"),
};
const LessonSteps FIRST_STAR = {
    GAIN_STAR,
    tell(Says::ALL_OF_IT_WENT_UP).beside(IMPROVE + "Stars/Power"),
    mark(STAR_UP_TUTOR),
    watch(1.5),
};
// The machine's new parts, if there are some.
LessonSteps refit(TutorFlag lesson)
{
    // Either way the flag is set once. With parts at hand it is marked after the press, the result
    // is shown and closed, and the jump to "refitted" passes over the second mark. Without parts
    // the lesson goes from the tab straight to "no parts", marks the flag and carries on, so the
    // steps after refit run in both cases.
    return {
        pressTab(Says::NEW_PARTS, IMPROVE + "Tabs", UIUpgradePanel::QUALITY_UP),
        jumpIf(hasNoParts, "no parts"),
        press(Says::NEW_PARTS, REFIT + "/Step/Up"),
        mark(lesson),
        await(isRefitSeen),
        press(Says::NEW_PARTS, REFITTED + "/Show/Close/On"),
        await(isRefitClosed),
        jump("refitted"),
        place("no parts"),
        mark(lesson),
        place("refitted"),
    };
}

// Opens Korrin, unless the lesson before has ended there.
const LessonSteps GO_TO_KORRIN = {jumpIf(hasLeftHome, "here"), GO_TO_MACHINES, openOwned(isKorrin), place("here")};
// The end of a lesson on Korrin. When it can't be found ("none"), all four count as given.
const LessonSteps OR_FORGET_KORRIN = {
    jump("end"),
    place("none"),
    mark(KORRIN_UNLOCK_TUTOR),
    mark(KORRIN_UPGRADE_TUTOR),
    mark(KORRIN_STARUP_TUTOR),
    mark(KORRIN_RANKUP_TUTOR),
    jump(LessonStep::NOTHING_FOLLOWS),
};
}

// The first three Korrin lessons each name the following one as next. The unlocking lesson stops
// on the list, so the upgrade lesson can jump to "list"; that one stops on Korrin's own screen, so
// the star and refit lessons can enter at "here". Started on the home screen, each walks the whole
// way instead. Whoever changes the screen on which one of them ends must also change how the next
// begins.
std::vector<HubLesson> unitLessons()
{
    // The egg, upgrade and star lessons have two ways to the end. When a machine is found, flags
    // are marked along the way and a jump to "home" passes over "none". When none fits, the marks
    // at "none" take their place. Both ways then meet at "home" and go back from the list. In
    // TutorTarvexStarUp, a player without a fitting machine still gets STAR_UP_TUTOR this way.
    return {
        {"TutorDrawEggTutorial",
         {
             speakAs(ILWEI),
             tell(Says::YOU_GOT_AN_EGG),
             press(Says::EGGS_ARE_HERE, HOME + "Bar/Eggs"),
             ready("DrawEggPanel"),
             tell(Says::WHEN_EGGS_ARE_FREE).beside(EGGS + "Pibo/Big/FreeTime"),
             jumpIf(isUnfolded, "one"),
             press(Says::TAP_DOCKYARD_EGGS, EGGS + "Pibo/Big"),
             place("one"),
             press(Says::OPEN_DOCKYARD_EGG, EGGS + "Pibo/Sub/One").calling("OnTutorFakeDrawBtn"),
             await(areEggsShown),
             letHimUntil(areEggsSeen),
             speakAs(ILWEI_PLEASED),
             back(Says::GOOD_GO_BACK),
             ready("IndexPanel"),
             speakAs(ODDA),
             GO_TO_MACHINES,
             unlock(canBeUnlocked, Says::ENOUGH_SHARDS, DRAW_EGG_TUTOR),
             tell(Says::IT_FLIES_WITH_YOU),
             pause(0.5),
             ready("TarvexListPanel"),
             jump("home"),
             place("none"),
             mark(DRAW_EGG_TUTOR),
             place("home"),
             back(),
         },
         "TutorTarvexParty"},
        {"TutorTarvexParty",
         {
             jumpIf(hasSecondMachine, "end"),
             tell(Says::PUT_IT_ON_THE_TEAM),
             goToTeam(Says::TO_THE_TEAM),
             find("Screens/PartyPanel/Party/Machines/List/Grid",
                  [](const Lessons&, SceneObject& entry) {
                      const auto* face = entry.get<UIFaceIcon>();
                      // An entry without a face icon never fits. When every machine is already in
                      // the party, the search goes to "placed", past the press and the wait, and
                      // the lesson still goes back and sets its flag.
                      return face && !face->IsInParty();
                  })
                 .orGoTo("placed"),
             pressFound(Says::TAP_HERE),
             await(hasSecondMachine),
             place("placed"),
             back(), // which saves the team
             mark(TARVEX_PARTY_TUTOR),
             ready("IndexPanel"),
             forcePlus(),
         },
         "TutorParty"},
        {"TutorTarvexUpgrade",
         {
             tell(Says::LEVEL_UP_YOUR_MACHINE),
             GO_TO_MACHINES,
             openOwned(canLevelUp),
             levelUp(ONE_LEVEL),
             mark(UPGRADE_TUTOR),
             watch(1.5),
             tell(Says::ENGINE_SOUNDS_DIFFERENT),
             jumpIf(hasNoMoreStars, "back"),
             tell(Says::GIVE_IT_A_STAR_TOO),
             FIRST_STAR,
             place("back"),
             back(),
             ready("TarvexListPanel"),
             jump("home"),
             place("none"),
             mark(UPGRADE_TUTOR),
             mark(STAR_UP_TUTOR),
             place("home"),
             back(),
         },
         "TutorUnboundedStageTutorial"},
        {"TutorTarvexStarUp",
         {
             tell(Says::ENOUGH_FOR_A_STAR),
             GO_TO_MACHINES,
             openOwned(canStarUp),
             FIRST_STAR,
             back(),
             ready("TarvexListPanel"),
             jump("home"),
             place("none"),
             mark(STAR_UP_TUTOR),
             place("home"),
             back(),
         },
         "TutorUnboundedStageTutorial"},
        {"TutorTarvexRankup",
         {
             tell(Says::PARTS_FOR_A_REFIT),
             GO_TO_LEADER,
             refit(TARVEX_RANKUP_TUTOR),
             back(),
             ready("IndexPanel"),
             forcePlus(),
         },
         HubLesson::DIRECTOR},
        {"TutorOneButtonLevelup",
         {
             tell(Says::ALL_LEVELS_AT_ONCE),
             GO_TO_LEADER,
             levelUp(ALL_LEVELS),
             mark(ONE_BUTTON_LEVELUP_TUTOR),
             watch(1.5),
             back(),
             tell(Says::OFF_YOU_GO),
             run([](Lessons&) { state().showingHardMode = 0; }),
             press(Says::ROUTE_MAP, LAUNCH),
         }},

        {.name = "TutorKorrinUnlock",
         .steps =
             {
                 GO_TO_MACHINES,
                 unlock(canUnlockKorrin, Says::KORRIN_IS_COMPLETE, KORRIN_UNLOCK_TUTOR),
                 ready("TarvexListPanel"),
                 OR_FORGET_KORRIN,
             },
         .next = "TutorKorrinUpgrade",
         .goesOn = true},
        // Begins on the home screen, or on the list when another lesson has led there.
        {.name = "TutorKorrinUpgrade",
         .steps =
             {
                 jumpIf(hasLeftHome, "list"),
                 GO_TO_MACHINES,
                 place("list"),
                 tell(Says::KORRIN_SLEPT_TOO_LONG),
                 openOwned(canLevelUpKorrin),
                 levelUp(ALL_LEVELS),
                 mark(KORRIN_UPGRADE_TUTOR),
                 OR_FORGET_KORRIN,
             },
         .next = "TutorKorrinStarup",
         .goesOn = true},
        {.name = "TutorKorrinStarup",
         .steps =
             {
                 GO_TO_KORRIN,
                 jumpIf(hasNoMoreStars, "end"),
                 GAIN_STAR,
                 mark(KORRIN_STARUP_TUTOR),
                 watch(1.5),
                 OR_FORGET_KORRIN,
             },
         .next = "TutorKorrinRankup",
         .goesOn = true},
        {"TutorKorrinRankup",
         {
             GO_TO_KORRIN,
             refit(KORRIN_RANKUP_TUTOR),
             back(),
             ready("TarvexListPanel"),
             back(),
             ready("IndexPanel"),
             pause(0.5),
             press(Says::TO_THE_TEAM, TEAM),
             jump("end"),
             place("none"),
             mark(KORRIN_RANKUP_TUTOR),
         }},
    };
}
