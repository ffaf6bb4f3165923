/*
 * Opens the drawing device and leads each frame through it. `inWindow` and `offscreen` make a
 * context in their own ways, and `finish` does what both share. Then `beginFrame` chooses and
 * clears the texture `screen`, and `present` ends it and hands it to the painter, swaps the
 * window's buffers, or shows nothing without a window. The two belong in pairs, with the context
 * of this object current.
 */
#include "engine/render/graphics.h"

#include "engine/device/device.h"
#include "engine/device/log.h"
#include "engine/render/gl.h"
#include "engine/render/program.h"
#include "engine/render/window_painter.h"

#include <EGL/egl.h>
#include <EGL/eglext.h>
#include <SDL.h>
#include <stdexcept>

static Graphics* theGraphics = nullptr;

Graphics::Graphics() = default;
Graphics* Graphics::current() { return theGraphics; }

static const std::string NO_DRAWING = "The game draws with OpenGL ES 3, which this display does not offer";

// Without any driver the library ends the program by itself, with numbers that tell players nothing.
static bool isOpeningWindow = false;
// Runs at an ordinary exit too, so the flag keeps it silent unless the window is just being
// opened.
static void tellWhyItEnds()
{
    if (isOpeningWindow) Log::error(NO_DRAWING + ". Is there a driver? Mesa's is in the package libgl1-mesa-dri.");
}

std::unique_ptr<Graphics> Graphics::inWindow(const std::string& title, int width, int height)
{
    // Without a display the library would print errors, or choose a driver that shows nothing.
    bool hasDisplay = std::getenv("DISPLAY") || std::getenv("WAYLAND_DISPLAY");
    bool ready = hasDisplay && SDL_InitSubSystem(SDL_INIT_VIDEO) == 0;
    std::string driver = ready ? SDL_GetCurrentVideoDriver() : "";
    if (!ready || driver == "offscreen" || driver == "dummy") {
        // Balances the successful start above. After a failed start there is nothing to balance.
        if (ready) SDL_QuitSubSystem(SDL_INIT_VIDEO);
        Log::info("There is no display");
        return {};
    }
    // These attributes only affect windows and contexts made later, so they come before
    // `SDL_CreateWindow`.
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    // Another context may read a picture in the middle of the next one.
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_RELEASE_BEHAVIOR, SDL_GL_CONTEXT_RELEASE_BEHAVIOR_NONE);
    // On a small display the window's frame and half of its buttons would lie outside.
    SDL_Rect free;
    // One side that is too long changes both: a window 1280 by 600 on a usable area of 1024 by 740
    // becomes 921 by 666.
    if (SDL_GetDisplayUsableBounds(0, &free) == 0 && (width > free.w || height > free.h)) {
        width = free.w * 9 / 10;
        height = free.h * 9 / 10;
    }
    std::unique_ptr<Graphics> graphics(new Graphics);
    std::atexit(tellWhyItEnds);
    isOpeningWindow = true;
    SDL_Window* window = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height,
                                          SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
    graphics->m_Window = window;
    if (window) graphics->m_Context = SDL_GL_CreateContext(window);
    isOpeningWindow = false;
    // Covers a failed window as well, because the context then stays null. The destructor of
    // `graphics` destroys a window that was made.
    if (!graphics->m_Context) throw std::runtime_error(NO_DRAWING + ": " + SDL_GetError());
    SDL_GL_SetSwapInterval(1);
    Device::Screen& screen = device().screen;
    // Drawing counts pixels, and on a dense display the window has more of them than its nominal
    // size says.
    SDL_GL_GetDrawableSize(window, &screen.width, &screen.height);
    float density = 0; // stays 0 if the screen's density is unknown
    SDL_GetDisplayDPI(SDL_GetWindowDisplayIndex(window), &density, nullptr, nullptr);
    if (density > 0) screen.dotsPerInch = density;
    return finish(std::move(graphics), screen.width, screen.height, true);
}

std::unique_ptr<Graphics> Graphics::offscreen(int width, int height, bool asInWindow)
{
    // The function belongs to an extension, so it is looked up while running. If it is absent,
    // `display` stays null and the error below is reported.
    auto displayOf = reinterpret_cast<PFNEGLGETPLATFORMDISPLAYEXTPROC>(eglGetProcAddress("eglGetPlatformDisplayEXT"));
    EGLDisplay display = displayOf ? displayOf(EGL_PLATFORM_SURFACELESS_MESA, EGL_DEFAULT_DISPLAY, nullptr) : nullptr;
    if (!display || !eglInitialize(display, nullptr, nullptr)) {
        Log::error("Drawing into images needs the Mesa drivers (libegl-mesa0, libgl1-mesa-dri)");
        return {};
    }
    std::unique_ptr<Graphics> graphics(new Graphics);
    graphics->m_Display = display;
    const EGLint wanted[] = {EGL_RENDERABLE_TYPE, EGL_OPENGL_ES3_BIT, EGL_SURFACE_TYPE, EGL_PBUFFER_BIT, EGL_NONE};
    const EGLint version[] = {EGL_CONTEXT_MAJOR_VERSION, 3, EGL_NONE};
    EGLConfig config = nullptr;
    EGLint found = 0;
    eglBindAPI(EGL_OPENGL_ES_API);
    eglChooseConfig(display, wanted, &config, 1, &found);
    graphics->m_Context = eglCreateContext(display, found ? config : nullptr, EGL_NO_CONTEXT, version);
    // The context is bound without a surface, so drawing goes into textures. On failure `graphics`
    // gives back the context, if there is one.
    if (!graphics->m_Context || !eglMakeCurrent(display, EGL_NO_SURFACE, EGL_NO_SURFACE, graphics->m_Context)) {
        Log::error("The drawing device offers no OpenGL ES 3");
        return {};
    }
    // This is only the first size of the texture: `beginFrame` resizes it to the device's screen.
    return finish(std::move(graphics), width, height, asInWindow);
}

// Without a graphics card the processor draws. Smooth edges would take it three times as long.
static bool isDrawnByProcessor()
{
    const auto* device = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
    return device && std::string_view(device).find("llvmpipe") != std::string_view::npos;
}

// Needs the new context to be current, because it asks the device for its limits and its name.
std::unique_ptr<Graphics> Graphics::finish(std::unique_ptr<Graphics> graphics, int width, int height, bool isPlayed)
{
    // Counting begins at 1, so 0 marks a Graphics that has not come this far.
    static uint32_t lastNumber = 0;
    graphics->m_Number = ++lastNumber;
    GLint most = 0;
    glGetIntegerv(GL_MAX_SAMPLES, &most);
    graphics->m_Samples = std::min(graphics->m_Samples, most);
    // An image that is not made as for a player keeps full quality, even if the processor draws
    // it.
    graphics->m_Slow = isPlayed && isDrawnByProcessor();
    theGraphics = graphics.get();
    graphics->m_Screen = makeAsset<RenderTexture>(width, height, !graphics->m_Slow);
    // Only a slow window gets the painter and a second texture. If the painter is not ready,
    // `present` swaps the window's buffers as usual.
    if (!graphics->m_Slow || !graphics->m_Window) return graphics;
    graphics->m_Painter = std::make_unique<WindowPainter>(graphics->m_Window, graphics->m_Context);
    if (graphics->m_Painter->isReady())
        graphics->m_Before = makeAsset<RenderTexture>(width, height, false);
    else
        graphics->m_Painter.reset();
    return graphics;
}

Graphics::~Graphics()
{
    // What lives on the device goes while the context still exists, and the painter goes first,
    // since it was given the window and the context.
    m_Painter.reset();
    m_Before = nullptr;
    m_Screen = nullptr;
    m_Programs.clear();
    // A newer Graphics may already have taken this place, and it must stay current.
    if (theGraphics == this) theGraphics = nullptr;
    if (m_Display) {
        eglMakeCurrent(m_Display, EGL_NO_SURFACE, EGL_NO_SURFACE, EGL_NO_CONTEXT);
        if (m_Context) eglDestroyContext(m_Display, m_Context);
        // A display means that EGL made the context, so the SDL calls below must not touch it.
        return;
    }
    if (m_Context) SDL_GL_DeleteContext(m_Context);
    if (m_Window) SDL_DestroyWindow(static_cast<SDL_Window*>(m_Window));
}

void Graphics::beginFrame()
{
    // The picture presented last moves to `m_Before` and is left alone while the painter may still
    // need it. The older texture is drawn over.
    if (m_Painter) std::swap(m_Screen, m_Before);
    const Device::Screen& size = device().screen;
    m_Screen->resize(size.width, size.height);
    m_Screen->begin();
    // `glClear` obeys the scissor and the depth mask, so settings left from the last frame would
    // keep parts of the old picture or depth.
    glDisable(GL_SCISSOR_TEST);
    glDepthMask(GL_TRUE);
    glClearColor(0, 0, 0, 1);
    glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
}

// The same as in a window, so that the time of frames can be measured.
void Graphics::waitForPictureBefore()
{
    constexpr GLuint64 PATIENCE = 1'000'000'000; // nanoseconds
    // Puts a sign behind the commands of this picture and takes out that of the one before. Only
    // the older is waited for, so one picture can be painted while the next is prepared. The first
    // time there is none.
    auto* before = static_cast<GLsync>(std::exchange(m_IsPainted, glFenceSync(GL_SYNC_GPU_COMMANDS_COMPLETE, 0)));
    glFlush();
    if (!before) return;
    // Gives up after one second, so a stuck device can't hold the game here forever.
    glClientWaitSync(before, 0, PATIENCE);
    glDeleteSync(before);
}

void Graphics::present()
{
    m_Screen->end();
    if (!m_Window) {
        if (m_Slow) waitForPictureBefore();
        return;
    }
    if (m_Painter) return m_Painter->show(m_Screen->onDevice(), m_Screen->width(), m_Screen->height());
    m_Screen->show(device().screen.width, device().screen.height);
    SDL_GL_SwapWindow(static_cast<SDL_Window*>(m_Window));
}

bool Graphics::showPainted() { return !m_Painter || m_Painter->showPainted(); }

// Makes a program at its first use and keeps it until the Graphics ends. The key holds the address
// of the shader, not its content, so a shader has to keep its place.
Program& Graphics::program(const Shader& shader, Geometry geometry, bool inSun, bool givesWay)
{
    std::unique_ptr<Program>& program = m_Programs[{&shader, geometry, inSun, givesWay}];
    if (!program) program = std::make_unique<Program>(shader, geometry, inSun, givesWay);
    return *program;
}
