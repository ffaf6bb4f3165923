#pragma once
#include "engine/math/vector.h"
#include "engine/reflect/type.h"
#include <array>

// What a mesh keeps for those who edit it; of all this, drawing knows only the blend shapes.
struct MeshDetail {
    // How the corners of a part belong together. Only the first two are drawn.
    enum class Primitive { TRIANGLES = 0, QUADS = 2, LINES = 3, LINE_STRIP = 4, POINTS = 5 };
    struct Part {
        Primitive primitive = Primitive::TRIANGLES;
        std::vector<int> corners;

        DESCRIBED(Part)
    };
    // One form that the mesh can take: how far each vertex goes from where it was built.
    struct Frame {
        float weight = 100;
        std::vector<Vector3> positions;
        std::vector<Vector3> normals;  // none when the mesh has none
        std::vector<Vector3> tangents; // likewise

        DESCRIBED(Frame)
    };
    // Goes through its frames as its weight rises from 0.
    struct Shape {
        std::string name;
        std::vector<Frame> frames;
        float weight = 0;

        // How far a vertex has gone by now.
        Vector3 offset(size_t vertex) const;

        DESCRIBED(Shape)
    };

    bool readable = true; // what is drawn may be changed, too
    std::vector<Vector3> normals;
    std::vector<Vector4> tangents;
    // The first channel stands here only when it has more than two values for each vertex.
    std::array<std::vector<Vector4>, 4> texturePlaces;
    std::vector<Part> parts; // none while all are triangles
    std::vector<Shape> shapes;
    std::vector<Vector3> built; // the positions without the shapes, once one of them had a weight

    DESCRIBED(MeshDetail)
};
ENUM_NAMES(MeshDetail::Primitive, TRIANGLES, QUADS, LINES, LINE_STRIP, POINTS)
