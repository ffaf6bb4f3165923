/*
 * Answers the model operations of a unit with neutral results. Searches for bones give null or an
 * empty list, attachments go to the unit's own object, and changes of weapons, renderers and
 * sounds have no effect. What a caller sets for the display type or the transform state is merely
 * stored, so callers must accept a null bone.
 */
#include "game/battle/models/unit_models.h"

#include "engine/animation/animator.h"
#include "engine/render/renderer.h"
#include "game/battle/models/model_feature.h"
#include "game/battle/units/unit.h"
#include "game/tables/units/trail_mesh.h"
#include "game/tables/units/weapon_on_hand.h"

// The cast is unchecked: it holds only while this object is the base part of a complete Unit, so
// not during construction or destruction.
Unit& UnitModels::unit() { return static_cast<Unit&>(*this); }
const Unit& UnitModels::unit() const { return static_cast<const Unit&>(*this); }

void UnitModels::prepareModel(CharBaseInfo&) { prepareModelDoneState = 2; }
void UnitModels::switchDisplayModel(UnitDisplayModelType type) { curUnitDisplayModelType = type; }
void UnitModels::setTransformState(bool state) { transformState = state; }
void UnitModels::updateBones() {}
SceneObject* UnitModels::findRootBone(UnitDisplayModelType) const { return nullptr; }
SceneObject* UnitModels::FindRootBone(SceneObject&) { return nullptr; }
SceneObject* UnitModels::FindTransformRecursive(SceneObject& root, const std::string& boneName) { return root.findBelow(boneName); }
SceneObject* UnitModels::FindSpineBone(SceneObject&) { return nullptr; }
std::vector<Ref<SceneObject>> UnitModels::FindMatchBones(const std::vector<Ref<SceneObject>>&, SceneObject&) { return {}; }
SceneObject& UnitModels::attachBone(int) { return unit().object(); }
void UnitModels::setWeaponDisplay(bool) {}
void UnitModels::setRendererDisplay(bool) {}
void UnitModels::changeMeleeWeapon(AbstractWeaponOnHand*, SceneObject*, int, SceneObject*, const WeaponOnHandParam*) {}
void UnitModels::changeEquipmentAttachment(int, SceneObject*, const std::string&) {}
void UnitModels::StopSound() {}
void UnitModels::PauseSound(bool) {}
// Nothing is shown here; the listeners of the event do that.
void UnitModels::ShowEmotion(int emotionId) { receiveEmotionEvent(emotionId); }
