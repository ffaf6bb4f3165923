#pragma once
#include "engine/event/event.h"
#include "game/account/tutor_flag.h"

class IHttpCommandBase;

// Reports to the server that a lesson was given. The account is updated with the reply. Without a server it does
// nothing and returns null.
std::shared_ptr<IHttpCommandBase> markPassed(int flag, Callback<> okHandler = {});
