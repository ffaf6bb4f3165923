// Draws skills for the eye, a row each: the moments at which something happens, seen as in a battle, with the ground
// that a hit reaches in orange and the way of what is fired in white.
//
//     skills PICTURE.png 1003                    all that the machine can do
//     skills PICTURE.png 1003 Skill1 SPEAR_A     these
#include "../viewing/studio.h"
#include "engine/animation/animation_clip.h"
#include "engine/animation/animator.h"
#include "engine/device/log.h"
#include "game/assets/references/dyn_loaded_res.h"
#include "game/tables/skills/skill_event_info.h"
#include "game/tables/skills/skill_info.h"
#include "game/tables/units/unit_info.h"

#include <cstdio>
#include <numbers>

static constexpr int WIDTH = 300, HEIGHT = 220;
// Columns of the picture. moments() takes one for the beginning and so has five left for the
// events.
static constexpr size_t MOMENTS = 6;

namespace {
// `state` is the name that play() wants, not the tag by which collect() finds it. `events` is
// borrowed from a component that belongs to the loaded content.
struct Row {
    std::string state;
    float length;
    const SkillEventInfo* events;
};
}

// What an event reaches on the ground, in the machine's own directions; empty for one that reaches nobody.
static std::vector<Vector3> reach(const SkillEvent& event, float bodyRadius)
{
    constexpr float UP = 0.04f;
    // The same two fields mean different things for different events: half width and depth of a
    // box, or half angle and reach of a sector. A shot takes its direction from the angles
    // instead.
    const Vector3 &box = event.paraPos, &sector = event.paraEulerAngles;
    switch (event.skillEventType) {
    case SkillEventEnum::FIRE_BULLET: {
        // A sliver 7 long and 0.12 wide at the machine. The height of the way is dropped, so it
        // lies flat, a little above the orange areas.
        const Vector3 way = rotationFromAngles(0, event.paraEulerAngles.y, 0) * Vector3(0, 0, 7);
        return {{-0.06f, UP * 2, 0}, {0.06f, UP * 2, 0}, {way.x, UP * 2, way.z}};
    }
    case SkillEventEnum::DAMAGE_SINGLE:
    case SkillEventEnum::DAMAGE_MULTIPLE:
    case SkillEventEnum::BUFF_MULTIPLE:
    case SkillEventEnum::HP_DAMAGE_MULTIPLE: break;
    default: return {};
    }
    // A depth above 0 decides for the box, whatever the sector says. As x is half the width, x = 1
    // and z = 3 give an area 2 wide and 3 deep that begins at the machine.
    if (box.z > 0) return {{-box.x, UP, 0}, {box.x, UP, 0}, {box.x, UP, box.z}, {-box.x, UP, box.z}};
    std::vector<Vector3> outline{{0, UP, 0}};
    for (int i = -12; i <= 12; ++i) {
        // The angle counts to either side: 60 gives 25 points from -60 to 60 degrees, 5 apart.
        // From 180 on the outline is a full circle.
        const float angle = std::min(sector.y, 180.0f) * float(i) / 12 * std::numbers::pi_v<float> / 180;
        outline.push_back({std::sin(angle) * (bodyRadius + sector.z), UP, std::cos(angle) * (bodyRadius + sector.z)});
    }
    return outline;
}

// The moments of hits and shots, at most as many as there is room for, after one at the beginning.
static std::vector<float> moments(const Row& row)
{
    // The set sorts the times and merges equal ones, so two hits at one instant share a column.
    std::set<float> times;
    for (const SkillEvent& event : row.events->events)
        if (!reach(event, 0).empty()) times.insert(event.eventTime);
    if (times.empty()) times = {row.length * 0.3f, row.length * 0.5f, row.length * 0.7f};
    const std::vector<float> all(times.begin(), times.end());
    std::vector<float> chosen{all.front() * 0.5f};
    const size_t count = std::min(all.size(), MOMENTS - 1);
    // Spreads the choice evenly and keeps the first and the last: of nine times, the indices 0, 2,
    // 4, 6 and 8. Up to five are all taken. The max() avoids a division by zero when there is a
    // single one.
    for (size_t i = 0; i < count; ++i) chosen.push_back(all[i * (all.size() - 1) / std::max<size_t>(count - 1, 1)]);
    return chosen;
}

// Children come before their parent, so the rows follow the tree and not the order of `wanted`. An
// empty `wanted` takes every skill; one without events or a matching state gets no row.
static void collect(SceneObject& object, Content& content, const StateMachine& machine,
                    const std::vector<std::string>& wanted, std::vector<Row>& rows)
{
    for (size_t i = 0; i < object.childCount(); ++i) collect(*object.child(i), content, machine, wanted, rows);
    const SkillInfo* skill = object.get<SkillInfo>();
    if (!skill || (!wanted.empty() && !std::ranges::count(wanted, object.name()))) return;
    const std::string& file = skill->eventInfoRef.assetPath;
    // Seven characters go in front and five behind: "Assets/a/b.yaml" has 15, so 3 remain, "a/b".
    // A path shorter than 7 makes substr() throw, which ends in the handler of main().
    SceneObject* owner = content.object(file.substr(7, file.size() - 12)); // without "Assets/" and ".yaml"
    SceneObject* events = owner ? owner->findChild(skill->eventInfoRef.assetName) : nullptr;
    for (const MachineState& state : machine.layers.at(0).states)
        if (events && state.tag == skill->animationName) {
            std::printf("%zu: %s %s\n", rows.size() + 1, std::string(object.name()).c_str(), state.tag.c_str());
            return rows.push_back({state.name, state.clip->length, events->get<SkillEventInfo>()});
        }
}

int main(int argc, char** argv)
{
    if (argc < 3) return std::puts("skills PICTURE.png UNIT [SKILL ...]"), 2;
    try {
        Studio studio(WIDTH, HEIGHT, {0x5B, 0x66, 0x78});
        studio.lookAt({0, 1, 2.5f}, 13, rotationFromAngles(32, 18, 0));
        Content& content = studio.content();
        SceneObject* tables = content.object("StaticTables");
        SceneObject* unit = tables->findChild("CharInfoRes")->findChild(argv[2]);
        if (!unit) unit = tables->findChild("NPCInfoRes")->findChild(argv[2]);
        if (!unit) return std::printf("there is no machine %s\n", argv[2]), 1;
        const CharBaseInfo& info = *unit->get<CharBaseInfo>();

        const std::string& file = info.modelPrefabRef->assetPath;
        SceneObject& model = content.make(file.substr(7, file.size() - 12));
        Animator& animator = *model.need<Animator>();
        std::vector<Row> rows;
        // Without further arguments both pointers are equal and the list is empty, which means all
        // skills.
        collect(*unit, content, *animator.machine, {argv + 3, argv + argc}, rows);

        Sheet sheet(int(MOMENTS), int(rows.size()), WIDTH, HEIGHT);
        for (size_t row = 0; row < rows.size(); ++row) {
            animator.setInt("action", 0); // nothing that would lead on to another state
            animator.play(rows[row].state, 0);
            float passed = 0;
            const std::vector<float> times = moments(rows[row]);
            for (size_t column = 0; column < times.size(); ++column) {
                // pass() gets the difference to the last moment, so the times must not fall: 0.2,
                // 0.4 and 0.9 become steps of 0.2, 0.2 and 0.5.
                studio.pass(times[column] - passed);
                passed = times[column];
                // Set from the whole time passed rather than added up, so a row does not start
                // where the last one ended.
                model.setLocalPosition(rows[row].events->locomotion(passed));
                std::vector<Ref<SceneObject>> reached;
                // Comparing floats for equality works here because moments() hands on the event
                // times unchanged.
                for (const SkillEvent& event : rows[row].events->events)
                    if (event.eventTime == passed && !reach(event, info.bodyRadius).empty()) {
                        const bool isShot = event.skillEventType == SkillEventEnum::FIRE_BULLET;
                        SceneObject& area =
                            Studio::layOut("Area", reach(event, info.bodyRadius),
                                           isShot ? Color32{255, 246, 221, 255} : Color32{0xD9, 0x84, 0x3A, 255});
                        // The area follows the machine across the ground but stays at height 0
                        // when the machine leaves it.
                        area.setLocalPosition({model.localPosition().x, 0, model.localPosition().z});
                        reached.push_back(&area);
                    }
                sheet.put(int(column), int(row), studio.shoot());
                // Gone before the next picture, or the areas of earlier hits would pile up in it.
                for (const Ref<SceneObject>& area : reached) area->destroy();
            }
        }
        sheet.save(argv[1]);
        return 0;
    } catch (const std::exception& error) {
        Log::error(error.what());
        return 1;
    }
}
