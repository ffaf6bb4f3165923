/*
 * Owns one OpenGL name together with the number of the device that made it. make() and drop()
 * create and delete it by kind, and made() compares device numbers, so a name from a replaced
 * device counts as gone.
 */
#include "engine/render/device_object.h"

#include "engine/render/gl.h"
#include "engine/render/graphics.h"

// The source keeps name 0, so its destructor deletes nothing.
DeviceObject::DeviceObject(DeviceObject&& other) noexcept
    : m_Kind(other.m_Kind), m_Name(std::exchange(other.m_Name, 0)), m_Device(other.m_Device)
{
}

// The other object takes over the old name and deletes it in its destructor.
DeviceObject& DeviceObject::operator=(DeviceObject&& other) noexcept
{
    std::swap(m_Kind, other.m_Kind);
    std::swap(m_Name, other.m_Name);
    std::swap(m_Device, other.m_Device);
    return *this;
}

bool DeviceObject::made() const { return m_Name && Graphics::current() && m_Device == Graphics::current()->number(); }

void DeviceObject::make()
{
    // Must come before m_Device changes, because made() compares that number to decide whether the
    // old name can be deleted.
    drop();
    m_Device = Graphics::current()->number();
    switch (m_Kind) {
    case TEXTURE: return glGenTextures(1, &m_Name);
    case BUFFER: return glGenBuffers(1, &m_Name);
    case VERTICES: return glGenVertexArrays(1, &m_Name);
    case FRAME: return glGenFramebuffers(1, &m_Name);
    case SURFACE: return glGenRenderbuffers(1, &m_Name);
    }
}

void DeviceObject::drop()
{
    if (made()) {
        switch (m_Kind) {
        case TEXTURE: glDeleteTextures(1, &m_Name); break;
        case BUFFER: glDeleteBuffers(1, &m_Name); break;
        case VERTICES: glDeleteVertexArrays(1, &m_Name); break;
        case FRAME: glDeleteFramebuffers(1, &m_Name); break;
        case SURFACE: glDeleteRenderbuffers(1, &m_Name); break;
        }
    }
    // A name from a former device is just forgotten; on the present one the same number may belong
    // to something else.
    m_Name = 0;
}
