#pragma once
#include "engine/event/event.h"
#include "engine/object/task.h"

// Renews a page while it is visible, for what changes by the clock or by what others do, of which the server doesn't
// tell:
//
//     void UIIndexPanel::enabled() { start(renewEvery(60, {this, &UIIndexPanel::OnAccountChanged})); }
//
// Skips its turn while a request is under way, so that none pile up behind a connection that is lost.
Task renewEvery(double seconds, Callback<> renew);
