#include "engine/math/random.h"
#include "engine/navigation/ground_builder.h"
#include "engine/navigation/walkable_ground.h"
#include "engine/physics/convex.h"

#include <gtest/gtest.h>

// Mainland from x -20 to 20 with a wall and a house, and an island beyond 6 units of nothing.
class WalkableGroundTest : public testing::Test {
protected:
    static void SetUpTestSuite()
    {
        Triangles map;
        auto block = [&](const Vector3& center, const Vector3& size) {
            Convex::box(center, size / 2.0f, NO_ROTATION).addSurface(map);
        };
        block({0, -1, 0}, {40, 2, 40});
        block({31, -1, 0}, {10, 2, 40});
        block({0, 2, -5}, {1, 4, 30});
        block({-12, 4, 10}, {8, 8, 8});
        s_Ground = WalkableGround::load(buildWalkableGround(map));
        ASSERT_TRUE(s_Ground);
    }
    static void TearDownTestSuite() { s_Ground.reset(); }

    static inline std::unique_ptr<WalkableGround> s_Ground;
    Vector3 m_Found{0, 0, 0};
    std::vector<Vector3> m_Corners;
};

static float lengthOf(const std::vector<Vector3>& corners)
{
    float length = 0;
    for (size_t i = 1; i < corners.size(); ++i) length += glm::distance(corners[i - 1], corners[i]);
    return length;
}

TEST_F(WalkableGroundTest, FindsTheNearestPointWithinReachOnly)
{
    ASSERT_TRUE(s_Ground->nearest({10, 0.5f, 10}, 1, m_Found));
    EXPECT_NEAR(glm::distance(m_Found, {10, 0, 10}), 0, 0.15f);
    // The ground ends a body's radius before the edge of the floor.
    Vector3 offEdge{10, 0, 20 - 1 + 2};
    EXPECT_FALSE(s_Ground->nearest(offEdge, 1.5f, m_Found));
    ASSERT_TRUE(s_Ground->nearest(offEdge, 3.5f, m_Found));
    EXPECT_NEAR(glm::distance(m_Found, {10, 0, 19}), 0, 0.5f);
    EXPECT_TRUE(s_Ground->nearest({500, 0, 0}, std::numeric_limits<float>::max(), m_Found));
    // Nobody stands inside a house, only beside it and on its roof.
    ASSERT_TRUE(s_Ground->nearest({-12, 1, 10}, 20, m_Found));
    EXPECT_GT(std::max(std::abs(m_Found.x + 12), std::abs(m_Found.z - 10)), 4.5f);
}

TEST_F(WalkableGroundTest, LeadsAroundAWall)
{
    ASSERT_TRUE(s_Ground->path({-5, 3, -5}, {5, 0, -5}, m_Corners)); // one end is in the air
    EXPECT_NEAR(glm::distance(m_Corners.front(), {-5, 0, -5}), 0, 0.15f);
    EXPECT_NEAR(glm::distance(m_Corners.back(), {5, 0, -5}), 0, 0.15f);
    EXPECT_GE(m_Corners.size(), 3);
    EXPECT_NEAR(lengthOf(m_Corners), 34.5f, 1.5f);
    EXPECT_FALSE(s_Ground->path({-30, 0, 0}, {5, 0, -5}, m_Corners));
    EXPECT_TRUE(m_Corners.empty());
}

TEST_F(WalkableGroundTest, StopsAtTheShoreWhenTheGoalIsOnAnIsland)
{
    ASSERT_TRUE(s_Ground->path({10, 0, 10}, {31, 0, -7}, m_Corners));
    EXPECT_NEAR(glm::distance(m_Corners.back(), {19, 0, -7}), 0, 0.5f);
    EXPECT_NEAR(lengthOf(m_Corners), glm::distance(Vector3(10, 0, 10), Vector3(19, 0, -7)), 0.5f);
}

TEST_F(WalkableGroundTest, EndsAStraightWayAtWallsAndEdges)
{
    Vector3 back;
    EXPECT_FALSE(s_Ground->isCut({-10, 0, -10}, {-5, 3, 5}, m_Found, back));
    ASSERT_TRUE(s_Ground->isCut({-5, 0, -5}, {5, 0, -5}, m_Found, back));
    EXPECT_NEAR(glm::distance(m_Found, {-1.5f, 0, -5}), 0, 0.5f);
    EXPECT_NEAR(glm::distance(back, {-1, 0, 0}), 0, 0.05f);
    ASSERT_TRUE(s_Ground->isCut({10, 0, 10}, {500, 0, 10}, m_Found, back));
    EXPECT_NEAR(glm::distance(m_Found, {19, 0, 10}), 0, 0.5f);
}

TEST_F(WalkableGroundTest, AnyStraightWayIsFreeExactlyWhenThePathIsStraight)
{
    Random random(8);
    for (int i = 0; i < 2000; ++i) {
        const Vector3 wished{random.real(-19, 19), random.real(-3, 3), random.real(-19, 19)};
        const Vector3 goal{random.real(-25, 40), random.real(0, 9), random.real(-25, 25)};
        if (!s_Ground->path(wished, goal, m_Corners)) continue;
        const Vector3 from = m_Corners.front(), to = m_Corners.back();
        Vector3 stop, back;
        const bool isCut = s_Ground->isCut(from, to, stop, back) && glm::distance(stop, to) > 0.1f;
        if (m_Corners.size() == 2) {
            ASSERT_FALSE(isCut) << i;
        }
        if (m_Corners.size() > 3) { // less may be a way that brushes past a corner
            ASSERT_TRUE(isCut) << i;
        }
        // From where it ends it leads nowhere else.
        ASSERT_TRUE(s_Ground->path(to, goal, m_Corners)) << i;
        ASSERT_LT(glm::distance(m_Corners.back(), to), 0.1f) << i;
    }
}

TEST(WalkableGround, RefusesForeignData)
{
    EXPECT_FALSE(WalkableGround::load({}));
    EXPECT_FALSE(WalkableGround::load(std::vector<uint8_t>(500, 7)));
    EXPECT_TRUE(buildWalkableGround({}).empty());
}
