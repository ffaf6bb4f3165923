#pragma once
#include "engine/object/scene_object.h"

// The script of a stage: what happens after a wave has begun or is beaten, and what certain enemies do in time, when
// they are hurt and when they die. It stands beside the spawn programme and is only read.

enum class MapActionEnum {
    NONE,
    INSTANTIATE,          // a copy of paraObject where the template stands; paraString remembers it
    DESTROY_ONE,          // the newest copy remembered as paraString
    DESTROY_ALL,          // all of them
    MAP_FEATURE_ACTIVE,   // the part of the map called paraString
    MAP_FEATURE_INACTIVE, //
    PROGRAMME_CONDITION,  // what a wave may be waiting for
    STAGE_SIGNAL,         // signal para1, after para2 seconds
    SPAWN_POINT_GROUP,    //
    ADD_PRIMARY_TARGET,   // "feature/object"
    REMOVE_PRIMARY_TARGET,
    PLAYER_AI_COMMAND, // the CommandEnum para1, with a feature of the map
};
ENUM_NAMES(MapActionEnum, NONE, INSTANTIATE, DESTROY_ONE, DESTROY_ALL, MAP_FEATURE_ACTIVE, MAP_FEATURE_INACTIVE,
           PROGRAMME_CONDITION, STAGE_SIGNAL, SPAWN_POINT_GROUP, ADD_PRIMARY_TARGET, REMOVE_PRIMARY_TARGET,
           PLAYER_AI_COMMAND)

enum class UnitActionEnum {
    NONE,
    SEND_MESSAGE, // the operation paraString of its components
    SEND_MESSAGE_PARA1,
    SEND_MESSAGE_PARAOBJECT,
    HEAL_LEVEL,     // up to para1 per cent
    CHANGE_SIDE,    // side para1, layer para2
    CHANGE_AI_INFO, //
    ADD_BUFF,       // stronger by para2, longer by para3 seconds
};
ENUM_NAMES(UnitActionEnum, NONE, SEND_MESSAGE, SEND_MESSAGE_PARA1, SEND_MESSAGE_PARAOBJECT, HEAL_LEVEL, CHANGE_SIDE,
           CHANGE_AI_INFO, ADD_BUFF)

template<class Kind>
struct EventAction {
    Kind actionType = Kind::NONE;
    int para1 = 0;
    int para2 = 0;
    int para3 = 0;
    std::string paraString;
    Ref<Referable> paraObject;
};
struct MapEventAction : EventAction<MapActionEnum> {
    DESCRIBED(MapEventAction)
};
struct UnitEventAction : EventAction<UnitActionEnum> {
    DESCRIBED(UnitEventAction)
};

// For every living member of a group of enemies. It reaches only groups that the script has an entry for.
struct UnitGroupEventAction {
    std::string spawnNPCIndex;
    std::vector<UnitEventAction> unitActions;

    DESCRIBED(UnitGroupEventAction)
};

struct StageCommonActions {
    std::vector<MapEventAction> mapActions;
    std::vector<UnitGroupEventAction> unitGroupActions;

    DESCRIBED(StageCommonActions)
};

struct UnitCommonActions : StageCommonActions {
    std::vector<UnitEventAction> selfActions; // these come first

    DESCRIBED(UnitCommonActions, StageCommonActions)
};

struct WaveTimeAction : StageCommonActions {
    float time = 0; // after the wave has begun

    DESCRIBED(WaveTimeAction, StageCommonActions)
};

struct WaveActionGroup {
    int waveNumber = 0;
    std::vector<WaveTimeAction> timeEvents; // those of one moment in this order
    std::shared_ptr<StageCommonActions> clearAction;

    DESCRIBED(WaveActionGroup)
};

struct UnitTimeAction : UnitCommonActions {
    float conditionPara1 = 0;  // seconds after its coming, or per cent of its hit points
    bool multiTrigger = false; // at every hit that leaves it below, not only at the first

    DESCRIBED(UnitTimeAction, UnitCommonActions)
};

struct UnitActionGroup {
    std::string spawnNPCIndex;
    std::vector<UnitTimeAction> timeEvents; // one after the other, in this order
    std::vector<UnitTimeAction> lifeEvents;
    std::shared_ptr<UnitCommonActions> dieActions;

    DESCRIBED(UnitActionGroup)
};

class StageProgramme : public Component {
public:
    std::vector<WaveActionGroup> waveEvents;
    std::vector<UnitActionGroup> unitEvents;
    std::vector<std::shared_ptr<StageCommonActions>> stageSignalActions;

    const WaveActionGroup* wave(int waveNumber) const;
    const UnitActionGroup* unitGroup(const std::string& spawnNPCIndex) const;

    // What an action names, whichever part of an object it points to; none when there is nothing of that kind.
    template<class T>
    static T* GetObjectComponent(const Ref<Referable>& paraObject)
    {
        Referable* object = paraObject.get();
        if (T* wanted = dynamic_cast<T*>(object)) return wanted;
        const SceneObject* holder = holderOf(object);
        return holder ? holder->get<T>() : nullptr;
    }
    static SceneObject* holderOf(Referable* object); // itself, or the one that a component stands on

    DESCRIBED(StageProgramme, Component)
};
