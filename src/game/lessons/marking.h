#pragma once
#include "engine/event/event.h"
#include "game/account/tutor_flag.h"

class IHttpCommandBase;

// Notes with the server that a lesson was given; the account knows it once the reply has come. Without a server there
// is nothing to note, and the answer is none.
std::shared_ptr<IHttpCommandBase> markPassed(int flag, Callback<> okHandler = {});
