/*
 * Checks which sound a press on a button asks for, and that it comes before the click. A small
 * page wires both input modules and its buttons to witnesses, which write their calls into the
 * diary in the order they come. The tests press by finger or mouse and compare the diary, which is
 * emptied by each reading.
 */
#include "game_test.h"

#include "engine/input/input.h"
#include "game/ui/framework/input_modules.h"

namespace {
class PressSounds : public GameTest {
protected:
    PressSounds()
    {
        content.put("Ears.yaml", "children: [{name: Positive, with: {Witness: }}, {name: Negative, with: {Witness: }}, "
                                 "{name: Click, with: {Witness: }}]");
        // The first call in buttonClicked belongs to an ordinary button and the second to one with
        // a ButtonSoundOverride. Both modules get the same pair, so touch and mouse can be
        // compared.
        content.put("Page.yaml", R"(
with: {Canvas: }
children:
  - name: Ears
    use: Ears
  - name: Events
    use: parts/EventSystem
    with: {StandaloneInputModuleCS: {buttonClicked: [/Page/Ears/Positive.Call, /Page/Ears/Negative.Call]}, TouchInputModuleCS: {buttonClicked: [/Page/Ears/Positive.Call, /Page/Ears/Negative.Call]}}
  - name: List
    rect: {size: [600, 300]}
    with: {Image: , ScrollView: {content: Rows}}
    children:
      - name: Rows
        rect: {anchor: fill-top, size: [0, 900]}
        children:
          - {name: Plain, use: theme/Button, rect: {anchor: top, at: [0, -20]}, onClick: /Page/Ears/Click.Call}
          - {name: Cancel, use: theme/Button, rect: {anchor: top, at: [0, -120]}, with: {ButtonSoundOverride: }, onClick: /Page/Ears/Click.Call}
  - {name: Dead, use: theme/Button, rect: {at: [0, -250]}, set: {interactable: false}, onClick: /Page/Ears/Click.Call}
  - name: Shut
    with: {Group: {interactable: false}}
    children: [{name: Inside, use: theme/Button, rect: {at: [400, -250]}, onClick: /Page/Ears/Click.Call}]
)");
        content.make("Page");
        frame();
        // Whatever the witnesses wrote while the page was built is dropped, or the first
        // comparison would include it.
        diary.clear();
    }
};
}

TEST_F(PressSounds, APressSoundsAsTheControlWishesAndBeforeTheClick)
{
    player.tap("Plain");
    EXPECT_EQ(takeDiary(), "Positive.call Click.call");
    player.tap("Cancel");
    EXPECT_EQ(takeDiary(), "Negative.call Click.call");
    // Dead is switched off itself, Inside only through the Group above it. Both must stay silent.
    player.tap("Dead");
    player.tap("Inside");
    EXPECT_EQ(takeDiary(), "");
    player.drag("Plain", Vector2(0, 100)); // it moves the list
    EXPECT_EQ(takeDiary(), "Positive.call");
    EXPECT_THROW(player.tap("Plain"), std::exception) << "it is out of view";

    // The finger stays down, so the module still has a pointer to describe.
    player.press("Dead");
    EXPECT_EQ(World::current().find("/Page/Events")->get<TouchInputModuleCS>()->ToString(),
              "Input: Touch\n5 at 640, 110 over Dead");
}

TEST_F(PressSounds, AMouseSoundsWithEachOfItsButtons)
{
    input().setHasTouch(false);
    input().moveMouse(Player::middle(Player::find("Plain")));
    frame();
    // Each of the three buttons sounds when it goes down, but only button 0 brings a click when it
    // is let go.
    for (int button : {0, 1, 2}) {
        input().pressMouse(button, true);
        frame();
        EXPECT_EQ(takeDiary(), "Positive.call") << button;
        input().pressMouse(button, false);
        frame();
        EXPECT_EQ(takeDiary(), button == 0 ? "Click.call" : "") << button;
    }
}
