#include "game/roster/pilots/ui_pilot_combine_panel.h"

#include "engine/animation/clip_player.h"
#include "engine/object/scene_object.h"
#include "game/account/inventory_net.h"
#include "game/account/resource_data.h"
#include "game/roster/pilots/ui_pilot_card_panel.h"
#include "game/tables/units/pilot_info.h"
#include "game/ui/framework/input_block.h"
#include "game/ui/framework/popup_panel.h"

DESCRIBE(UIPilotCombinePanel)
{
    FIELDS(m_PilotCardPanel);
    OPTIONAL_FIELDS(m_CombineAnim);
}

void UIPilotCombinePanel::SetupPanel(const PilotInfo& pilot, Callback<> okHandler)
{
    object().setOn(true);
    m_PilotCardPanel->SetCardDetail(pilot);
    start(Play(pilot.pilotInfoId, std::move(okHandler)));
}

Task UIPilotCombinePanel::Play(int pilotId, Callback<> okHandler)
{
    {
        const InputBlock blocked;
        co_await nextFrame();
        while (m_CombineAnim && m_CombineAnim->isPlaying()) co_await nextFrame();
        co_await seconds(2);
    }
    HandOver(pilotId, std::move(okHandler));
}

void UIPilotCombinePanel::HandOver(int pilotId, Callback<> okHandler)
{
    ResourceData won = ResourceData::of(ResourceDataEnum::PILOT, pilotId, 1);
    if (const auto pilot = InventoryNet::I()->GetPilotInfo(pilotId)) {
        won.Level = pilot->Level;
        won.Star = pilot->Star;
        won.Quality = pilot->pilotInfo()->rare;
    }
    PopupPanel::Instance()->ConfirmBuyResources({won}, {this, [this, okHandler] {
                                                            object().setOn(false);
                                                            okHandler();
                                                        }});
}
