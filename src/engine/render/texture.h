#pragma once
#include "engine/object/asset.h"
#include "engine/render/device_object.h"
#include "engine/render/image.h"
#include <functional>
#include <memory>

// A picture that can be drawn. Texture coordinates run from (0, 0) at the bottom left to (1, 1) at the top right.
class Texture : public Asset {
public:
    explicit Texture(Image image, bool tiled = false);
    // Its pixels are read when it is drawn for the first time: tables name hundreds of pictures, and a screen shows
    // few.
    using Decode = std::function<Image()>;
    Texture(int width, int height, Decode decode, bool tiled);

    // Made from the bytes of a PNG or JPEG file; null when they are no picture. PictureLoad does the same in the
    // background.
    static Ref<Texture> fromFile(std::string_view file, std::string* error = nullptr);
    static Ref<Texture> white();
    static Ref<Texture> black();
    static Ref<Texture> clear();

    int width() const { return m_Width; }
    int height() const { return m_Height; }
    // The pixels as they were loaded; a render texture reads them back from the device.
    virtual Image image() const { return m_Decode ? decoded() : m_Image; }

    // For drawing code: the device's name for the texture, which is made or brought up to date on the way.
    virtual uint32_t onDevice();

protected:
    Texture(int width, int height) : m_Width(width), m_Height(height) {}

    int m_Width = 0;
    int m_Height = 0;
    DeviceObject m_Texture{DeviceObject::TEXTURE};

private:
    Image decoded() const;

    Image m_Image;
    Decode m_Decode;
    bool m_Tiled = false; // the picture goes on beyond its edges

    DESCRIBED_ASSET(Texture, Asset)
};

// A texture that cameras draw into. The device's screen is one too.
class RenderTexture : public Texture {
public:
    RenderTexture() : RenderTexture(512, 512) {}
    RenderTexture(int width, int height, bool smooth = true);

    // The picture is lost.
    void resize(int width, int height);
    Image image() const override;
    uint32_t onDevice() override;
    void loaded() override { resize(std::exchange(m_Width, 0), m_Height); }

    // Between the two everything is drawn into this texture.
    void begin();
    void end();
    // Copies the picture into the window.
    void show(int width, int height);

private:
    void make();

    // Drawn into surfaces with several samples for each pixel, which `end` averages into the texture. What need not be
    // smooth is drawn into the texture itself.
    bool m_Smooth = true;
    DeviceObject m_Samples{DeviceObject::FRAME};
    DeviceObject m_Color{DeviceObject::SURFACE};
    DeviceObject m_Depth{DeviceObject::SURFACE};
    DeviceObject m_Frame{DeviceObject::FRAME};

    DESCRIBED_ASSET(RenderTexture, Texture)
};
