#pragma once
#include "engine/object/component.h"
#include "engine/render/mesh.h"

// Names the mesh of its object to whoever edits it: the one that the object's renderer shows, unless it has another.
class MeshFilter : public Component {
public:
    Ref<Mesh> sharedMesh;

protected:
    void created() override;

    DESCRIBED(MeshFilter, Component)
};
