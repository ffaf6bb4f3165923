#include "game/ui/framework/tutor_mode.h"

Static<bool> UITutorSystem::InTutorMode{false};
