// Lives the first days of a new player, in minutes: real fights by the game's own mind, real commands to the server of
// the tests.
//
//     week             seven days
//     week 1           the first one
//     week 7 road      by someone who knows only the road, the hangar and the pilots
//     week 7 all 2     with other luck
//
// It prints when each stage falls, what is new, what the road waits for, and each evening where everything came from
// and went to.
#include "courier.h"

#include "engine/device/log.h"
#include "engine/device/settings.h"
#include "engine/math/random.h"
#include "engine/text/number.h"

#include <cstdio>
#include <cstring>

// When he sits down, and for how long: hours and minutes.
static constexpr std::pair<double, double> FIRST_DAY[] = {{12, 30}, {13, 20}, {18.5, 40}, {21.5, 30}},
                                           OTHER_DAYS[] = {{7.5, 15}, {12.5, 20}, {18.5, 40}, {21.5, 20}};

int main(int argc, char** argv)
{
    try {
        const int days = argc > 1 ? readNumber<int>(argv[1]).value_or(7) : 7;
        settings().set("language", "ENG");
        LanternReach reach;
        chance() = Random(argc > 3 ? readNumber<uint64_t>(argv[3]).value_or(1) : 1);
        Courier courier(reach, argc > 2 && !std::strcmp(argv[2], "road"));
        for (int day = 1; day <= days; ++day) {
            const std::vector visits = day == 1 ? std::vector(std::begin(FIRST_DAY), std::end(FIRST_DAY))
                                                : std::vector(std::begin(OTHER_DAYS), std::end(OTHER_DAYS));
            for (const auto& [hour, minutes] : visits) {
                const Date now = reach.now();
                const double today = (now - now.midnight()).totalHours();
                if (hour > today || (day > 1 && hour == visits[0].first))
                    reach.pass((hour - today + (hour < today ? 24 : 0)) * 3600);
                courier.visit(day, minutes);
            }
            courier.endDay(day);
        }
        return 0;
    } catch (const std::exception& error) {
        Log::error(error.what());
        return 1;
    }
}
