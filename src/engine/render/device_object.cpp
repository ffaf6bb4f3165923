#include "engine/render/device_object.h"

#include "engine/render/gl.h"
#include "engine/render/graphics.h"

DeviceObject::DeviceObject(DeviceObject&& other) noexcept
    : m_kind(other.m_kind), m_name(std::exchange(other.m_name, 0)), m_device(other.m_device)
{
}

DeviceObject& DeviceObject::operator=(DeviceObject&& other) noexcept
{
    std::swap(m_kind, other.m_kind);
    std::swap(m_name, other.m_name);
    std::swap(m_device, other.m_device);
    return *this;
}

bool DeviceObject::made() const
{
    return m_name && Graphics::current() && m_device == Graphics::current()->number();
}

void DeviceObject::make()
{
    drop();
    m_device = Graphics::current()->number();
    switch (m_kind) {
    case TEXTURE:
        return glGenTextures(1, &m_name);
    case BUFFER:
        return glGenBuffers(1, &m_name);
    case VERTICES:
        return glGenVertexArrays(1, &m_name);
    case FRAME:
        return glGenFramebuffers(1, &m_name);
    case SURFACE:
        return glGenRenderbuffers(1, &m_name);
    }
}

void DeviceObject::drop()
{
    if (made()) {
        switch (m_kind) {
        case TEXTURE:
            glDeleteTextures(1, &m_name);
            break;
        case BUFFER:
            glDeleteBuffers(1, &m_name);
            break;
        case VERTICES:
            glDeleteVertexArrays(1, &m_name);
            break;
        case FRAME:
            glDeleteFramebuffers(1, &m_name);
            break;
        case SURFACE:
            glDeleteRenderbuffers(1, &m_name);
            break;
        }
    }
    m_name = 0;
}
