/*
 * Switches a refit display on, ignores the close button until the animation time reaches 0.9, then
 * hides the display before it calls the handler given to Begin.
 */
#include "game/roster/refit_show.h"

#include "engine/animation/animator.h"

DESCRIBE(RefitShow)
{
    FIELDS(m_AdvancedAnim);
    OPERATIONS(OnCloseBtn);
}

void RefitShow::Begin(Callback<> okHandler)
{
    object().setOn(true);
    m_Callback = std::move(okHandler);
}

void RefitShow::disabled() { object().setOn(false); }

bool RefitShow::IsReady() const { return m_AdvancedAnim->state().time >= 0.9; }

void RefitShow::OnCloseBtn()
{
    if (!IsReady()) return;
    object().setOn(false);
    m_Callback();
}
