/*
 * Declares the switchable parts of a model and the component that holds their states. What the
 * designer sets up per part lies in FeatureSetup, what changes during play in FeatureRuntimeRec,
 * and the two are joined by a pointer once the component is initialised. ModelFeatureDefer adds no
 * state of its own: it binds one type to one ModelFeature and passes calls on.
 */
#pragma once
#include "engine/object/component.h"

// Parts of a model that are switched on and off: weapons, thrusters, the flash of a hit.
enum class ModelFeatureEnum {
    // The values index the runtime records and the exported list of states, so their order has
    // meaning beyond this enum.
    Default,
    Weapon,
    Vernier,
    Weapon_2,
    Weapon_3,
    Weapon_4,
    Weapon_5,
    Weapon_6,
    Weapon_7,
    Weapon_8,
    Weapon_9,
    RunVernier,
    SpecialMode,
    Hitted,
};
ENUM_NAMES(ModelFeatureEnum, Default, Weapon, Vernier, Weapon_2, Weapon_3, Weapon_4, Weapon_5, Weapon_6, Weapon_7,
           Weapon_8, Weapon_9, RunVernier, SpecialMode, Hitted)

class ModelFeature : public Component {
public:
    // Must keep up with the enum, whose values run from 0 to 13. It is the least number of
    // records; a higher type in a setup adds more.
    static constexpr int FEATURE_TYPE_COUNT = 14;

    struct FeatureSetup {
        ModelFeatureEnum featureType = ModelFeatureEnum::Default;
        bool initState = false; // state in which the model is made
        Ref<SceneObject> featureRef;
        Ref<SceneObject> attachParent; // parent of the copy, if the feature is a template
        // Called first at each change, with the new state; onStateAction or offStateAction
        // follows.
        Event<bool> changeStateAction;
        Event<> onStateAction;
        Event<> offStateAction;
        // Counted from the change of state. If the part is switched again before that, the delayed
        // action is called at once instead of being lost.
        float delayedOnStateActionTime = 0;
        Event<> delayedOnStateAction;
        float delayedOffStateActionTime = 0;
        Event<> delayedOffStateAction;
        float autoOffTime = 0; // seconds; 0 never switches it off

        bool EqualFeatureType(const FeatureSetup& other) const { return featureType == other.featureType; }

        DESCRIBED(FeatureSetup)
    };
    // The records point into this list once they are made, so it must not grow, shrink or be
    // replaced afterwards.
    std::vector<FeatureSetup> featureSetups;

    bool GetFeatureState(ModelFeatureEnum featureType) const;
    void ChangeFeatureState(ModelFeatureEnum featureType, bool newState);
    void ChangeAllFeatureState(bool newState);
    void CopyFeatureStateFrom(const ModelFeature& source, ModelFeatureEnum featureType);
    void CopyAllFeatureStateFrom(const ModelFeature& source);
    // One entry per type, in the order of the enum, including types that have no setup.
    std::vector<bool> ExportFeatureState() const;
    void ImportFeatureState(const std::vector<bool>& source);
    // Empty before the records are made.
    std::vector<ModelFeatureEnum> FeatureTypeInUse() const;

    // ---- for the events of clips
    void FeatureDefaultOff();
    void FeatureDefaultOn();
    void FeatureWeaponOff();
    void FeatureWeaponOn();
    void FeatureVernierOff();
    void FeatureVernierOn();
    void FeatureRunVernierOff();
    void FeatureRunVernierOn();
    void FeatureHittedOn();

protected:
    void created() override;

private:
    struct FeatureRuntimeRec {
        const FeatureSetup* setupRec = nullptr;
        bool curState = false;
        Ref<SceneObject> featureInstance;
        bool instantiatedFeature = false;
        // Stands for the delayed action of curState, so it has to be settled before curState
        // changes.
        bool delayedActionPending = false;
        double delayedActionExecuteTime = 0;
        bool autoOffPending = false;
        double autoOffExecuteTime = 0;
    };
    void autoInit();
    void armAutoOff(FeatureRuntimeRec& rec);
    void fireDelayedAction(FeatureRuntimeRec& rec);
    void executeDelayedAction();

    bool m_IsInited = false;
    std::vector<FeatureRuntimeRec> m_FeatureVars;

    DESCRIBED(ModelFeature, Component)
};

// Switches one model feature, so that clips and bound actions can use it without its number.
class ModelFeatureDefer : public Component {
public:
    Ref<ModelFeature> modelFeature;
    ModelFeatureEnum featureType = ModelFeatureEnum::Default;

    // Also false when no model feature is set.
    bool GetFeatureState() const { return modelFeature && modelFeature->GetFeatureState(featureType); }
    void ChangeFeatureState(bool newState);
    void CopyFeatureStateFrom(const ModelFeature& source) { ChangeFeatureState(source.GetFeatureState(featureType)); }
    void CopyFeatureStateFrom(const ModelFeatureDefer& source) { ChangeFeatureState(source.GetFeatureState()); }
    void FeatureOff() { ChangeFeatureState(false); }
    void FeatureOn() { ChangeFeatureState(true); }
    bool EqualFeatureType(const ModelFeature::FeatureSetup& setup) const { return setup.featureType == featureType; }

    DESCRIBED(ModelFeatureDefer, Component)
};
