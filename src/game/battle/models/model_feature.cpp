/*
 * Lists the data of a model's feature setups, with type, initial state and times as plain fields
 * and the references and actions as optional ones.
 */
#include "game/battle/models/model_feature.h"

#include "engine/object/scene_object.h"

DESCRIBE(ModelFeature::FeatureSetup)
{
    FIELDS(featureType, initState, delayedOnStateActionTime, delayedOffStateActionTime, autoOffTime);
    OPTIONAL_FIELDS(featureRef, attachParent, changeStateAction, onStateAction, offStateAction, delayedOnStateAction, delayedOffStateAction);
}

DESCRIBE(ModelFeature)
{
    FIELDS(featureSetups);
}

void ModelFeature::created() {}
void ModelFeature::ChangeFeatureState(ModelFeatureEnum, bool) {}
