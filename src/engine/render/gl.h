#pragma once
#include <GLES3/gl3.h>
#include <cstddef>
#include <cstdint>

// Only for sources in this folder; other folders don't use the drawing library directly.

inline const void* bufferOffset(size_t bytes) { return reinterpret_cast<const void*>(bytes); }
