#pragma once
#include "engine/math/color.h"
#include "engine/object/component.h"

class Material;
class Mesh;
class MeshRenderer;
class Renderer;

// One copy of a TrailMesh: stays where it was made and fades.
class TrailMeshSample : public Component {
public:
    struct ColorProperty {
        std::string propertyName;
        Color startValue;
        Color endValue;

        DESCRIBED(ColorProperty)
    };

    // Copies mesh, pose and place of this renderer.
    void copy(Renderer& source);
    void onEnterCache();
    void onLeaveCache();
    float age() const { return m_Age; }
    Ref<Material> MaterialPrefab() const;

    float fadeOutTime = 0.5f;
    std::vector<ColorProperty> materialColorEndProperty;

protected:
    void frame() override;

private:
    void dress(const Renderer& source);

    Ref<MeshRenderer> targetRenderer;
    Ref<Material> m_MaterialPrefab; // that of the template
    Ref<Mesh> m_Pose;               // baked anew each time
    float m_Age = 0;

    DESCRIBED(TrailMeshSample, Component)
};
