/*
 * Declares the cross-server boss screen, whose public handlers are thin entries into a few private
 * steps. The three display buttons differ only in their count and the four arrows only in
 * direction. Loading runs from details to ranking, each reply being cached so that the panel can
 * be redrawn without a new request.
 */
#pragma once
#include "engine/math/vector.h"
#include "engine/object/component.h"
#include "game/account/battles/boss_event_data.h"

#include <memory>

class BossCard;
class UIFadePanel;
class UILabel;
class UIPlayerFaceIcon;
class UIScrollView;
struct GetXServerBossPlayerDetailResult;

// The cross-server boss, surrounded by the players with the most damage.
class UIServerBossStagePanel : public Component {
public:
    void SetDisplayPlayerCount(int count);
    void OnShowPlayerBtnPress_Left(bool isOn) { ShowPlayers(isOn, 20); }
    void OnShowPlayerBtnPress_Center(bool isOn) { ShowPlayers(isOn, 50); }
    void OnShowPlayerBtnPress_Right(bool isOn) { ShowPlayers(isOn, 100); }

    void OnLeftBtnPress() { Scroll({-1, 0}); }
    void OnRightBtnPress() { Scroll({1, 0}); }
    void OnUpBtnPress() { Scroll({0, 1}); }
    void OnDownBtnPress() { Scroll({0, -1}); }
    void OnBackToCenterBtnPress();

    void OnStartBtnPress();
    void OnAddPlayCountBtnPress();
    void OnAddPlayCount_GuildBtnPress();
    void OnFullPowerBtnPress();
    void OnRankingBtnPress(Ref<UIFadePanel> panel);
    void OnEventInfoBtnPress();

protected:
    // Each showing loads afresh, while disabled() cancels the delayed calls, so the two must stay
    // in balance.
    void enabled() override { GetPlayerDetail(); }
    void disabled() override;

private:
    void GetPlayerDetail();
    Task LoadDetail();
    void SetupPanel();
    void UpdateTime();
    void RefreshRankingList();
    Task LoadRanking();
    void UpdatePlayerList();
    void ShowPlayers(bool isOn, int count);
    void Scroll(const Vector2& way);
    // Tells the player the reason itself, so callers need only return when it gives false.
    bool CheckCanFightServerBoss() const;
    void TellNotHere();
    void BuyWithSupplies(int cost);
    Task StrikeAtFullPower();

    std::vector<XServerPlayerRankingSlot> m_CachePlayerList;
    std::shared_ptr<GetXServerBossPlayerDetailResult> m_CachePlayerDetailResult; // none before the first reply
    int m_DisplayPlayerCount = 20;
    bool m_Waits = false; // the boss has not arrived yet
    // Shares its index with m_CachePlayerList and m_PlayerPos, and may be longer than what is
    // shown.
    std::vector<Ref<UIPlayerFaceIcon>> m_PlayerIconList;

    // ---- authored
    Ref<BossCard> m_Boss;
    Ref<UILabel> m_PlayCount, m_FullPowerCost, m_TopScoreText, m_CurScore, m_BossTimeText;
    Ref<UIScrollView> m_ScrollRect_Obj;
    Ref<UIPlayerFaceIcon> m_PlayerIconPrefab;
    Ref<SceneObject> m_PlayerIconGrid;
    std::vector<Vector2> m_PlayerPos; // by rank

    DESCRIBED(UIServerBossStagePanel, Component)
};
