#pragma once
#include "engine/math/vector.h"
#include "engine/reflect/type.h"
#include <array>

// Additional data of a mesh for code that edits it. Only the blend shapes influence the drawing.
struct MeshDetail {
    // How the corners of a part belong together. Only the first two are drawn.
    enum class Primitive { TRIANGLES = 0, QUADS = 2, LINES = 3, LINE_STRIP = 4, POINTS = 5 };
    struct Part {
        Primitive primitive = Primitive::TRIANGLES;
        std::vector<int> corners;

        DESCRIBED(Part)
    };
    // One form of the mesh: the offset of each vertex from its original position.
    struct Frame {
        float weight = 100;
        std::vector<Vector3> positions;
        std::vector<Vector3> normals;  // empty if the mesh has none
        std::vector<Vector3> tangents; // the same

        DESCRIBED(Frame)
    };
    // Goes through its frames while its weight rises from 0.
    struct Shape {
        std::string name;
        std::vector<Frame> frames;
        float weight = 0;

        // The present offset of a vertex.
        Vector3 offset(size_t vertex) const;

        DESCRIBED(Shape)
    };

    bool readable = true; // what is drawn may be changed, too
    std::vector<Vector3> normals;
    std::vector<Vector4> tangents;
    // The first channel is kept here only if it has more than two values for each vertex.
    std::array<std::vector<Vector4>, 4> texturePlaces;
    std::vector<Part> parts; // empty if all parts are triangles
    std::vector<Shape> shapes;
    std::vector<Vector3> built; // the original positions, as soon as a shape has a weight

    DESCRIBED(MeshDetail)
};
ENUM_NAMES(MeshDetail::Primitive, TRIANGLES, QUADS, LINES, LINE_STRIP, POINTS)
