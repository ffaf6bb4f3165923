/*
 * Steps a task by resuming its innermost coroutine while the root asks to go on, then rethrows a
 * stored error.
 */
#include "engine/object/task.h"

void Task::step()
{
    if (finished()) return;
    promise_type& root = m_Coroutine.promise();
    do {
        root.goesOn = false;
        Coroutine::from_promise(*root.innermost).resume();
    } while (root.goesOn);
    if (root.error) std::rethrow_exception(std::exchange(root.error, nullptr));
}

Wait& Task::wait() { return m_Coroutine.promise().wait; }
