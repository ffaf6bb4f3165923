#pragma once
#include "engine/reflect/ref.h"
#include "engine/reflect/type.h"

#include <string>

class Texture;

// Something that the server offers for a while, with a banner.
struct TimedActivity {
    std::string StartTime;
    std::string EndTime;
    std::string ImgUrl;
    Ref<Texture> Image; // none until it has come

    // By the server's clock, the start included and the end not. Without both times it never runs.
    bool IsRunning() const;

    DESCRIBED(TimedActivity)
};
