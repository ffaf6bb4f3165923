#pragma once
#include "engine/render/texture.h"
#include <map>
#include <memory>
#include <string>

class Program;
class Shader;
class WindowPainter;
enum class Geometry : uint8_t;

// The drawing device: OpenGL ES, into a window or, without a display, into an image. Either way everything is drawn
// into the texture `screen` first. There is one at a time, or none; then nothing is drawn, and the game runs as usual.
class Graphics {
public:
    // None without a display. One that can't show the game is an error: nobody would see what runs then.
    static std::unique_ptr<Graphics> inWindow(const std::string& title, int width, int height);
    // `asInWindow`: as fast as for a player, with less quality if the processor draws.
    static std::unique_ptr<Graphics> offscreen(int width, int height, bool asInWindow = false);
    static Graphics* current();
    ~Graphics();

    bool hasWindow() const { return m_Window; }
    // Has the size of the device's screen, also after the window has changed.
    RenderTexture& screen() { return *m_Screen; }
    void beginFrame(); // begins with a black screen
    // Finishes `screen` and shows it in the window, if there is one. Without a graphics card that takes a while.
    void present();
    // Call it while there is time: brings the last picture into the window as soon as it is painted. False until then.
    bool showPainted();

    // For drawing code.
    uint32_t number() const { return m_Number; }
    int samples() const { return m_Samples; }
    // The game runs in a window, and the processor draws, because there is no graphics card.
    bool isSlow() const { return m_Slow; }
    Program& program(const Shader& shader, Geometry geometry, bool inSun, bool givesWay);
    size_t programs() const { return m_Programs.size(); } // made so far

private:
    Graphics();
    void waitForPictureBefore();
    static std::unique_ptr<Graphics> finish(std::unique_ptr<Graphics> graphics, int width, int height, bool isPlayed);

    uint32_t m_Number = 0;
    int m_Samples = 4;
    bool m_Slow = false;
    void* m_Window = nullptr;
    void* m_Context = nullptr;
    void* m_Display = nullptr;
    Ref<RenderTexture> m_Screen;
    // Only without a graphics card: brings `m_Before` into the window while `m_Screen` is drawn.
    std::unique_ptr<WindowPainter> m_Painter;
    Ref<RenderTexture> m_Before;
    void* m_IsPainted = nullptr; // the device's sign for the last picture that no window shows
    std::map<std::tuple<const Shader*, Geometry, bool, bool>, std::unique_ptr<Program>> m_Programs;
};
