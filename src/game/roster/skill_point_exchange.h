/*
 * A popup that works on one member at a time, chosen by id and kind in Show; the base class holds
 * the amount being exchanged.
 */
#pragma once
#include "game/core/config/character_kinds.h"
#include "game/ui/framework/exchange_popup.h"

template<class T>
class NetObjectGroup;

// Exchanges shards of a member who has all stars for skill points of pilots.
class SkillPointExchangePopUp : public ExchangePopup {
public:
    static void PopUpPilotSkillPointExchange(int id, CharacterPanelType kind);

    void OnConfirmExchange() override;

private:
    void Show(int id, CharacterPanelType kind);
    void UpdateCurrExhange() override;
    int Rate() const;
    template<class Command, class Data, class Record>
    Task Exchange(int Data::*id, NetObjectGroup<Record>& group);

    Ref<UILabel> m_ExchangeRatesText, m_CurrExchangeShard, m_CurrExchangeSkillPoint;
    int m_Id = 0;
    // The member's kind, not a yes or no; it selects both the rate and the command.
    CharacterPanelType m_IsPilot = CharacterPanelType::Tarvex;
    // Stays 0 for captains.
    int m_Rare = 0;

    DESCRIBED(SkillPointExchangePopUp, ExchangePopup)
};
