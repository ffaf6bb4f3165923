#pragma once
#include "engine/math/vector.h"
#include "engine/object/component.h"
#include "game/assets/loading/multi_store_asset_path.h"
#include "game/assets/references/resources_loaded_res.h"

// An object that the rebuilder places.
struct MapObjectRec {
    ResourcesLoadedInlineGameObject sourcePrefabPath;
    std::string name; // empty keeps the template's name
    bool active = true;
    Vector3 localPosition{0, 0, 0}; // relative to the rebuilder
    Vector3 localEulerAngles{0, 0, 0};
    std::string animationName;   // clip that is played at the start
    bool rootGameObject = false; // placed without a parent

    Ref<SceneObject> sourcePrefab() const { return sourcePrefabPath.getResLoaded(); }

    DESCRIBED(MapObjectRec)
};

// Places the objects of a list on the map, all of them or a random part, optionally with random speed.
class PrefabedObjectRebuilder : public Component, public MultiStoreAssetPath {
public:
    std::vector<MapObjectRec> storedMapObjects;
    bool randomVelocityFlag = false; // bodies start with a random velocity
    Vector3 randomVelocity{0, 0, 0}; // largest value for each axis
    float randomVelocityMinSpeed = 0;
    float randomVelocityMaxSpeed = 1;
    bool reproduceChanceEnable = false;
    float reproduceChanceProbability = 0; // for each of them, from 0 to 1
    int reproduceMinCount = 0;

    void Reproduce() { reproduceMapObjects(); } // places the objects again; existing ones stay

    Members loadResMembers() override;

protected:
    void started() override { reproduceMapObjects(); }
    virtual void reproduceMapObjects();
    virtual SceneObject* InstantiateRuntime(const MapObjectRec& record);
    virtual void applyCommon(SceneObject& made);

private:
    void reproduce(const MapObjectRec& record);

    DESCRIBED(PrefabedObjectRebuilder, Component)
};
