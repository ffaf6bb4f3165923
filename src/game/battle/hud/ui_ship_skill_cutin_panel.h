#pragma once
#include "game/battle/hud/battle_cutin_panel.h"

class ShipInfo;
class UICardGraphicImage;
class UILabel;

// The cut-in of the ship's skill: the ship's picture, its name and the skill's.
class UIShipSkillCutinPanel : public BattleCutinPanel {
public:
    void OnShipSkillUsed(ShipInfo* shipInfo, float remainSecond, float maxSecond);

protected:
    void listen() override;

private:
    void ShowUnit(const ShipInfo& targetShip);
    Task SkillEffectCoroutine();

    Ref<UICardGraphicImage> m_ShipImage;
    Ref<UILabel> m_ShipName, m_ShipSkillName;

    DESCRIBED(UIShipSkillCutinPanel, BattleCutinPanel)
};
