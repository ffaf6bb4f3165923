/*
 * Checks what a battle in a room shows its player: the order list with its pause between calls,
 * the line about the link, and a camera that hides a model from its own picture only. The tests
 * write the server's time, the battle's state and the last ping by hand, then run frames and read
 * the outcome.
 */
#include "game_test.h"

#include "engine/render/renderer.h"
#include "engine/ui/button.h"
#include "engine/ui/canvas.h"
#include "engine/ui/input_module.h"
#include "game/account/runtime_data_manager.h"
#include "game/battle/modes/battle_manager.h"
#include "game/core/text/say.h"
#include "game/net/room/nl_room_manager.h"
#include "texts/UIText.h"

namespace {
// A battle whose state the test writes.
class StagedBattle : public BattleManager {
protected:
    // Replaces the inherited start-up with nothing, so that m_GameState is left to the test.
    void started() override {}
    DESCRIBED(StagedBattle, BattleManager)
};
DESCRIBE(StagedBattle) {}
}

// The controls and displays of battles in a room.
class Room : public GameTest {
protected:
    Room()
    {
        SceneObject& events = SceneObject::make("Events");
        events.add<UIEventSystem>();
        events.add<UITouchModule>();
        content.make("managers/TextResLang");
        sheet().add<UICanvas>();
    }
    SceneObject& sheet()
    {
        if (!m_Sheet) m_Sheet = &SceneObject::make("Sheet");
        return *m_Sheet;
    }

private:
    Ref<SceneObject> m_Sheet;
};

TEST_F(Room, OneCallInFiveSeconds)
{
    SceneObject& orders = content.make("battle/hud/Orders", &sheet());
    for (const Problem& problem : content.problems()) ADD_FAILURE() << problem.full();
    Date& server = RuntimeDataManager::I()->ServerDateTime;
    const auto isUsable = [] { return Player::find("Title").get<UIButton>()->isInteractable(); };
    frame();
    EXPECT_THROW(player.tap("List/OrderButton"), std::runtime_error); // outside of the picture
    // Title brings the list into the picture. It also shows the pause, as it cannot be pressed
    // until the five seconds are over.
    player.tap("Title");
    engine.run(0.5);
    player.tap("List/OrderButton");
    engine.run(0.5);
    EXPECT_FALSE(isUsable());
    // The time is added while the orders are off, so the pause has to be measured against the
    // server's clock, not counted down by the running object.
    orders.setOn(false); // a cut-in
    server = server + Span::ofSeconds(5);
    orders.setOn(true);
    frame();
    EXPECT_TRUE(isUsable());
    EXPECT_EQ(orders.getBelow<UIButton>().size(), 12u);
}

TEST_F(Room, ALineTellsHowTheLinkStands)
{
    auto& battle = SceneObject::make("BattleManager").add<StagedBattle>();
    auto& room = SceneObject::make("Room").add<NLRoomManager>();
    content.make("battle/hud/RoomStatus", &sheet());
    using State = BattleState;
    const std::string nothing;
    const struct {
        State state;
        bool isConnected;
        double silence;
        const std::string& line;
    } seconds[] = {
        {State::STARTING, false, 0, say(UIText::LINK_WAITING)}, {State::RUNNING, true, 3.9, nothing},
        {State::RUNNING, true, 4.1, say(UIText::LINK_WEAK)},    {State::PAUSED, true, 9.1, say(UIText::LINK_VERY_WEAK)},
        {State::RUNNING, false, 0, say(UIText::LINK_LOST)},     {State::RUNNING, true, 0, say(UIText::LINK_LOST)},
    };
    // The rows share one status line, so their order matters. 3.9 and 4.1 lie on either side of
    // four seconds; the last row is connected without silence and still reads LINK_LOST, because a
    // lost link stays lost.
    for (const auto& [state, isConnected, silence, line] : seconds) {
        battle.m_GameState = state;
        room.Connected = isConnected;
        room.m_PackageCount = 5;
        for (int i = 0; i <= 60; ++i) { // the line looks up once in each second
            // Set anew in each frame because the clock moves on: at 4.1 the last ping stays 4.1
            // seconds old throughout the loop.
            room.m_LastPingRecv = clocks().real() - silence;
            frame();
        }
        EXPECT_EQ(Player::textsInView(), line.empty() ? std::vector<std::string>() : std::vector{line})
            << int(state) << " " << silence;
    }
    EXPECT_EQ(room.m_PackageCount, 5); // nobody counts any more

    // A second sheet is needed because the first is stuck at lost.
    content.make("battle/hud/RoomStatus", &sheet());
    battle.m_GameState = State::WINNING;
    room.Connected = false; // on purpose
    engine.run(2);
    EXPECT_EQ(Player::textsInView().size(), 1u); // the first line's
}

TEST_F(Room, OneCameraLeavesOutWhatOthersSee)
{
    // Both cameras draw UnitsPlayer and neither draws Traps. Only Shy carries the hiding
    // controller, so once Other is on, Model can be visible only if the hiding does not outlast
    // Shy's own picture.
    content.put("Models.yaml", R"(
children:
  - {name: Drawn, layer: UnitsPlayer}
  - {name: Left, layer: Traps}
  - {name: Model, layer: UnitsPlayer, place: {at: [0, 0, 9]}, with: {MeshRenderer: {mesh: stages/Block, materials: [stages/Sand]}}}
  - {name: Shy, with: {Camera: {layers: [UnitsPlayer]}, UIHideModelCameraController: {m_ShowObjectLayer: Drawn, m_HideObjectLayer: Left, m_HideObjects: [Model]}}}
  - {name: Other, active: false, with: {Camera: {layers: [UnitsPlayer], order: 1}}}
)");
    SceneObject& models = content.make("Models");
    for (const Problem& problem : content.problems()) ADD_FAILURE() << problem.full();
    const Renderer& model = *models.findChild("Model")->get<Renderer>();
    engine.run(0.1);
    EXPECT_FALSE(model.isVisible());
    models.findChild("Other")->setOn(true);
    engine.run(0.1);
    EXPECT_TRUE(model.isVisible());
}
