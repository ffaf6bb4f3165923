#include "engine/math/placement.h"

#include <gtest/gtest.h>

TEST(Placement, MapsPointsIntoAFlatFrameWithoutInfinity)
{
    Placement flat{{1, 2, 3}, NO_ROTATION, {2, 2, 0}};
    Vector3 local = flat.pointToLocal({3, 4, 9});
    EXPECT_EQ(local, Vector3(1, 1, 0));
    EXPECT_EQ(flat.pointToWorld(local), Vector3(3, 4, 3));
}
