#pragma once
#include <GLES3/gl3.h>
#include <cstddef>
#include <cstdint>

// For source files of this folder only: the drawing library shows nowhere else.

inline const void* bufferOffset(size_t bytes) { return reinterpret_cast<const void*>(bytes); }
