#pragma once
#include "engine/object/asset.h"
#include "engine/render/device_object.h"
#include "engine/render/image.h"
#include <memory>

// A picture that can be drawn. Texture coordinates run from (0, 0) at the bottom left to (1, 1) at the top right.
class Texture : public Asset {
public:
    explicit Texture(Image image, bool tiled = false);

    // Made from the bytes of a PNG or JPEG file; none when they are no picture. See PictureLoad for the way that holds
    // up no frame.
    static Ref<Texture> fromFile(std::string_view file, std::string* error = nullptr);
    static Ref<Texture> white();
    static Ref<Texture> black();
    static Ref<Texture> clear();

    int width() const { return m_width; }
    int height() const { return m_height; }
    // The pixels as they were loaded; a render texture reads them back from the device.
    virtual Image image() const { return m_image; }

    // For drawing code: the device's name for the texture, which is made or brought up to date on the way.
    virtual uint32_t onDevice();

protected:
    Texture(int width, int height) : m_width(width), m_height(height) {}

    int m_width = 0;
    int m_height = 0;
    DeviceObject m_texture{DeviceObject::TEXTURE};

private:
    Image m_image;
    bool m_tiled = false; // the picture goes on beyond its edges

    DESCRIBED_ASSET(Texture, Asset)
};

// A texture that cameras draw into. The device's screen is one too.
class RenderTexture : public Texture {
public:
    RenderTexture(int width, int height);

    // The picture is lost.
    void resize(int width, int height);
    Image image() const override;
    uint32_t onDevice() override;

    // Between the two everything is drawn into this texture.
    void begin();
    void end();
    // Copies the picture into the window.
    void show(int width, int height);

private:
    void make();

    // Drawn into surfaces with several samples for each pixel, which `end` averages into the texture.
    DeviceObject m_samples{DeviceObject::FRAME};
    DeviceObject m_color{DeviceObject::SURFACE};
    DeviceObject m_depth{DeviceObject::SURFACE};
    DeviceObject m_frame{DeviceObject::FRAME};

    DESCRIBED_ASSET(RenderTexture, Texture)
};
