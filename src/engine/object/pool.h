#pragma once
#include <cstddef>

// Memory for objects and components: those of one size that are made one after the other lie side by side, so that the
// passes of a frame walk through them in order.
class Pool {
public:
    static void* take(size_t size);
    static void give(void* memory, size_t size);
};
