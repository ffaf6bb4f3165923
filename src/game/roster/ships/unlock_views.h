#pragma once
#include "game/roster/member_browser.h"

class CaptainSkills;
class ShipCaptainCard;
class SoundSource;
class UILabel;
class UIShipCardPanel;
class UIUpgradeShipQualityPanel;
class UnlockPanel;

// A ship that the player does not have yet, and what wins it.
class UIShipUnlockGroup : public MemberBrowser {
public:
    void SetSelectedShipInfo(int shipInfoId, const std::vector<int>& shipIdList) { Select(shipInfoId, shipIdList); }

protected:
    std::vector<int> OwnList() const override;
    void Redraw(bool byAccount) override;

private:
    Ref<UIShipCardPanel> m_ShipImage;
    Ref<UILabel> m_ShipSkillName, m_ShipSkillInfo;
    Ref<UIUpgradeShipQualityPanel> m_ShipQualityPanel;

    DESCRIBED(UIShipUnlockGroup, MemberBrowser)
};

// A captain who is not hired yet. His shards hire him.
class UIShipCaptainUnlockGroup : public MemberBrowser {
public:
    void SetSelectedShipCaptainInfo(int captainId, const std::vector<int>& captainIdList)
    {
        Select(captainId, captainIdList);
    }

protected:
    std::vector<int> OwnList() const override;
    void Redraw(bool byAccount) override;

private:
    Task Unlock(int id);

    Ref<ShipCaptainCard> m_ShipCaptainImage;
    Ref<CaptainSkills> m_Skills;
    Ref<UnlockPanel> m_UnlockPanel;
    Ref<SoundSource> m_CombineSound;

    DESCRIBED(UIShipCaptainUnlockGroup, MemberBrowser)
};
