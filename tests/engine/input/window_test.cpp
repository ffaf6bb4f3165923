#include "diary.h"
#include "engine/input/input.h"

#include <SDL.h>

// Events as a window sends them.
struct Windows : ObjectTest {
    SDL_Window* window = nullptr;

    void SetUp() override
    {
        ObjectTest::SetUp();
        SDL_SetHint(SDL_HINT_VIDEODRIVER, "dummy");
        ASSERT_EQ(SDL_InitSubSystem(SDL_INIT_VIDEO), 0);
        window = SDL_CreateWindow("test", 0, 0, 640, 360, 0); // half as many points as the screen has pixels
        frame();
    }
    void TearDown() override
    {
        SDL_DestroyWindow(window);
        SDL_QuitSubSystem(SDL_INIT_VIDEO | SDL_INIT_GAMECONTROLLER);
    }
    static void send(SDL_Event event) { SDL_PushEvent(&event); }
};

TEST_F(Windows, WhatThePlayerDoesArrivesInPixelsFromTheBottomLeft)
{
    const uint32_t id = SDL_GetWindowID(window);
    SDL_Event move{.motion = {.type = SDL_MOUSEMOTION, .windowID = id, .x = 160, .y = 90}};
    send(move);
    send({.button = {.type = SDL_MOUSEBUTTONDOWN, .windowID = id, .button = SDL_BUTTON_RIGHT, .state = SDL_PRESSED}});
    send(
        {.key = {
             .type = SDL_KEYDOWN, .windowID = id, .state = SDL_PRESSED, .keysym = {.scancode = SDL_SCANCODE_AC_BACK}}});
    frame();
    EXPECT_EQ(input().mousePosition(), Vector2(320, 540));
    EXPECT_TRUE(input().mouseButton(1).wentDown);
    EXPECT_TRUE(input().key("Escape").wentDown);

    // Fingers bear any number; the game counts them from 0.
    send({.tfinger = {.type = SDL_FINGERDOWN, .fingerId = 987654321012, .x = 0.25f, .y = 0.25f}});
    send({.tfinger = {.type = SDL_FINGERDOWN, .fingerId = 7, .x = 0.5f, .y = 0.5f}});
    frame();
    ASSERT_EQ(input().touches().size(), 2);
    EXPECT_EQ(input().touches()[0].id, 0);
    EXPECT_EQ(input().touches()[0].position, Vector2(320, 540));
    send({.tfinger = {.type = SDL_FINGERUP, .fingerId = 987654321012, .x = 0.25f, .y = 0.25f}});
    send({.tfinger = {.type = SDL_FINGERDOWN, .fingerId = 8, .x = 0, .y = 0}});
    frame();
    EXPECT_EQ(input().touches().back().id, 0);
    EXPECT_EQ(input().touches()[1].id, 1);
}

TEST_F(Windows, AGamepadThatIsPluggedInLaterWorksAndLeavesNothingHeldWhenItGoes)
{
    SDL_SetHint(SDL_HINT_JOYSTICK_ALLOW_BACKGROUND_EVENTS, "1");
    const int place = SDL_JoystickAttachVirtual(SDL_JOYSTICK_TYPE_GAMECONTROLLER, SDL_CONTROLLER_AXIS_MAX,
                                                SDL_CONTROLLER_BUTTON_MAX, 0);
    ASSERT_GE(place, 0) << SDL_GetError();
    frame();
    SDL_Joystick* pad = SDL_JoystickFromInstanceID(SDL_JoystickGetDeviceInstanceID(place));
    ASSERT_TRUE(pad) << "the game has opened it";
    SDL_JoystickSetVirtualAxis(pad, SDL_CONTROLLER_AXIS_LEFTX, 32767);
    SDL_JoystickSetVirtualAxis(pad, SDL_CONTROLLER_AXIS_LEFTY, 3000); // a worn stick that doesn't rest at 0
    SDL_JoystickSetVirtualButton(pad, SDL_CONTROLLER_BUTTON_X, SDL_PRESSED);
    frame();
    frame();
    EXPECT_TRUE(input().button("Attack").held);
    EXPECT_GT(input().rawAxis("Horizontal"), 0.9f);

    SDL_JoystickDetachVirtual(place);
    frame();
    frame();
    EXPECT_FALSE(input().button("Attack").held);
    EXPECT_EQ(input().rawAxis("Horizontal"), 0);
}

TEST_F(Windows, ALongSentenceThatIsBeingComposedArrivesWhole)
{
    EXPECT_TRUE(SDL_GetHintBoolean(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, SDL_FALSE));
    const std::string sentence = "zhe shi yi ju hen chang hen chang de hua";
    send({.editExt = {.type = SDL_TEXTEDITING_EXT, .text = SDL_strdup(sentence.c_str())}});
    frame();
    EXPECT_EQ(input().composedText(), sentence);
}

TEST_F(Windows, APausedWindowPausesTheGameAndAClosedOneEndsIt)
{
    send({.window = {.type = SDL_WINDOWEVENT, .event = SDL_WINDOWEVENT_MINIMIZED}});
    frame();
    EXPECT_TRUE(device().isPaused());
    send({.window = {.type = SDL_WINDOWEVENT, .event = SDL_WINDOWEVENT_RESTORED}});
    send({.quit = {.type = SDL_QUIT}});
    witness("Late");
    takeDiary();
    frame();
    EXPECT_FALSE(device().isPaused());
    EXPECT_TRUE(device().isQuitting());
    EXPECT_EQ(takeDiary(), "") << "it would start without its managers";
}
