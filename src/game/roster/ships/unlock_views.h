#pragma once
#include "game/roster/member_browser.h"
#include "game/roster/ships/fleet.h"

class CaptainSkills;
class ShipCaptainCard;
class SoundSource;
class UILabel;
class UIShardBar;
class UIShipCardPanel;
class UIUpgradeShipQualityPanel;

// A ship that the player does not have yet, and what wins it.
class UIShipUnlockGroup : public MemberBrowser {
public:
    void SetSelectedShipInfo(int shipInfoId, const std::vector<int>& shipIdList) { Select(shipInfoId, shipIdList); }

protected:
    std::vector<int> OwnList() const override;
    void ShowSelected(bool) override { RefreshDetail(); }
    void created() override;
    void enabled() override { RefreshDetail(); }

private:
    void RefreshDetail();

    Ref<UIShipCardPanel> m_ShipImage;
    Ref<UILabel> m_ShipSkillName, m_ShipSkillInfo;
    Ref<UIUpgradeShipQualityPanel> m_ShipQualityPanel;

    DESCRIBED(UIShipUnlockGroup, MemberBrowser)
};

// A captain who is not hired yet. His shards hire him.
class UIShipCaptainUnlockGroup : public MemberBrowser {
public:
    void SetSelectedShipCaptainInfo(int captainId, const std::vector<int>& captainIdList) { Select(captainId, captainIdList); }
    void UnlockCharacter();
    void OnGetShardBtnPress(); // where to find his shards

protected:
    std::vector<int> OwnList() const override;
    void ShowSelected(bool) override { RefreshDetail(); }
    void created() override;
    void enabled() override { RefreshDetail(); }

private:
    void RefreshDetail();
    int Held() const;
    Task Unlock(int id);

    Ref<ShipCaptainInfo> m_SelectedShipCaptainInfo;
    Ref<ShipCaptainCard> m_ShipCaptainImage;
    Ref<CaptainSkills> m_Skills;
    Ref<UIShardBar> m_ShardBar;
    Ref<SceneObject> m_ShardUnlockGroup, m_NotImplementGroup; // the button, or what is missing
    Ref<SoundSource> m_CombineSound;

    DESCRIBED(UIShipCaptainUnlockGroup, MemberBrowser)
};
