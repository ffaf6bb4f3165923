#pragma once
#include <condition_variable>
#include <cstdint>
#include <mutex>
#include <thread>

// Brings pictures into the window on a thread of its own. Without a graphics card other cores still paint a picture
// while the game works on the next one, which halves the time of a frame.
class WindowPainter {
public:
    // A window belongs to one thread at a time. So the game's context, which is the present one, moves to a hidden
    // window until this ends.
    WindowPainter(void* window, void* gameContext);
    ~WindowPainter();
    // False if the device can't do it; then the window stays with the game.
    bool isReady() const { return m_Thread.joinable(); }

    // Waits only until the picture before this one is in the window. The texture must stay as it is until the next call
    // has returned.
    void show(uint32_t texture, int width, int height);

private:
    struct Picture {
        uint32_t texture = 0; // 0 = none
        int width = 0, height = 0;
        void* isPainted = nullptr; // the device's sign
    };
    void run();
    void bring(const Picture& picture);

    void* m_Window;
    void* m_GameContext;
    void* m_HiddenWindow = nullptr;
    void* m_Context = nullptr;
    std::mutex m_Mutex;
    std::condition_variable m_Changed;
    Picture m_Next;
    bool m_IsEnding = false;
    std::thread m_Thread;
};
