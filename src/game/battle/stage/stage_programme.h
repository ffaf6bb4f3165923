#pragma once
#include "engine/object/scene_object.h"

// The script of a stage: actions at certain times of a wave, when it is beaten, and when certain enemies are hurt or
// die. It stands beside the spawn programme and is not changed in battle.

enum class MapActionEnum {
    NONE,
    INSTANTIATE,          // a copy of paraObject where the template stands; paraString remembers it
    DESTROY_ONE,          // the newest copy remembered as paraString
    DESTROY_ALL,          // all of them
    MAP_FEATURE_ACTIVE,   // shows the part of the map called paraString
    MAP_FEATURE_INACTIVE, // hides it
    PROGRAMME_CONDITION,  // what a wave may be waiting for
    STAGE_SIGNAL,         // signal para1, after para2 seconds
    SPAWN_POINT_GROUP,    // from now on enemies come from the places below paraString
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
    CHANGE_AI_INFO, // to the temper paraObject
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

// Actions for all living members of a group. The group must have an entry in the script.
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
    std::vector<UnitEventAction> selfActions; // executed first

    DESCRIBED(UnitCommonActions, StageCommonActions)
};

struct WaveTimeAction : StageCommonActions {
    float time = 0; // after the wave has begun

    DESCRIBED(WaveTimeAction, StageCommonActions)
};

struct WaveActionGroup {
    int waveNumber = 0;
    std::vector<WaveTimeAction> timeEvents; // with the same time, in this order
    std::shared_ptr<StageCommonActions> clearAction;

    DESCRIBED(WaveActionGroup)
};

struct UnitTimeAction : UnitCommonActions {
    float conditionPara1 = 0;  // seconds since it appeared, or per cent of hit points
    bool multiTrigger = false; // at every hit below the limit, not only at the first

    DESCRIBED(UnitTimeAction, UnitCommonActions)
};

struct UnitActionGroup {
    std::string spawnNPCIndex;
    std::vector<UnitTimeAction> timeEvents; // executed in this order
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

    // Finds the component that an action refers to, also if it names another component of the object. Null if there is
    // none.
    template<class T>
    static T* GetObjectComponent(const Ref<Referable>& paraObject)
    {
        Referable* object = paraObject.get();
        if (T* wanted = dynamic_cast<T*>(object)) return wanted;
        const SceneObject* holder = holderOf(object);
        return holder ? holder->get<T>() : nullptr;
    }
    static SceneObject* holderOf(Referable* object); // the object itself, or the one of a component

    DESCRIBED(StageProgramme, Component)
};
