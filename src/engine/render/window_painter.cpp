#include "engine/render/window_painter.h"

#include "engine/render/gl.h"

#include <SDL.h>

static SDL_Window* windowOf(void* window) { return static_cast<SDL_Window*>(window); }

WindowPainter::WindowPainter(void* window, void* gameContext) : m_Window(window), m_GameContext(gameContext)
{
    m_HiddenWindow = SDL_CreateWindow("", 0, 0, 1, 1, SDL_WINDOW_OPENGL | SDL_WINDOW_HIDDEN);
    if (!m_HiddenWindow) return;
    SDL_GL_SetAttribute(SDL_GL_SHARE_WITH_CURRENT_CONTEXT, 1);
    m_Context = SDL_GL_CreateContext(windowOf(window)); // takes the window
    SDL_GL_SetAttribute(SDL_GL_SHARE_WITH_CURRENT_CONTEXT, 0);
    if (m_Context && SDL_GL_MakeCurrent(windowOf(m_HiddenWindow), gameContext) == 0)
        m_Thread = std::thread([this] { run(); });
    else
        SDL_GL_MakeCurrent(windowOf(window), gameContext);
}

WindowPainter::~WindowPainter()
{
    if (isReady()) {
        std::unique_lock lock(m_Mutex);
        m_IsEnding = true;
        lock.unlock();
        m_Changed.notify_all();
        m_Thread.join();
        SDL_GL_MakeCurrent(windowOf(m_Window), m_GameContext);
    }
    if (m_Context) SDL_GL_DeleteContext(m_Context);
    if (m_HiddenWindow) SDL_DestroyWindow(windowOf(m_HiddenWindow));
}

void WindowPainter::show(uint32_t texture, int width, int height)
{
    GLsync isPainted = glFenceSync(GL_SYNC_GPU_COMMANDS_COMPLETE, 0);
    glFlush();
    std::unique_lock lock(m_Mutex);
    m_Changed.wait(lock, [this] { return !m_Next.texture; });
    m_Next = {texture, width, height, isPainted};
    m_Changed.notify_all();
}

void WindowPainter::run()
{
    SDL_GL_MakeCurrent(windowOf(m_Window), m_Context);
    SDL_GL_SetSwapInterval(1);
    for (std::unique_lock lock(m_Mutex);;) {
        m_Changed.wait(lock, [this] { return m_Next.texture || m_IsEnding; });
        if (m_IsEnding) break;
        const Picture picture = m_Next;
        lock.unlock();
        bring(picture);
        lock.lock();
        m_Next = {};
        m_Changed.notify_all();
    }
    SDL_GL_MakeCurrent(nullptr, nullptr);
}

void WindowPainter::bring(const Picture& picture)
{
    constexpr GLuint64 PATIENCE = 1'000'000'000; // nanoseconds
    auto* isPainted = static_cast<GLsync>(picture.isPainted);
    glClientWaitSync(isPainted, 0, PATIENCE);
    glDeleteSync(isPainted);
    GLuint frame = 0;
    glGenFramebuffers(1, &frame);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, frame);
    glFramebufferTexture2D(GL_READ_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, picture.texture, 0);
    glBlitFramebuffer(0, 0, picture.width, picture.height, 0, 0, picture.width, picture.height, GL_COLOR_BUFFER_BIT,
                      GL_NEAREST);
    glDeleteFramebuffers(1, &frame);
    SDL_GL_SwapWindow(windowOf(m_Window));
}
