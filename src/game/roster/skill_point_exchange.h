#pragma once
#include "game/core/config/character_kinds.h"
#include "game/ui/framework/fading_popup.h"

template<class T>
class NetObjectGroup;
class SoundSource;
class UILabel;
class UISlider;

// Shards of somebody who has all stars become skill points for pilots.
class SkillPointExchangePopUp : public FadingPopup {
public:
    static void PopUpPilotSkillPointExchange(int id, CharacterPanelType kind);

    void OnPlusBtnPress();
    void OnMinusBtnPress();
    void OnExchangeSilderValueChange(double value);
    void OnConfirmExchange();

private:
    void Show(int id, CharacterPanelType kind);
    void Choose(int shards);
    void UpdateCurrExhange();
    int Rate() const;
    template<class Command, class Data, class Record>
    Task Exchange(int Data::*id, NetObjectGroup<Record>& group);

    Ref<UISlider> m_ExchangeBar;
    Ref<UILabel> m_ExchangeRatesText, m_MaxExchange, m_CurrExchangeShard, m_CurrExchangeSkillPoint;
    Ref<SoundSource> m_SuccessChangeSound;

    int m_Id = 0;
    CharacterPanelType m_IsPilot = CharacterPanelType::Tarvex;
    int m_Rare = 0;
    int m_MaxExchangeValue = 0;     // shards that are there
    int m_CurrentExchangeValue = 0; // and chosen

    DESCRIBED(SkillPointExchangePopUp, FadingPopup)
};
