#include "roster_test.h"

namespace {
class Machine : public RosterTest {
protected:
    void SetUp() override
    {
        RosterTest::SetUp();
        go("Bar/Units", "TarvexListPanel");
        ASSERT_TRUE(waitFor([] { return sees("借光"); }, 1));
    }
};
}

TEST_F(Machine, Pictures)
{
    player.tap(*Player::find("Machines/List/All/Owned").child(0));
    ASSERT_TRUE(waitFor([&] { return arrivedAt("TarvexPanel"); }, 3));
    engine.run(2);
    savePicture("detail");
    for (int i = 1; i < 5; ++i) {
        player.tap(*Player::find("Machine/Side/Tabs").child(size_t(i)));
        savePicture("tab" + std::to_string(i));
    }
}
