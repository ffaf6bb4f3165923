/*
 * Keeps an on/off state for each part of a model and calls the bound actions when it changes.
 * Switches from clips, from another model or from the timer all go through ChangeFeatureState. It
 * calls the immediate actions itself and leaves the delayed action and the automatic switching off
 * as due times in the part's record. executeDelayedAction, woken through callLater, goes over the
 * records and carries out what is due on the game clock. The records come from autoInit, which
 * therefore runs before a switch.
 */
#include "game/battle/units/looks/model_feature.h"

#include "engine/object/scene_object.h"
#include "engine/time/clocks.h"

DESCRIBE(ModelFeature::FeatureSetup)
{
    FIELDS(featureType, initState, delayedOnStateActionTime, delayedOffStateActionTime, autoOffTime);
    OPTIONAL_FIELDS(featureRef, attachParent, changeStateAction, onStateAction, offStateAction, delayedOnStateAction,
                    delayedOffStateAction);
}

DESCRIBE(ModelFeature)
{
    FIELDS(featureSetups);
    OPERATIONS(FeatureDefaultOff, FeatureDefaultOn, FeatureWeaponOff, FeatureWeaponOn, FeatureVernierOff,
               FeatureVernierOn, FeatureRunVernierOff, FeatureRunVernierOn, FeatureHittedOn);
}

void ModelFeature::created() { autoInit(); }

// Runs once, from created() or from the first switch if that comes earlier. Initial states are
// only noted: no action is called for them.
void ModelFeature::autoInit()
{
    if (m_IsInited) return;
    m_IsInited = true;
    size_t count = FEATURE_TYPE_COUNT;
    // The type serves as index, so a setup with type 20 makes 21 records instead of the usual 14.
    for (const FeatureSetup& setup : featureSetups) count = std::max(count, size_t(setup.featureType) + 1);
    m_FeatureVars.resize(count);
    for (const FeatureSetup& setup : featureSetups) {
        FeatureRuntimeRec& rec = m_FeatureVars[size_t(setup.featureType)];
        // Of several setups for one type the first counts, as in GetFeatureState.
        if (rec.setupRec) continue;
        rec.setupRec = &setup;
        rec.curState = setup.initState;
        rec.featureInstance = setup.featureRef;
        // A feature from outside this object is a template and gets copied if a parent is given;
        // one already in the model is used as it is.
        if (!setup.featureRef || !setup.attachParent || setup.featureRef->isBelow(object())) continue;
        rec.featureInstance = &SceneObject::copy(*setup.featureRef, *setup.attachParent);
        rec.instantiatedFeature = true;
    }
}

bool ModelFeature::GetFeatureState(ModelFeatureEnum featureType) const
{
    // Before autoInit the setups answer, so a model can be asked or copied from before its records
    // exist.
    if (m_IsInited) return size_t(featureType) < m_FeatureVars.size() && m_FeatureVars[size_t(featureType)].curState;
    for (const FeatureSetup& setup : featureSetups)
        if (setup.featureType == featureType) return setup.initState;
    return false;
}

std::vector<ModelFeatureEnum> ModelFeature::FeatureTypeInUse() const
{
    std::vector<ModelFeatureEnum> types;
    for (size_t type = 0; type < m_FeatureVars.size(); ++type)
        if (m_FeatureVars[type].setupRec) types.push_back(ModelFeatureEnum(type));
    return types;
}

void ModelFeature::armAutoOff(FeatureRuntimeRec& rec)
{
    const double time = double(rec.setupRec->autoOffTime), end = clocks().game() + time;
    // The end can only move later. With 2 seconds, a part switched on at 10 and again at 11 goes
    // off at 13; the call asked for at 12 finds it not yet due.
    if (time <= 0 || (rec.autoOffPending && rec.autoOffExecuteTime >= end)) return;
    rec.autoOffPending = true;
    rec.autoOffExecuteTime = end;
    callLater(&ModelFeature::executeDelayedAction, time);
}

void ModelFeature::fireDelayedAction(FeatureRuntimeRec& rec)
{
    // The mark is cleared before the call, so an action that switches the same part again can't
    // fire it twice.
    if (!std::exchange(rec.delayedActionPending, false)) return;
    (rec.curState ? rec.setupRec->delayedOnStateAction : rec.setupRec->delayedOffStateAction)();
}

void ModelFeature::ChangeFeatureState(ModelFeatureEnum featureType, bool newState)
{
    autoInit();
    if (size_t(featureType) >= m_FeatureVars.size()) return;
    FeatureRuntimeRec& rec = m_FeatureVars[size_t(featureType)];
    if (rec.curState == newState) {
        // Switching on what is already on calls no action; it only puts off the automatic end.
        if (newState && rec.setupRec) armAutoOff(rec);
        return;
    }
    // What is still owed to the old state comes first, while curState still tells which of the two
    // delayed actions is meant.
    fireDelayedAction(rec);
    rec.autoOffPending = false;
    rec.curState = newState;
    // A type without a setup still remembers its state, so it can be exported and copied.
    if (!rec.setupRec) return;
    const FeatureSetup& setup = *rec.setupRec;
    setup.changeStateAction(newState);
    // changeStateAction may have switched the part again; then the action for the outdated state
    // is left out.
    if (rec.curState == newState) (newState ? setup.onStateAction : setup.offStateAction)();
    if (rec.curState != newState) return; // it was switched again meanwhile
    const double delay = double(newState ? setup.delayedOnStateActionTime : setup.delayedOffStateActionTime);
    rec.delayedActionPending = true;
    rec.delayedActionExecuteTime = clocks().game() + delay;
    callLater(&ModelFeature::executeDelayedAction, delay);
    if (newState) armAutoOff(rec);
}

void ModelFeature::executeDelayedAction()
{
    constexpr double SOONEST = 0.01;
    const double now = clocks().game();
    bool hasFired = false;
    std::optional<double> next;
    for (size_t type = 0; type < m_FeatureVars.size(); ++type) {
        FeatureRuntimeRec& rec = m_FeatureVars[type];
        if (rec.delayedActionPending && now >= rec.delayedActionExecuteTime) {
            fireDelayedAction(rec);
            hasFired = true;
        } else if (rec.delayedActionPending) {
            next = std::min(next.value_or(rec.delayedActionExecuteTime), rec.delayedActionExecuteTime);
        }
        // Tested after the delayed action, so when both are due the part finishes being on before
        // it goes off.
        if (rec.autoOffPending && now >= rec.autoOffExecuteTime) {
            rec.autoOffPending = false;
            ChangeFeatureState(ModelFeatureEnum(type), false);
            hasFired = true;
        } else if (rec.autoOffPending) {
            next = std::min(next.value_or(rec.autoOffExecuteTime), rec.autoOffExecuteTime);
        }
    }
    // If nothing fired, the call came early or its end was put off, so it asks again for the
    // nearest time left, at least 0.01 seconds ahead. If something fired, the others rely on the
    // calls asked for when they were armed.
    if (!hasFired && next) callLater(&ModelFeature::executeDelayedAction, std::max(*next - now, SOONEST));
}

// ---- many at once

void ModelFeature::ChangeAllFeatureState(bool newState)
{
    autoInit();
    for (size_t type = 0; type < m_FeatureVars.size(); ++type) ChangeFeatureState(ModelFeatureEnum(type), newState);
}

void ModelFeature::CopyFeatureStateFrom(const ModelFeature& source, ModelFeatureEnum featureType)
{
    ChangeFeatureState(featureType, source.GetFeatureState(featureType));
}

void ModelFeature::CopyAllFeatureStateFrom(const ModelFeature& source)
{
    ImportFeatureState(source.ExportFeatureState());
}

std::vector<bool> ModelFeature::ExportFeatureState() const
{
    std::vector<bool> states;
    for (size_t type = 0; type < std::max(m_FeatureVars.size(), size_t(FEATURE_TYPE_COUNT)); ++type)
        states.push_back(GetFeatureState(ModelFeatureEnum(type)));
    return states;
}

void ModelFeature::ImportFeatureState(const std::vector<bool>& source)
{
    autoInit();
    // A shorter list leaves the remaining types alone. An equal state calls no action, but one
    // that is on renews its automatic end.
    for (size_t type = 0; type < std::min(source.size(), m_FeatureVars.size()); ++type)
        ChangeFeatureState(ModelFeatureEnum(type), source[type]);
}

void ModelFeature::FeatureDefaultOff() { ChangeFeatureState(ModelFeatureEnum::Default, false); }
void ModelFeature::FeatureDefaultOn() { ChangeFeatureState(ModelFeatureEnum::Default, true); }
void ModelFeature::FeatureWeaponOff() { ChangeFeatureState(ModelFeatureEnum::Weapon, false); }
void ModelFeature::FeatureWeaponOn() { ChangeFeatureState(ModelFeatureEnum::Weapon, true); }
void ModelFeature::FeatureVernierOff() { ChangeFeatureState(ModelFeatureEnum::Vernier, false); }
void ModelFeature::FeatureVernierOn() { ChangeFeatureState(ModelFeatureEnum::Vernier, true); }
void ModelFeature::FeatureRunVernierOff() { ChangeFeatureState(ModelFeatureEnum::RunVernier, false); }
void ModelFeature::FeatureRunVernierOn() { ChangeFeatureState(ModelFeatureEnum::RunVernier, true); }
void ModelFeature::FeatureHittedOn() { ChangeFeatureState(ModelFeatureEnum::Hitted, true); }

DESCRIBE(ModelFeatureDefer)
{
    FIELDS(modelFeature, featureType);
    OPERATIONS(ChangeFeatureState, FeatureOff, FeatureOn);
}

void ModelFeatureDefer::ChangeFeatureState(bool newState)
{
    if (modelFeature) modelFeature->ChangeFeatureState(featureType, newState);
}
