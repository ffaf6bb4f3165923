#include "game_test.h"

using ButtonSounds = GameTest;

TEST_F(ButtonSounds, APressSoundsAsTheControlWishesAndBeforeTheClick)
{
    content.put("Ears.yaml", "children: [{name: Positive, with: {Witness: }}, {name: Negative, with: {Witness: }}]");
    content.put("Page.yaml", R"(
with: {Canvas: }
children:
  - name: Ears
    use: Ears
  - name: Events
    use: parts/EventSystem
    with: {StandaloneInputModuleCS: {buttonClicked: [/Page/Ears/Positive.Call, /Page/Ears/Negative.Call]}, TouchInputModuleCS: {buttonClicked: [/Page/Ears/Positive.Call, /Page/Ears/Negative.Call]}}
  - {name: Plain, use: theme/Button, rect: {at: [0, 100]}, onClick: /Page/Ears.setOn(true)}
  - {name: Cancel, use: theme/Button, with: {ButtonSoundOverride: }, onClick: /Page/Ears.setOn(true)}
  - {name: Dead, use: theme/Button, rect: {at: [0, -100]}, set: {interactable: false}, onClick: /Page/Ears.setOn(true)}
)");
    content.make("Page");
    frame();
    takeDiary();
    player.tap("Plain");
    player.tap("Cancel");
    player.tap("Dead");
    EXPECT_EQ(takeDiary(), "Positive.call Negative.call");
    const int finger = player.press("Plain");
    player.move(finger, {300, 0});
    player.lift(finger);
    EXPECT_EQ(takeDiary(), "Positive.call");
}
