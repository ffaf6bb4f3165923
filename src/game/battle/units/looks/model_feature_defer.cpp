/*
 * Passes a switch on to the model feature it refers to, or drops it without one.
 */
#include "game/battle/units/looks/model_feature_defer.h"

DESCRIBE(ModelFeatureDefer)
{
    FIELDS(modelFeature, featureType);
    OPERATIONS(ChangeFeatureState, FeatureOff, FeatureOn);
}

void ModelFeatureDefer::ChangeFeatureState(bool newState)
{
    if (modelFeature) modelFeature->ChangeFeatureState(featureType, newState);
}
