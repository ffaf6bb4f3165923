/*
 * Checks the skills that units can use: that their events exist, are over before the animation
 * ends and differ from one playable unit to the next. eventsOf turns a skill into its event data,
 * remember collects the kinds of event it meets in used, and check joins the two for a single
 * unit. The test walks through playable units, moving enemies and a few shared skills, and
 * compares used with the whole enumeration at the end. A new source of skills therefore has to be
 * remembered before that last loop.
 */
#include "tables_fixture.h"

#include "engine/animation/animation_clip.h"
#include "engine/animation/animator.h"
#include "game/assets/references/dyn_loaded_res.h"
#include "game/tables/skills/skill_event_info.h"
#include "game/tables/skills/skill_info.h"
#include "game/tables/units/unit_info.h"

struct Skills : GameTables {
    // The events as they are laid out for a skill; every skill has some.
    const SkillEventInfo& eventsOf(const SkillInfo* skill)
    {
        // Static because the method returns a reference: the caller goes on reading it after the
        // call, and sees a skill without events.
        static const SkillEventInfo none;
        EXPECT_TRUE(skill);
        if (!skill) return none;
        const DynLoadedInlineSkillEventInfo& reference = skill->eventInfoRef;
        if (reference.resRef) return *reference.resRef; // skills that all share bring theirs along
        // "Assets/a/b.yaml" becomes "a/b.yaml" here and "a/b" in the next line. A path shorter
        // than "Assets/" makes substr throw, which ends the test.
        const std::string file = reference.assetPath.substr(std::string("Assets/").size());
        SceneObject* owner = all.object(file.substr(0, file.size() - std::string(".yaml").size()));
        // Without an assetName the root object of the file holds the events itself.
        SceneObject* object = owner && !reference.assetName.empty() ? owner->findChild(reference.assetName) : owner;
        const SkillEventInfo* events = object ? object->get<SkillEventInfo>() : nullptr;
        EXPECT_TRUE(events && !events->events.empty()) << file << " " << reference.assetName;
        return events ? *events : none;
    }
    void remember(const SkillEventInfo& skill)
    {
        // Bullets bring events of their own, and those count as used just like the direct ones.
        for (const auto* events : {&skill.events, &skill.bulletEvents})
            for (const SkillEvent& event : *events) {
                used.insert(event.skillEventType);
                // For FIRE_BULLET, para1 is the key of a bullet event, which has to exist within
                // the same skill.
                EXPECT_TRUE(event.skillEventType != SkillEventEnum::FIRE_BULLET || skill.bulletEvent(event.para1));
            }
    }
    // Everything that it does with a weapon in its hand and in its slots.
    void check(const CharBaseInfo& unit, size_t steps)
    {
        // Adds the unit's id to the failures below, also to those raised inside eventsOf and
        // lengthOf.
        SCOPED_TRACE(unit.charInfoId);
        // A failed ASSERT leaves just this method; the test goes on with the next unit.
        ASSERT_TRUE(unit.defaultWeaponPrefab);
        const WeaponOnHandCategory* combo = unit.findWeaponOnHandCategory(unit.defaultWeaponPrefab->weaponType);
        ASSERT_TRUE(combo);
        EXPECT_GE(combo->normalAttackSeq.size(), steps);
        // A copy, so that appending the slot skills leaves the table's own sequence as it is.
        std::vector<Ref<SkillInfo>> skills = combo->normalAttackSeq;
        skills.insert(skills.end(), unit.skillAttacks.begin(), unit.skillAttacks.end());
        for (const Ref<SkillInfo>& skill : skills) {
            const SkillEventInfo& events = eventsOf(skill.get());
            remember(events);
            // lengthOf gives 0 when no state bears the tag, so a missing animation also fails here
            // as soon as the skill has an event later than 0.
            EXPECT_LE(events.lastEventTime(), lengthOf(unit, skill->animationName))
                << skill->animationName << " ends before all has happened";
        }
    }
    // Of the movement that battles wait for.
    float lengthOf(const CharBaseInfo& unit, const std::string& tag)
    {
        const std::string& file = unit.modelPrefabRef->assetPath;
        // "Assets/a/b.yaml" has 15 characters: from the 7th on, 15 - 12 = 3 of them are "a/b".
        SceneObject* model = all.object(file.substr(7, file.size() - 12)); // without "Assets/" and ".yaml"
        EXPECT_TRUE(model) << file;
        // The first state of layer 0 with this tag decides. Its speed shortens the clip: a length
        // of 3 at speed 1.5 takes 2.
        if (model)
            for (const MachineState& state : model->get<Animator>()->machine->layers[0].states)
                if (state.tag == tag) return state.clip->length / state.speed;
        return 0;
    }

    Content all{std::vector<std::string>{"content", "build/made"}};
    std::set<SkillEventEnum> used;
};

TEST_F(Skills, EveryMachineStrikesAndHasItsOwnWays)
{
    std::map<std::string, int> ways; // of the three skills, in numbers
    for (const auto& unit : StaticResManager::GetInfoList<CharInfo>()) {
        check(*unit, 4);
        EXPECT_EQ(unit->skillAttacks.size(), 3u) << unit->charInfoId;
        // Two bools that must differ: a unit either has a transform skill or is flagged as having
        // none.
        EXPECT_NE(unit->noTransformState, bool(unit->transformSkill)) << unit->charInfoId;
        if (unit->transformSkill) remember(eventsOf(unit->transformSkill.get()));
        // All numbers of the three skills in one string; two units are alike when their strings
        // are equal.
        std::string way;
        for (const Ref<SkillInfo>& skill : unit->skillAttacks)
            for (const SkillEvent& event : eventsOf(skill.get()).events)
                for (float number : {float(event.skillEventType), event.eventTime, event.paraPos.z,
                                     event.paraEulerAngles.y, event.paraVelocity.z})
                    way += std::to_string(number) + " ";
        // A new string starts at 0, so exchange returns 0 for the first unit that has it. If 1003
        // and 1004 had the same one, the second call would return 1003 and the failure would name
        // 1004.
        const int other = std::exchange(ways[way], unit->charInfoId);
        EXPECT_EQ(other, 0) << unit->charInfoId << " does the same";
    }
    // Enemies with a moveSpeed of 0 are left out, and one normal attack is enough for the others.
    for (const Ref<NPCInfo>& enemy : tables->getFirstBelow<NPCInfoRes>()->npcInfoArray)
        if (enemy->initUnitAttrib.moveSpeed) check(*enemy, 1);
    for (const char* shared :
         {"Skills/Dash", "Skills/DashPaper", "Skills/DashShear", "Skills/DashRock", "Skills/Ready"}) {
        SceneObject* own = all.object(shared);
        ASSERT_TRUE(own) << shared;
        remember(eventsOf(own->get<SkillInfo>()));
    }
    for (const Problem& problem : all.problems()) ADD_FAILURE() << problem.full();

    // The others do nothing any more.
    using enum SkillEventEnum;
    // Put in by hand, these kinds pass the loop below without a skill that uses them.
    used.insert({NONE, DAMAGE_SHAPE_3, WEAPON_TRAIL_ON, WEAPON_TRAIL_OFF, LOCK_CONTROL, UNLOCK_CONTROL});
    // The argument just selects the enumeration. A kind added to it fails here until one of the
    // skills walked above uses it.
    for (const auto& [name, kind] : enumerationOf(NONE).entries)
        EXPECT_TRUE(used.contains(SkillEventEnum(kind))) << name << " happens nowhere";
}
