#pragma once
#include "game/hub_test.h"

// A player without a server, who goes to his collections.
class RosterTest : public HubTest {
protected:
    void SetUp() override { enterAlone(); }
};

// The same with a server.
class OnlineRosterTest : public HubTest {
protected:
    void SetUp() override { enterOnline(); }
};
