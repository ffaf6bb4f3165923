#include "engine/render/window_painter.h"

#include "engine/render/gl.h"

#include <GLES2/gl2ext.h>
#include <SDL.h>

static SDL_Window* windowOf(void* window) { return static_cast<SDL_Window*>(window); }

// Such as the device can write.
static bool hasPlainPixels(SDL_Window* window)
{
    SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, "0"); // otherwise the device would have to draw them once more
    const SDL_Surface* pixels = SDL_GetWindowSurface(window);
    return pixels && pixels->format->BytesPerPixel == 4 && pixels->format->Rmask == 0xff0000 &&
           SDL_GL_ExtensionSupported("GL_EXT_read_format_bgra") &&
           SDL_GL_ExtensionSupported("GL_ANGLE_pack_reverse_row_order");
}

WindowPainter::WindowPainter(void* window, void* gameContext) : m_Window(window), m_GameContext(gameContext)
{
    if (!hasPlainPixels(windowOf(window))) return;
    SDL_GL_SetAttribute(SDL_GL_SHARE_WITH_CURRENT_CONTEXT, 1);
    m_Reader = SDL_GL_CreateContext(windowOf(window));
    SDL_GL_SetAttribute(SDL_GL_SHARE_WITH_CURRENT_CONTEXT, 0);
    if (m_Reader) glPixelStorei(GL_PACK_REVERSE_ROW_ORDER_ANGLE, 1); // windows begin at the top
    SDL_GL_MakeCurrent(windowOf(window), gameContext);
}

WindowPainter::~WindowPainter()
{
    if (m_Reader) SDL_GL_DeleteContext(m_Reader);
}

void WindowPainter::show(uint32_t texture, int width, int height)
{
    showPainted(GL_TIMEOUT_IGNORED);
    m_Last = {texture, width, height, glFenceSync(GL_SYNC_GPU_COMMANDS_COMPLETE, 0)};
    glFlush();
}

bool WindowPainter::showPainted(uint64_t patience)
{
    if (!m_Last.texture) return true;
    auto* isPainted = static_cast<GLsync>(m_Last.isPainted);
    if (glClientWaitSync(isPainted, 0, patience) == GL_TIMEOUT_EXPIRED) return false;
    glDeleteSync(isPainted);
    // The device lets nobody read before it has painted all that the same context has drawn. In the game's own that is
    // the next picture, too.
    SDL_GL_MakeCurrent(windowOf(m_Window), m_Reader);
    copy(std::exchange(m_Last, {}));
    SDL_GL_MakeCurrent(windowOf(m_Window), m_GameContext);
    return true;
}

void WindowPainter::copy(const Picture& picture)
{
    const SDL_Surface* pixels = SDL_GetWindowSurface(windowOf(m_Window));
    if (!pixels) return;
    GLuint frame = 0;
    glGenFramebuffers(1, &frame);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, frame);
    glFramebufferTexture2D(GL_READ_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, picture.texture, 0);
    glPixelStorei(GL_PACK_ROW_LENGTH, pixels->pitch / 4);
    // The window may have another size by now.
    const int width = std::min(picture.width, pixels->w), height = std::min(picture.height, pixels->h);
    glReadPixels(0, picture.height - height, width, height, GL_BGRA_EXT, GL_UNSIGNED_BYTE, pixels->pixels);
    glDeleteFramebuffers(1, &frame);
    SDL_UpdateWindowSurface(windowOf(m_Window));
}
