/*
 * Turns spare shards of a machine, pilot or captain into skill points. Show looks up the member's
 * record, keeps its id, kind and rarity, and passes the shards on hand to the base popup through
 * Offer. Rate depends on that kind and rarity, so both must be set before a text or an exchange
 * uses it. OnConfirmExchange picks the command for the kind, and Exchange sends it, reports the
 * gain and closes the popup.
 */
#include "game/roster/skill_point_exchange.h"

#include "engine/audio/sound_source.h"
#include "engine/text/format.h"
#include "engine/ui/label.h"
#include "game/account/alone.h"
#include "game/account/inventory_net.h"
#include "game/core/config/game_config.h"
#include "game/core/text/say.h"
#include "game/core/text/text_res_lang.h"
#include "game/net/commands/upgrade_commands.h"
#include "game/net/sending.h"
#include "game/tables/units/pilot_info.h"
#include "game/tables/units/unit_info.h"
#include "game/ui/framework/popup_panel.h"
#include "texts/PopupText.h"
#include "texts/UIText.h"

DESCRIBE(SkillPointExchangePopUp) { FIELDS(m_ExchangeRatesText, m_CurrExchangeShard, m_CurrExchangeSkillPoint); }

void SkillPointExchangePopUp::PopUpPilotSkillPointExchange(int id, CharacterPanelType kind)
{
    // The popup is found by name and its type is checked, so if it is missing or of another class,
    // nothing opens.
    if (auto* popup = dynamic_cast<SkillPointExchangePopUp*>(popups().GetPopup("PilotSkillPointExchangePopup")))
        popup->Show(id, kind);
}

void SkillPointExchangePopUp::Show(int id, CharacterPanelType kind)
{
    FadeInPanel();
    m_Id = id;
    m_IsPilot = kind;
    // The same popup serves one member after another, so the rarity is cleared first. Captains,
    // and members without a record, keep this 0 for Rate.
    m_Rare = 0;
    int held = 0;
    std::string rarity;
    // Shared by machines and pilots, whose records differ in type but both have a ShardCount. The
    // rarity comes from the caller, because each table keeps it in another field.
    const auto take = [&](const auto& record, int rare) {
        held = record->ShardCount;
        m_Rare = rare;
        rarity = TextResLang::get(TextResGroupEnum::Attribute, rare + 18);
    };
    TextName<> shard = UIText::UNIT_SHARD;
    if (kind == CharacterPanelType::Tarvex) {
        if (const auto unit = account().GetUnitInfo(id)) take(unit, unit->charInfo()->rare);
    } else if (kind == CharacterPanelType::Pilot) {
        shard = UIText::PILOT_SHARD;
        if (const auto pilot = account().GetPilotInfo(id)) take(pilot, pilot->pilotInfo()->rareForDrawEgg);
    } else if (kind == CharacterPanelType::ShipCaptain) {
        shard = UIText::CAPTAIN_SHARD;
        if (const auto captain = account().GetShipCaptainInfo(id)) held = captain->ShardCount;
    }
    // This needs m_Rare and m_IsPilot, so it comes after the lookup above.
    std::string worth = say(UIText::SPARE_SHARDS_WORTH, 1, rarity, say(shard), Rate());
    if (const size_t gap = worth.find("  "); gap != worth.npos) worth.erase(gap, 1); // captains have no rarity
    m_ExchangeRatesText->setText(worth);
    Offer(held);
}

int SkillPointExchangePopUp::Rate() const { return GameConfig::GetPilotSkillPointExchangeCount(m_Rare, m_IsPilot); }

void SkillPointExchangePopUp::UpdateCurrExhange()
{
    m_CurrExchangeShard->setText(format("{0} {1}", say(UIText::SHARDS_GIVEN), m_CurrentExchangeValue));
    m_CurrExchangeSkillPoint->setText(
        format("{0} {1}", say(UIText::SKILL_POINTS_GAINED), m_CurrentExchangeValue * Rate()));
}

// ---- exchanging

void SkillPointExchangePopUp::OnConfirmExchange()
{
    // A press while the popup is closing would otherwise start a second exchange.
    if (IsClosing()) return;
    if (m_CurrentExchangeValue < 1) {
        popups().Confirm(say(PopupText::CHOOSE_SHARDS_FIRST));
        return Hide();
    }
    // Each case names only the command. The types of its data and of the record follow from the id
    // field and the group that are passed.
    switch (m_IsPilot) {
    case CharacterPanelType::Tarvex:
        start(Exchange<CmdUpgradeUnit>(&UpgradeUnitData::CharInfoId, account().unitGroup));
        break;
    case CharacterPanelType::Pilot:
        start(Exchange<CmdUpgradePilot>(&UpgradePilotData::PilotInfoId, account().pilotGroup));
        break;
    case CharacterPanelType::ShipCaptain:
        start(Exchange<CmdUpgradeShipCaptain>(&UpgradeShipCaptainData::ShipCaptainInfoId, account().shipCaptainGroup));
        break;
    // Ships have no shards, so there is nothing to send.
    case CharacterPanelType::Ship: break;
    }
}

template<class Command, class Data, class Record>
Task SkillPointExchangePopUp::Exchange(int Data::*id, NetObjectGroup<Record>& group)
{
    // Copied before the wait, so that the amount sent, the amount taken and the gain agree even if
    // the choice changes meanwhile.
    const int shards = m_CurrentExchangeValue;
    // The id is set separately on the next line, since its field has another name in each command
    // and is known here only as a pointer to member.
    Sending<Command> exchange{{.Type = Data::UpgradeType::ExchangeSkillPoint, .ExchangeCount = shards}};
    (*exchange).*id = m_Id;
    co_await exchange.send([&] {
        // With 20 shards at a rate of 3 the gain is 60. It is stored in the result because the
        // message below reads it from there.
        exchange.result().ExchangeGain = shards * Rate();
        Alone::Change(group, m_Id, [shards](Record& record) { record.ShardCount -= shards; });
        Alone::AddItem(GameConfig::SKILL_POINT_ITEM_ID, exchange.result().ExchangeGain);
    });
    if (exchange.refused()) co_return;
    m_SuccessChangeSound->play();
    popups().Confirm(say(PopupText::SKILL_POINTS_GAINED, exchange.result().ExchangeGain));
    Hide();
}
