#pragma once
#include <cstdint>

// One thing that the drawing device keeps for its owner: a texture, a buffer and so on. It is made when it is first
// drawn, so that textures and meshes can be loaded, changed and tested without any device. When the device is exchanged
// (a phone takes it away while the game is paused), it counts as never made.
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
