/*
 * Holds pictures and brings them to the device when drawing first asks for them. A Texture takes
 * its pixels from memory or from a function, turns them into the device's form and uploads them
 * once with all smaller levels. A RenderTexture makes its frames and surfaces on first use, and
 * again after a change of size. Drawing into it goes between begin and end; show and image read
 * the frame that end fills, so they come after it.
 */
#include "engine/render/texture.h"

#include "engine/device/log.h"
#include "engine/render/gl.h"
#include "engine/render/graphics.h"
#include "engine/time/frame_times.h"

DESCRIBE(Texture) {}
DESCRIBE(RenderTexture)
{
    FIELD_NAMED(width, m_Width);
    FIELD_NAMED(height, m_Height);
}

static Ref<Texture> single(uint8_t value, uint8_t alpha = 255)
{
    Image image(1, 1);
    image.pixels = {value, value, value, alpha};
    return makeAsset<Texture>(std::move(image));
}

Texture::Texture(Image image, bool tiled)
    : m_Width(image.width), m_Height(image.height), m_Image(std::move(image)), m_Tiled(tiled)
{
}

Texture::Texture(int width, int height, Decode decode, bool tiled)
    : m_Width(width), m_Height(height), m_Decode(std::move(decode)), m_Tiled(tiled)
{
}

// Of a damaged picture nothing is seen.
Image Texture::decoded() const
{
    // Nothing is kept: each call decodes again.
    Image image = m_Decode();
    // The size was promised to the constructor, and onDevice reserves room by it, so a picture of
    // another size would not fit the upload.
    if (image.width == m_Width && image.height == m_Height) return image;
    Log::warning("This picture is damaged: " + name());
    return Image(m_Width, m_Height);
}

Ref<Texture> Texture::fromFile(std::string_view file, std::string* error)
{
    Image image = readPicture(file, error);
    if (image.empty()) return {};
    return makeAsset<Texture>(std::move(image));
}

Ref<Texture> Texture::white()
{
    // Made at the first call and then shared by all callers.
    static Ref<Texture> texture = single(255);
    return texture;
}

Ref<Texture> Texture::black()
{
    static Ref<Texture> texture = single(0);
    return texture;
}

Ref<Texture> Texture::clear()
{
    static Ref<Texture> texture = single(0, 0);
    return texture;
}

// Colours go to the device multiplied by their alpha: only then are edges blended without a fringe.
static std::vector<uint8_t> forDevice(const Image& image)
{
    std::vector<uint8_t> rows(image.pixels.size());
    uint8_t* out = rows.data();
    // Images begin with their top row, the device with the bottom one, so rows are copied from the
    // last to the first.
    for (int y = image.height - 1; y >= 0; --y) {
        const uint8_t* in = image.at(0, y);
        for (int x = 0; x < image.width; ++x, in += 4, out += 4) {
            const int alpha = in[3];
            std::copy_n(in, 4, out);
            if (alpha == 255) continue;
            // Adding 127 rounds to the nearest: 200 at alpha 128 becomes 100.
            for (int part = 0; part < 3; ++part) out[part] = static_cast<uint8_t>((in[part] * alpha + 127) / 255);
        }
    }
    return rows;
}

// Half as wide and high. The device could do it as well, but some finish all other drawing first, in the middle of a
// frame.
static std::vector<uint8_t> halved(const std::vector<uint8_t>& pixels, int width, int height)
{
    const int newWidth = std::max(width / 2, 1), newHeight = std::max(height / 2, 1);
    // Where a side is only one pixel long, the neighbour is the pixel itself, so nothing is read
    // beyond the end. Of odd sides the last column or row is left out: 5 becomes 2.
    const size_t right = width > 1 ? 4 : 0, up = height > 1 ? size_t(width) * 4 : 0;
    std::vector<uint8_t> half(size_t(newWidth) * size_t(newHeight) * 4);
    uint8_t* out = half.data();
    for (int y = 0; y < newHeight; ++y) {
        const uint8_t* in = &pixels[size_t(2 * y) * size_t(width) * 4];
        for (int x = 0; x < newWidth; ++x, in += 8)
            for (int part = 0; part < 4; ++part)
                *out++ = uint8_t((in[part] + in[part + right] + in[part + up] + in[part + right + up] + 2) / 4);
    }
    return half;
}

uint32_t Texture::onDevice()
{
    if (m_Texture.made()) return m_Texture.name();
    const FrameTimes::Work work("texture", name());
    m_Texture.make();
    glBindTexture(GL_TEXTURE_2D, m_Texture.name());
    // As many levels as it takes to come down to one pixel: a side of 256 gives 9, and so does
    // 300, through 150, 75, 37, 18, 9, 4, 2 and 1.
    const int levels = std::bit_width(unsigned(std::max(m_Width, m_Height)));
    // This storage keeps its size and number of levels for good, so the loop below must fill every
    // level with exactly these halved sizes.
    glTexStorage2D(GL_TEXTURE_2D, levels, GL_RGBA8, m_Width, m_Height);
    std::vector<uint8_t> pixels = forDevice(m_Decode ? decoded() : m_Image);
    for (int level = 0, width = m_Width, height = m_Height; level < levels; ++level) {
        glTexSubImage2D(GL_TEXTURE_2D, level, 0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
        pixels = halved(pixels, width, height);
        width = std::max(width / 2, 1);
        height = std::max(height / 2, 1);
    }
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_LINEAR);
    GLint edges = m_Tiled ? GL_REPEAT : GL_CLAMP_TO_EDGE;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, edges);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, edges);
    return m_Texture.name();
}

RenderTexture::RenderTexture(int width, int height, bool smooth) : Texture(0, 0), m_Smooth(smooth)
{
    // The base starts with 0 by 0, so that resize sees a change and sets the sizes within their
    // limits.
    resize(width, height);
}

void RenderTexture::resize(int width, int height)
{
    if (width == m_Width && height == m_Height) return;
    GLint largest = LARGEST_PICTURE_SIDE; // broad windows are wider than any picture
    // Without a device the constant limit holds.
    if (Graphics::current()) glGetIntegerv(GL_MAX_TEXTURE_SIZE, &largest);
    width = std::clamp(width, 1, largest);
    height = std::clamp(height, 1, largest);
    // Compared again after the limits: a window that stays too broad asks for the same size each
    // time and must not lose its picture.
    if (width == m_Width && height == m_Height) return;
    m_Width = width;
    m_Height = height;
    // A missing texture is what makes onDevice build everything anew in the new size.
    m_Texture.drop();
}

void RenderTexture::show(int width, int height)
{
    glBindFramebuffer(GL_READ_FRAMEBUFFER, m_Frame.name());
    // Frame 0 is the window, and it stays bound for drawing afterwards.
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, 0);
    const bool isSameSize = m_Width == width && m_Height == height;
    glBlitFramebuffer(0, 0, m_Width, m_Height, 0, 0, width, height, GL_COLOR_BUFFER_BIT,
                      isSameSize ? GL_NEAREST : GL_LINEAR);
}

uint32_t RenderTexture::onDevice()
{
    if (!m_Texture.made()) make();
    return m_Texture.name();
}

static void makeSurface(DeviceObject& surface, GLenum format, GLenum attachment, int width, int height, int samples)
{
    // The surface joins whichever frame is bound, so the caller binds the right one first.
    surface.make();
    glBindRenderbuffer(GL_RENDERBUFFER, surface.name());
    glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples, format, width, height);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, attachment, GL_RENDERBUFFER, surface.name());
}

void RenderTexture::make()
{
    GLint drawnNow = 0;
    // A texture may be made while another is being drawn into, so that frame is bound again at the
    // end.
    glGetIntegerv(GL_FRAMEBUFFER_BINDING, &drawnNow);
    // Clearing heeds the scissor and would otherwise leave parts of the new surfaces unset. It
    // stays off afterwards.
    glDisable(GL_SCISSOR_TEST);

    m_Texture.make();
    glBindTexture(GL_TEXTURE_2D, m_Texture.name());
    glTexStorage2D(GL_TEXTURE_2D, 1, GL_RGBA8, m_Width, m_Height);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    m_Frame.make();
    glBindFramebuffer(GL_FRAMEBUFFER, m_Frame.name());
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, m_Texture.name(), 0);
    glClearColor(0, 0, 0, 0);
    glClear(GL_COLOR_BUFFER_BIT);

    const int samples = m_Smooth ? Graphics::current()->samples() : 0;
    if (samples > 0) {
        m_Samples.make();
        glBindFramebuffer(GL_FRAMEBUFFER, m_Samples.name());
        makeSurface(m_Color, GL_RGBA8, GL_COLOR_ATTACHMENT0, m_Width, m_Height, samples);
    }
    // Goes to the frame that is still bound: the one with samples, or the texture's own when there
    // are none. All parts of a frame need the same number of samples.
    makeSurface(m_Depth, GL_DEPTH_COMPONENT24, GL_DEPTH_ATTACHMENT, m_Width, m_Height, samples);
    glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);

    glBindFramebuffer(GL_FRAMEBUFFER, drawnNow);
}

void RenderTexture::begin()
{
    onDevice();
    glBindFramebuffer(GL_FRAMEBUFFER, (m_Samples.made() ? m_Samples : m_Frame).name());
}

void RenderTexture::end()
{
    // Copying between frames is cut off by the scissor as well.
    glDisable(GL_SCISSOR_TEST);
    if (!m_Samples.made()) return;
    glBindFramebuffer(GL_READ_FRAMEBUFFER, m_Samples.name());
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, m_Frame.name());
    // Averages the samples of each pixel. The device demands equal rectangles for this.
    glBlitFramebuffer(0, 0, m_Width, m_Height, 0, 0, m_Width, m_Height, GL_COLOR_BUFFER_BIT, GL_NEAREST);
}

Image RenderTexture::image() const
{
    Image image(m_Width, m_Height);
    if (!m_Texture.made()) return image;
    glBindFramebuffer(GL_READ_FRAMEBUFFER, m_Frame.name());
    glReadPixels(0, 0, m_Width, m_Height, GL_RGBA, GL_UNSIGNED_BYTE, image.pixels.data());
    // Undoes the multiplication by alpha, with some loss: 100 at alpha 128 comes back as 199,
    // where 200 went in. The limit of 255 catches colours brighter than their alpha allows.
    for (uint8_t* pixel = image.pixels.data(); pixel != image.pixels.data() + image.pixels.size(); pixel += 4) {
        int alpha = pixel[3];
        if (alpha == 0 || alpha == 255) continue;
        for (int part = 0; part < 3; ++part)
            pixel[part] = static_cast<uint8_t>(std::min(255, (pixel[part] * 255 + alpha / 2) / alpha));
    }
    size_t row = size_t(m_Width) * 4;
    // The device gives the bottom row first. Rows change places in pairs, and the middle one of an
    // odd number stays.
    for (int y = 0; y < m_Height / 2; ++y)
        std::swap_ranges(image.at(0, y), image.at(0, y) + row, image.at(0, m_Height - 1 - y));
    return image;
}
