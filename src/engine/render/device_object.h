#pragma once
#include <cstdint>

// An object of the drawing device, such as a texture or a buffer. It is made at the first drawing, so textures and
// meshes also work without a device. If the device is replaced, as phones do with paused games, it counts as not made.
class DeviceObject {
public:
    enum Kind : uint8_t { TEXTURE, BUFFER, VERTICES, FRAME, SURFACE };

    explicit DeviceObject(Kind kind) : m_Kind(kind) {}
    DeviceObject(DeviceObject&& other) noexcept;
    DeviceObject& operator=(DeviceObject&& other) noexcept;
    ~DeviceObject() { drop(); }

    bool made() const;
    void make();
    void drop();
    uint32_t name() const { return m_Name; }

private:
    Kind m_Kind;
    uint32_t m_Name = 0;
    uint32_t m_Device = 0;
};
