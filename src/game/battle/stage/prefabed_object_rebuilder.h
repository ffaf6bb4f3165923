#pragma once
#include "engine/math/vector.h"
#include "engine/object/component.h"
#include "game/assets/loading/multi_store_asset_path.h"
#include "game/assets/references/resources_loaded_res.h"

// One thing that the rebuilder puts onto the map.
struct MapObjectRec {
    ResourcesLoadedInlineGameObject sourcePrefabPath;
    std::string name; // empty: that of the template
    bool active = true;
    Vector3 localPosition{0, 0, 0}; // as the rebuilder sees it
    Vector3 localEulerAngles{0, 0, 0};
    std::string animationName;   // a clip to begin with
    bool rootGameObject = false; // it does not hang on the rebuilder

    Ref<SceneObject> sourcePrefab() const { return sourcePrefabPath.getResLoaded(); }

    DESCRIBED(MapObjectRec)
};

// Litters a map with things that come with the program: all of a list or some of it by chance, lying or tumbling about.
class PrefabedObjectRebuilder : public Component, public MultiStoreAssetPath {
public:
    std::vector<MapObjectRec> storedMapObjects;
    bool randomVelocityFlag = false; // bodies start with a push
    Vector3 randomVelocity{0, 0, 0}; // at most so much along each axis
    float randomVelocityMinSpeed = 0;
    float randomVelocityMaxSpeed = 1;
    bool reproduceChanceEnable = false;
    float reproduceChanceProbability = 0; // for each of them, from 0 to 1
    int reproduceMinCount = 0;

    void Reproduce() { reproduceMapObjects(); } // all over again; what is there stays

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
