#pragma once
#include "engine/object/component.h"

class SceneObject;
class SkinnedRenderer;

// Exchanges head, body and legs of a model for other meshes on the same bones. Which part a mesh is, its name
// tells.
class UnitPartChanger : public Component {
public:
    static constexpr int BODY_PART_COUNT = 3;
    static constexpr const char* partNames[BODY_PART_COUNT] = {"head", "body", "leg"};

    SkinnedRenderer* part(int partId); // the shown one
    void replacePart(int partId, const SkinnedRenderer* partPrefab);
    void resetPart(int partId);

private:
    void buildInitParts();
    static bool isPart(int partId) { return partId >= 0 && partId < BODY_PART_COUNT; }

    bool m_PartsFound = false;
    std::array<Ref<SkinnedRenderer>, BODY_PART_COUNT> initialSkins;
    std::array<Ref<SkinnedRenderer>, BODY_PART_COUNT> replacingSkins;
    Ref<SceneObject> backupParent; // parent of parts that the model does not have

    DESCRIBED(UnitPartChanger, Component)
};
