/*
 * Switches the object on, waits for the card's animation plus two seconds, then opens a popup
 * whose confirmation hides the object and calls the handler.
 */
#include "game/roster/join_show.h"

#include "engine/animation/clip_player.h"
#include "engine/object/scene_object.h"
#include "game/account/resource_data.h"
#include "game/ui/framework/input_block.h"
#include "game/ui/framework/popup_panel.h"

DESCRIBE(JoinShow) { OPTIONAL_FIELDS(m_CombineAnim); }

void JoinShow::Begin(const ResourceData& joined, Callback<> okHandler)
{
    object().setOn(true);
    start(Play(joined, std::move(okHandler)));
}

Task JoinShow::Play(ResourceData joined, Callback<> okHandler)
{
    {
        // Lives only in this inner block, so input is free again before the popup needs a press.
        const InputBlock blocked;
        co_await nextFrame();
        while (m_CombineAnim && m_CombineAnim->isPlaying()) co_await nextFrame();
        co_await seconds(2);
    }
    popups().ConfirmBuyResources({joined}, {this, [this, okHandler] {
                                                object().setOn(false);
                                                okHandler();
                                            }});
}
