/*
 * Binds one feature type to one ModelFeature, so that callers need only say on or off. The state
 * stays in the ModelFeature; reading and switching both go there.
 */
#pragma once
#include "game/battle/units/looks/model_feature.h"

// Switches one model feature, so that clips and bound actions can use it without its number.
class ModelFeatureDefer : public Component {
public:
    Ref<ModelFeature> modelFeature;
    ModelFeatureEnum featureType = ModelFeatureEnum::Default;

    // A missing model feature reads as off, so copying from such a source switches this one off.
    bool GetFeatureState() const { return modelFeature && modelFeature->GetFeatureState(featureType); }
    void ChangeFeatureState(bool newState);
    void CopyFeatureStateFrom(const ModelFeature& source) { ChangeFeatureState(source.GetFeatureState(featureType)); }
    void CopyFeatureStateFrom(const ModelFeatureDefer& source) { ChangeFeatureState(source.GetFeatureState()); }
    void FeatureOff() { ChangeFeatureState(false); }
    void FeatureOn() { ChangeFeatureState(true); }
    bool EqualFeatureType(const ModelFeature::FeatureSetup& setup) const { return setup.featureType == featureType; }

    DESCRIBED(ModelFeatureDefer, Component)
};
