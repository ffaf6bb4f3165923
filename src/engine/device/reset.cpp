/*
 * Gathers functions in a list created on first use, so static objects can register in any order of
 * initialization, and runs them in order of registration.
 */
#include "engine/device/reset.h"

static std::vector<std::function<void()>>& resets()
{
    static std::vector<std::function<void()>> all;
    return all;
}

OnReset::OnReset(std::function<void()> startAnew) { resets().push_back(std::move(startAnew)); }

void OnReset::runAll()
{
    for (const auto& startAnew : resets()) startAnew();
}
