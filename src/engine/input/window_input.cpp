/*
 * Carries SDL's events into input() and device(), and a few wishes back to SDL. readWindow() first
 * brings text entry and mouse mode in line with what the game asked for, then hands every waiting
 * event to read(), which sorts it by type. Positions are turned from SDL's top-left origin into
 * screen pixels from the bottom left on the way. What reaches input() as keys, steps or text shows
 * after its next beginFrame().
 */
#include "engine/input/window_input.h"

#include "engine/device/device.h"
#include "engine/input/input.h"
#include "engine/math/rectangle.h"

#include <SDL.h>
#include <algorithm>
#include <sstream>

// Both lists are indexed by SDL's own numbers for controller axes and buttons, so their order is
// fixed. PadLeft and PadRight are the shoulder buttons; PadUp, PadDown, PadWest and PadEast are
// the directional pad.
static const char* const STICKS[] = {"LeftX", "LeftY", "RightX", "RightY", "LeftTrigger", "RightTrigger"};
static const char* const PAD_BUTTONS[] = {"PadA",     "PadB",     "PadX",         "PadY",          "PadBack",
                                          "PadGuide", "PadStart", "PadLeftStick", "PadRightStick", "PadLeft",
                                          "PadRight", "PadUp",    "PadDown",      "PadWest",       "PadEast"};

// The window counts in points from the top left, which need not be pixels.
static Vector2 toScreen(uint32_t window, float x, float y)
{
    // Starting at 1 keeps the division below valid when the window is no longer found.
    int width = 1, height = 1;
    if (SDL_Window* shown = SDL_GetWindowFromID(window)) SDL_GetWindowSize(shown, &width, &height);
    // In a window of 800 x 600 points on a screen of 1600 x 1200 pixels, the point (200, 150)
    // becomes (400, 900).
    return {x / float(width) * float(device().screen.width), (1 - y / float(height)) * float(device().screen.height)};
}

// Gives each finger a number from 0 on, for as long as it touches.
static int fingerNumber(SDL_FingerID id, bool isGone)
{
    static std::vector<SDL_FingerID> fingers;
    constexpr SDL_FingerID FREE = -1;
    auto found = std::find(fingers.begin(), fingers.end(), id);
    // The lowest free number is used again before the list grows. When finger 0 lifts while finger
    // 1 stays, the next one to arrive becomes 0, and finger 1 keeps its number. Numbers from 0 up
    // also keep fingers apart from the mouse, whose numbers are negative.
    if (found == fingers.end()) found = std::find(fingers.begin(), fingers.end(), FREE);
    if (found == fingers.end()) found = fingers.insert(fingers.end(), FREE);
    *found = isGone ? FREE : id;
    return int(found - fingers.begin());
}

static void readFinger(const SDL_TouchFingerEvent& event, PointerStep::Kind kind)
{
    input().setHasTouch(true);
    // SDL gives finger positions as fractions of the window, from 0 to 1, so its size in points
    // isn't needed here.
    const Vector2 place(event.x * float(device().screen.width), (1 - event.y) * float(device().screen.height));
    input().touch(fingerNumber(event.fingerId, kind == PointerStep::Kind::UP), kind, place);
}

static void readKey(const SDL_KeyboardEvent& event)
{
    const SDL_Scancode code = event.keysym.scancode;
    // Scancodes stand for the place of a key, not its label, which is why names are the American
    // ones on every keyboard.
    input().pressKey(code == SDL_SCANCODE_AC_BACK ? "Escape" : SDL_GetScancodeName(code), event.state == SDL_PRESSED);
    if (event.state != SDL_PRESSED || !input().wantsText() || !(event.keysym.mod & (KMOD_CTRL | KMOD_GUI))) return;
    // Shortcuts go by the label instead, so they follow the player's own layout.
    if (event.keysym.sym == SDLK_a) {
        // Pressed and released at once, since no real key would release it later. The next frame
        // sees wentDown and wentUp, but never held.
        input().pressKey("Select All", true);
        input().pressKey("Select All", false);
    }
    if (event.keysym.sym != SDLK_v) return;
    // SDL hands over a copy that the caller must free; type() has taken the text by then.
    char* copied = SDL_GetClipboardText();
    input().type(copied);
    SDL_free(copied);
}

static void readWindowNotice(const SDL_WindowEvent& event)
{
    Device::Screen& screen = device().screen;
    switch (event.event) {
    case SDL_WINDOWEVENT_SIZE_CHANGED:
        // The drawable size is in pixels, which on dense displays is more than the window's size
        // in points.
        return SDL_GL_GetDrawableSize(SDL_GetWindowFromID(event.windowID), &screen.width, &screen.height);
    case SDL_WINDOWEVENT_FOCUS_GAINED:
        device().setPaused(false); // some systems send no other event when a window returns
        return device().setFocused(true);
    case SDL_WINDOWEVENT_FOCUS_LOST: return device().setFocused(false);
    case SDL_WINDOWEVENT_MINIMIZED: return device().setPaused(true);
    case SDL_WINDOWEVENT_MAXIMIZED:
    case SDL_WINDOWEVENT_RESTORED: return device().setPaused(false);
    }
}

static void read(const SDL_Event& event)
{
    switch (event.type) {
    case SDL_QUIT: return device().quit();
    case SDL_WINDOWEVENT: return readWindowNotice(event.window);
    case SDL_APP_WILLENTERBACKGROUND: return device().setPaused(true);
    case SDL_APP_DIDENTERFOREGROUND: return device().setPaused(false);

    case SDL_FINGERDOWN: return readFinger(event.tfinger, PointerStep::Kind::DOWN);
    case SDL_FINGERMOTION: return readFinger(event.tfinger, PointerStep::Kind::MOVE);
    case SDL_FINGERUP: return readFinger(event.tfinger, PointerStep::Kind::UP);

    // The system also reports fingers as a mouse.
    case SDL_MOUSEMOTION: {
        if (event.motion.which == SDL_TOUCH_MOUSEID) return;
        const auto place = [&](int x, int y) { return toScreen(event.motion.windowID, float(x), float(y)); };
        // A held mouse reports only movements. Subtracting place(0, 0) leaves the scaled way
        // without the offset of the flipped y: in the window of 800 x 600 points above, (10, 5)
        // gives (20, 1190) - (0, 1200) = (20, -10).
        if (input().holdsMouse()) return input().moveMouseBy(place(event.motion.xrel, event.motion.yrel) - place(0, 0));
        return input().moveMouse(place(event.motion.x, event.motion.y));
    }
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP: {
        if (event.button.which == SDL_TOUCH_MOUSEID) return;
        // Every button other than left and right counts as the middle one.
        const int button = event.button.button == SDL_BUTTON_LEFT ? 0 : event.button.button == SDL_BUTTON_RIGHT ? 1 : 2;
        return input().pressMouse(button, event.button.state == SDL_PRESSED);
    }
    case SDL_MOUSEWHEEL: return input().turnWheel({event.wheel.preciseX, event.wheel.preciseY});

    case SDL_KEYDOWN:
    case SDL_KEYUP: return readKey(event.key);
    case SDL_TEXTINPUT: return input().type(event.text.text);
    case SDL_TEXTEDITING: return input().compose(event.edit.text);
    // The long form of the event owns its text, so it must be freed here, after compose() has
    // copied it.
    case SDL_TEXTEDITING_EXT: input().compose(event.editExt.text); return SDL_free(event.editExt.text);

    // A controller sends its axes and buttons only once it has been opened.
    case SDL_CONTROLLERDEVICEADDED: SDL_GameControllerOpen(event.cdevice.which); return;
    case SDL_CONTROLLERAXISMOTION:
        if (event.caxis.axis < std::size(STICKS)) {
            const bool isUpright =
                event.caxis.axis == SDL_CONTROLLER_AXIS_LEFTY || event.caxis.axis == SDL_CONTROLLER_AXIS_RIGHTY;
            // The lowest value is -32768, which would give slightly less than -1, and moveStick()
            // would turn that into 0. SDL counts downwards as positive, so upright axes are
            // negated to make up 1.
            const float value = std::max(float(event.caxis.value) / 32767, -1.0f);
            input().moveStick(STICKS[event.caxis.axis], isUpright ? -value : value);
        }
        return;
    case SDL_CONTROLLERBUTTONDOWN:
    case SDL_CONTROLLERBUTTONUP:
        // Buttons beyond the list, which some controllers have, are ignored.
        if (event.cbutton.button < std::size(PAD_BUTTONS))
            input().pressKey(PAD_BUTTONS[event.cbutton.button], event.cbutton.state == SDL_PRESSED);
        return;
    }
}

void readWindow()
{
    if (!SDL_WasInit(SDL_INIT_VIDEO)) return;
    if (!SDL_WasInit(SDL_INIT_GAMECONTROLLER)) {
        SDL_InitSubSystem(SDL_INIT_GAMECONTROLLER);
        // Otherwise only the first few letters of a composed text arrive.
        SDL_SetHint(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, "1");
    }
    // Comparing with SDL's state means that it is only called on a change. A wish made during a
    // frame takes effect at the next call of readWindow().
    if (input().wantsText() != (SDL_IsTextInputActive() == SDL_TRUE))
        input().wantsText() ? SDL_StartTextInput() : SDL_StopTextInput();
    if (input().holdsMouse() != (SDL_GetRelativeMouseMode() == SDL_TRUE))
        SDL_SetRelativeMouseMode(input().holdsMouse() ? SDL_TRUE : SDL_FALSE);
    SDL_Event event;
    while (SDL_PollEvent(&event)) read(event);
}

void offerWordsAt(const Rectangle& place)
{
    SDL_Window* window = SDL_WasInit(SDL_INIT_VIDEO) ? SDL_GetKeyboardFocus() : nullptr;
    if (!window) return;
    int width = 0, height = 0;
    SDL_GetWindowSize(window, &width, &height);
    const Device::Screen& screen = device().screen;
    const float x = float(width) / float(screen.width), y = float(height) / float(screen.height);
    // The reverse of toScreen(). SDL wants the upper edge, so the height is subtracted as well: on
    // a screen 1200 pixels high with a window of 600 points, y 100 and height 40 give (1200 - 100
    // - 40) / 2 = 530.
    const SDL_Rect rect{int(place.x * x), int((float(screen.height) - place.y - place.height) * y),
                        int(place.width * x), int(place.height * y)};
    SDL_SetTextInputRect(&rect);
}

std::string keyCaps(std::string_view names)
{
    // Names are parted at spaces, so a key whose name contains one can't be asked for.
    std::istringstream all{std::string(names)};
    std::string caps, name;
    while (all >> name) {
        const SDL_Keycode key = SDL_GetKeyFromScancode(SDL_GetScancodeFromName(name.c_str()));
        // Space, unknown names and keys without a character, such as arrows, fall outside this
        // range and keep the name they came with.
        const bool isLatin = key > ' ' && key < 0x7f; // keyboards of other scripts bear the American letters, too
        caps += (caps.empty() ? "" : " ") + (isLatin ? std::string(SDL_GetKeyName(key)) : name);
    }
    return caps;
}
