#pragma once
#include "engine/object/scene_object.h"
#include "game/roster/shards.h"
#include "game/ui/framework/one_press.h"

class UICharRareStarBar;
class UIShardBar;

// Raises a machine, pilot or captain by a star for his shards. Once he has all stars, spare shards become skill points.
class StarUpTab : public Component {
public:
    void ExecuteUpgrade();
    void OnDropInfoBtnPress() { m_Shards.ShowSources(); }
    void OnExchangeBtnPress();

protected:
    void ShowStars(const Shards& shards, int star, int maxStar, bool canRise);
    bool IsAtLastStar() const { return m_Star >= m_MaxStar; }

    // ---- what a kind adds
    // Pays, raises and plays the card's animation; also without a server.
    virtual Task StarUp() = 0;
    virtual void ShardsAreShort() { m_Shards.AskForMore(); }

private:
    Shards m_Shards;
    OnePress m_Press;
    int m_Star = 0, m_MaxStar = 0;

    Ref<UICharRareStarBar> m_NowStarBar, m_NextStarBar;
    Ref<UIShardBar> m_ShardBar;
    Ref<SceneObject> m_UpgradeBtn, m_ButtonRedIcon, m_StarMaxText, m_ExchangeBtnRedPoint;

    DESCRIBED(StarUpTab, Component)
};
