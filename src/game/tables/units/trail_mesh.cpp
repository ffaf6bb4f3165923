#include "game/tables/units/trail_mesh.h"

DESCRIBE(TrailMesh) {}

DESCRIBE(TrailMesh::SampleCustomization)
{
    FIELDS(customizeColor, startColor, endColor);
}
