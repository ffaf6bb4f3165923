/*
 * Serves small requests from 64 KiB slabs, with one free list per size class, and larger ones
 * straight from operator new. A request is met from the free list first and cut from the slab
 * otherwise. With the address sanitizer every request goes to operator new.
 */
#include "engine/object/pool.h"

#include <new>
#include <utility>

// The sanitizer finds uses of freed memory only when each piece is its own.
#ifdef __SANITIZE_ADDRESS__

void* Pool::take(size_t size) { return ::operator new(size); }
void Pool::give(void* memory, size_t) { ::operator delete(memory); }

#else

namespace {
constexpr size_t GRAIN = 16, LARGEST = 1024, SLAB = 64 * 1024;

struct Free {
    Free* next;
};

struct Size {
    Free* free = nullptr;
    char* fresh = nullptr;
    char* end = nullptr;
};
}

static Size s_Sizes[LARGEST / GRAIN + 1];

void* Pool::take(size_t size)
{
    if (size > LARGEST) return ::operator new(size);
    // Rounds up: 40 bytes give (40 + 15) / 16 = 3 grains, a piece of 48.
    size_t grains = (size + GRAIN - 1) / GRAIN;
    Size& pool = s_Sizes[grains];
    if (pool.free) return std::exchange(pool.free, pool.free->next);
    if (size_t(pool.end - pool.fresh) < grains * GRAIN) {
        pool.fresh = static_cast<char*>(::operator new(SLAB)); // stays for the next objects
        pool.end = pool.fresh + SLAB;
    }
    return std::exchange(pool.fresh, pool.fresh + grains * GRAIN);
}

void Pool::give(void* memory, size_t size)
{
    if (size > LARGEST) return ::operator delete(memory);
    // The size must round to the same grains as in take, or the piece joins the wrong list.
    Size& pool = s_Sizes[(size + GRAIN - 1) / GRAIN];
    pool.free = new (memory) Free{pool.free};
}

#endif
