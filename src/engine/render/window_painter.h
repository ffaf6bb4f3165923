#pragma once
#include <cstdint>

// Brings pictures into the window without a graphics card. Other cores still paint a picture while the game works on
// the next one, which halves the time of a frame; so a picture comes into the window later than it was drawn. All this
// happens on the game's thread: the device crashes when two threads draw at once.
class WindowPainter {
public:
    // The game's context is the present one.
    WindowPainter(void* window, void* gameContext);
    ~WindowPainter();
    // False if the device can't do it; then pictures come into the window as with a graphics card.
    bool isReady() const { return m_Reader; }

    // Waits only until the picture before this one is in the window. The texture must stay as it is until the next call
    // has returned.
    void show(uint32_t texture, int width, int height);
    // Brings the last picture into the window once it is painted. False if that takes longer than so many nanoseconds.
    bool showPainted(uint64_t patience = 0);

private:
    struct Picture {
        uint32_t texture = 0; // 0 = none
        int width = 0, height = 0;
        void* isPainted = nullptr; // the device's sign
    };
    void copy(const Picture& picture);

    void* m_Window;
    void* m_GameContext;
    void* m_Reader = nullptr; // a context that draws nothing
    Picture m_Last;
};
