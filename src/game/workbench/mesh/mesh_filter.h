#pragma once
#include "engine/object/component.h"
#include "engine/render/mesh.h"

// The mesh of its object, for mesh tools. By default it is the one that the object's renderer shows.
class MeshFilter : public Component {
public:
    Ref<Mesh> sharedMesh;

protected:
    void created() override;

    DESCRIBED(MeshFilter, Component)
};
