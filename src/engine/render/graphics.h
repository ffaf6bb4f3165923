#pragma once
#include "engine/render/texture.h"
#include <map>
#include <memory>
#include <string>

class Program;
class Shader;
enum class Geometry : uint8_t;

// The device that draws: OpenGL ES into a window or, without a display, into an image. Both run the same code, since
// everything is drawn into the `screen` texture first, which a window then shows. There is one at a time, or none: then
// nothing is drawn, and all else goes on as usual.
class Graphics {
public:
    // None when it cannot be had; the log tells why.
    static std::unique_ptr<Graphics> inWindow(const std::string& title, int width, int height);
    static std::unique_ptr<Graphics> offscreen(int width, int height);
    static Graphics* current();
    ~Graphics();

    bool hasWindow() const { return m_Window; }
    // As large as the device's screen, which follows the window when the player changes its size.
    RenderTexture& screen() { return *m_Screen; }
    void beginFrame(); // with a black screen
    // Finishes what was drawn into `screen` and shows it in the window, if there is one.
    void present();

    // For drawing code.
    uint32_t number() const { return m_Number; }
    int samples() const { return m_Samples; }
    // The processor has to draw what a player waits for.
    bool isSlow() const { return m_Slow; }
    Program& program(const Shader& shader, Geometry geometry, bool inSun);

private:
    Graphics() = default;
    static std::unique_ptr<Graphics> finish(std::unique_ptr<Graphics> graphics, int width, int height);

    uint32_t m_Number = 0;
    int m_Samples = 4;
    bool m_Slow = false;
    void* m_Window = nullptr;
    void* m_Context = nullptr;
    void* m_Display = nullptr;
    Ref<RenderTexture> m_Screen;
    std::map<std::tuple<const Shader*, Geometry, bool>, std::unique_ptr<Program>> m_Programs;
};
