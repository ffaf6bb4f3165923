#include "game/ui/widgets/cover_fade.h"

#include "engine/time/clocks.h"
#include "engine/ui/image.h"
#include "game/ui/widgets/parts.h"

Task fadeCover(Ref<UIImage> cover, Color from)
{
    constexpr double LENGTH = 0.3;
    cover->setColor(from);
    show(cover, true);
    co_await nextFrame();
    for (double passed = 0; cover && passed < LENGTH; passed += clocks().step()) {
        const float left = float(1 - passed / LENGTH);
        cover->setColor({from.r * left, from.g * left, from.b * left, from.a * left});
        co_await nextFrame();
    }
}
