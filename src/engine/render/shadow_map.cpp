/*
 * Draws depth as the sun sees it into a texture that later drawing compares with. seenBySun() fits
 * a box without perspective round the space before the camera, begin() turns drawing to the map,
 * and end() returns to the former target and leaves the map bound to SHADOW_SLOT. toMap() needs
 * the same view with which the map was drawn.
 */
#include "engine/render/shadow_map.h"

#include "engine/render/gl.h"
#include "engine/render/graphics.h"
#include "engine/render/program.h"

#include <glm/ext/matrix_clip_space.hpp>
#include <glm/ext/matrix_transform.hpp>

// Without a graphics card each pixel counts.
static int side() { return Graphics::current() && Graphics::current()->isSlow() ? 768 : 1024; }

View ShadowMap::seenBySun(const View& camera, const Vector3& rays, float reach)
{
    // The height of the ground is estimated from the middle of the view.
    const Vector3 forward = camera.forward();
    const Vector3 level{forward.x, 0, forward.z};
    // A camera that looks straight up or down has no level direction that could be normalized.
    const Vector3 ahead = glm::length(level) > 0.01f ? normalized(level) : Vector3(0, 0, 1);
    const Vector3 aside{ahead.z, 0, -ahead.x};
    const Matrix4 toSun =
        glm::lookAtLH(Vector3(0), rays, std::abs(glm::dot(rays, ahead)) > 0.99f ? Vector3(0, 1, 0) : ahead);
    Box seen;
    for (int corner = 0; corner < 8; ++corner) {
        // The three bits of corner choose near or far, the side, and low or high. With reach 40
        // and forward.y -0.5, the heights are 12 and 4 below the eye.
        const float far = corner & 1 ? reach : reach * 0.1f;
        const Vector3 place = camera.eye + ahead * far + aside * ((corner & 2 ? 0.7f : -0.7f) * far) +
                              Vector3(0, forward.y * reach / 2 + (corner & 4 ? 6.0f : -2.0f), 0);
        const Box point{toSun * Vector4(place, 1), {0, 0, 0}};
        seen = corner ? seen.with(point) : point;
    }
    // Moves in whole pixels of the map, or edges would flicker while the camera moves.
    const Vector2 size = glm::ceil(Vector2(seen.extents) * 2.0f / 4.0f) * 4.0f + 4.0f;
    // The size is a multiple of 4, so a pixel keeps its size while the extents vary a little:
    // extents of 13 give 32, which is 1/32 for each of 1024 pixels. The 4 added at the end leave
    // room for the shift by floor().
    const Vector2 step = size / float(side());
    const Vector2 from = glm::floor((Vector2(seen.center) - size / 2.0f) / step) * step;
    // The depth begins 120 before the middle, so that things between the sun and the visible space
    // get into the map.
    const Matrix4 lens =
        glm::orthoLH_NO(from.x, from.x + size.x, from.y, from.y + size.y, seen.center.z - 120, seen.center.z + 80);
    return {lens * toSun, camera.eye, {0, 0, float(side()), float(side())}};
}

Matrix4 ShadowMap::toMap(const View& sun)
{
    // Scales first, then moves: -1 to 1 becomes 0 to 1, for the depth too.
    return glm::translate(Matrix4(1), Vector3(0.5f)) * glm::scale(Matrix4(1), Vector3(0.5f)) * sun.toClip;
}

void ShadowMap::make()
{
    m_Texture.make();
    glActiveTexture(GL_TEXTURE0 + SHADOW_SLOT);
    glBindTexture(GL_TEXTURE_2D, m_Texture.name());
    glTexStorage2D(GL_TEXTURE_2D, 1, GL_DEPTH_COMPONENT16, side(), side());
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_MODE, GL_COMPARE_REF_TO_TEXTURE);
    m_Frame.make();
    glBindFramebuffer(GL_FRAMEBUFFER, m_Frame.name());
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_TEXTURE_2D, m_Texture.name(), 0);
    const GLenum none = GL_NONE;
    glDrawBuffers(1, &none);
    glReadBuffer(GL_NONE);
}

void ShadowMap::begin()
{
    // Must come before make(), which binds its own frame.
    glGetIntegerv(GL_FRAMEBUFFER_BINDING, &m_Drawn);
    if (!m_Texture.made()) make();
    glBindFramebuffer(GL_FRAMEBUFFER, m_Frame.name());
    glViewport(0, 0, side(), side());
    // glClear() obeys the scissor area, and the border has to be cleared too.
    glDisable(GL_SCISSOR_TEST);
    glEnable(GL_DEPTH_TEST);
    glDepthFunc(GL_LEQUAL);
    glDepthMask(GL_TRUE);
    glClear(GL_DEPTH_BUFFER_BIT);
    // The border is never drawn to, so everything outside of the map is lit.
    glEnable(GL_SCISSOR_TEST);
    glScissor(1, 1, side() - 2, side() - 2);
    glEnable(GL_POLYGON_OFFSET_FILL);
    // Pushes the depths a little away from the sun, or lit surfaces would throw shadows on
    // themselves.
    glPolygonOffset(2, 4);
}

void ShadowMap::end()
{
    glDisable(GL_POLYGON_OFFSET_FILL);
    glBindFramebuffer(GL_FRAMEBUFFER, GLuint(m_Drawn));
    glActiveTexture(GL_TEXTURE0 + SHADOW_SLOT);
    glBindTexture(GL_TEXTURE_2D, m_Texture.name());
    glActiveTexture(GL_TEXTURE0); // where textures are made
}
