/*
 * Collects the forget functions that classes register and calls each on reset; the list is built
 * on first use.
 */
#include "engine/object/single.h"

#include "engine/device/reset.h"

static std::vector<void (*)()>& forgetters()
{
    static std::vector<void (*)()> all;
    return all;
}

static const OnReset startAnew([] { Singles::forgetAll(); });

void Singles::add(void (*forget)()) { forgetters().push_back(forget); }

void Singles::forgetAll()
{
    for (void (*forget)() : forgetters()) forget();
}
