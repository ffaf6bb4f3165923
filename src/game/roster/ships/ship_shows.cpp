#include "game/roster/ships/ship_shows.h"

#include "engine/animation/clip_player.h"
#include "game/account/resource_data.h"
#include "game/account/roster/net_ship_info.h"
#include "game/roster/ships/ui_ship_card_panel.h"
#include "game/ui/framework/popup_panel.h"

DESCRIBE(UIShipAdvancedAnimPanel) { FIELDS(m_CardPanel_After, m_CardPanel_Before); }
DESCRIBE(UIShipCombinePanel) { FIELDS(m_CombineAnim, m_ShipCardPanel); }

void UIShipAdvancedAnimPanel::SetupPanel(const NetShipInfo& afterChar, const NetShipInfo& beforeChar, Callback<> okHandler)
{
    Begin(std::move(okHandler));
    m_CardPanel_After->SetCardDetail(afterChar);
    m_CardPanel_Before->SetCardDetail(beforeChar);
}

void UIShipCombinePanel::SetupPanel(const NetShipInfo& ship, Callback<> okHandler)
{
    object().setOn(true);
    m_ShipCardPanel->SetCardDetail(ship);
    start(Play(ship.ShipInfoId, ship.Level, ship.Quality, std::move(okHandler)));
}

Task UIShipCombinePanel::Play(int shipInfoId, int level, int quality, Callback<> okHandler)
{
    while (m_CombineAnim->isPlaying()) co_await nextFrame();
    co_await seconds(2);
    ResourceData ship = ResourceData::of(ResourceDataEnum::SHIP, shipInfoId, 1);
    ship.Level = level;
    ship.Quality = quality;
    const Callback<> seen(this, [this, okHandler] {
        object().setOn(false);
        okHandler();
    });
    PopupPanel::Instance()->ConfirmBuyResources({ship}, seen);
}
