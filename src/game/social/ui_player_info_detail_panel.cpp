/*
 * Fills the profile page from the account and the static tables, and lets the player change his
 * name. UpdatePlayerDetail() is the single way to redraw: it runs when the panel is enabled and
 * when the followed player data reports a change. It passes the values to small helpers for rank,
 * experience, stages and collection, which keep no state of their own. A change of name runs as a
 * separate task that updates the player data and raises its event rather than touching the labels.
 */
#include "engine/math/numbers.h"
#include "engine/render/text.h"
#include "engine/ui/slider.h"
#include "game/account/follow.h"
#include "game/account/inventory_net.h"
#include "game/core/text/text_res_lang.h"
#include "game/net/commands/player_commands.h"
#include "game/net/sending.h"
#include "game/tables/stages/stage_info.h"
#include "game/tables/static_res_manager.h"
#include "game/tables/units/pilot_info.h"
#include "game/tables/units/unit_info.h"
#include "game/ui/framework/popup_panel.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/ui_char_rare_image.h"
#include "game/ui/widgets/ui_friend_power_popup.h"
#include "game/ui/widgets/ui_player_face_icon.h"
#include "texts/PopupText.h"
#include "texts/UIText.h"

// The player's title, level and power, and how much he has cleared and collected.
class UIPlayerInfoDetailPanel : public Component {
public:
    void UpdatePlayerDetail();
    void OnChangeNameBtnPress();
    void OnCollectionBtnPress() { m_FriendPowerPopup->SetInfo(account().GetCharCollectionAttrib(), true); }
    void OnQuickLevelUpBtnPress() { popups().PopupNotImplemented(); }
    void OnRankInfoBtnPress() { popups().Confirm(say(UIText::TITLE_RULES), {}, false, 24, TextAlignment::Left); }

protected:
    void created() override { follow(this, &UIPlayerInfoDetailPanel::UpdatePlayerDetail, player()); }
    void enabled() override { UpdatePlayerDetail(); }

private:
    static std::string outOf(int count, int all) { return ::format("{0}/{1}", count, all); }
    void SetupPlayerRank(int rank, int maxExp, int curExp);
    void SetupExpBar(int curExp, int maxExp);
    void ShowStages();
    void ShowCollection();

    // ---- authored
    Ref<UILabel> m_PlayerName, m_PlayerAccountID, m_PlayerLv, m_PlayerExpText, m_PlayerTeamForce;
    Ref<UIPlayerFaceIcon> m_PlayerIcon;
    Ref<UISlider> m_PlayerExpBar, m_PlayerRankExpBar;
    Ref<UILabel> m_PlayerRankExpText, m_PlayerRankText;
    Ref<UICharRareImage> m_PlayerRankIcon;
    Ref<UILabel> m_PlayerClearMissionCount, m_PlayerClearMissionCount_Hard, m_PlayerFiveStarTarvexCount,
        m_PlayerOrangeRageTarvexCount, m_PlayerFriendPowerCount;
    Ref<UIFriendPowerPopup> m_FriendPowerPopup;

    DESCRIBED(UIPlayerInfoDetailPanel, Component)
};
DESCRIBE(UIPlayerInfoDetailPanel)
{
    FIELDS(m_PlayerName, m_PlayerAccountID, m_PlayerLv, m_PlayerExpText, m_PlayerTeamForce, m_PlayerIcon,
           m_PlayerExpBar, m_PlayerRankExpBar, m_PlayerRankExpText, m_PlayerRankText, m_PlayerRankIcon,
           m_PlayerClearMissionCount, m_PlayerClearMissionCount_Hard, m_PlayerFiveStarTarvexCount,
           m_PlayerOrangeRageTarvexCount, m_PlayerFriendPowerCount, m_FriendPowerPopup);
    OPERATIONS(OnChangeNameBtnPress, OnCollectionBtnPress, OnQuickLevelUpBtnPress, OnRankInfoBtnPress);
}

// Counts everything afresh at each call, stages and collection included, so no total can go stale
// between calls.
void UIPlayerInfoDetailPanel::UpdatePlayerDetail()
{
    const NetPlayerInfo& player = ::player();
    SetupPlayerRank(player.RankTitle(), GameConfig::GetPlayerNextRankExp(player.RankTitle()), player.RankExp);
    SetupExpBar(player.Exp, player.NextLevelExp());
    // The nickname is text typed by a player, so it goes through literalText() before it reaches
    // the label, as nicknames do in the chat list.
    m_PlayerName->setText(literalText(player.Nickname));
    write(m_PlayerLv, player.Level);
    write(m_PlayerAccountID, player.FriendCode);
    write(m_PlayerTeamForce, account().GetTotalBattlePoint());
    m_PlayerIcon->SetupBtn(player.FaceIconId, false, player.VipLevel);
    ShowStages();
    ShowCollection();
}

void UIPlayerInfoDetailPanel::SetupPlayerRank(int rank, int maxExp, int curExp)
{
    // Ranks count from 0 here but the picture is asked for one higher: rank 0 shows picture 1. The
    // text below uses the rank unchanged.
    m_PlayerRankIcon->SetByRare(rank + 1);
    m_PlayerRankText->setText(TextResLang::get(TextResGroupEnum::PlayerRank, rank));
    // The divisor is at least 1, so a maximum of 0 cannot divide by zero. With 30 of 120 the bar
    // stands at 0.25; with 150 of 120 it is held at 1 while the text still reads 150/120.
    m_PlayerRankExpBar->setValueQuietly(clamp01(float(curExp) / float(std::max(maxExp, 1))));
    m_PlayerRankExpText->setText(outOf(curExp, maxExp));
}

void UIPlayerInfoDetailPanel::SetupExpBar(int curExp, int maxExp)
{
    m_PlayerExpBar->setValueQuietly(clamp01(float(curExp) / float(std::max(maxExp, 1))));
    m_PlayerExpText->setText(::format("{0} / {1}", curExp, maxExp));
}

void UIPlayerInfoDetailPanel::ShowStages()
{
    // Index 0 counts the stages with hardMode 0 or less, index 1 the others; isHard serves as the
    // index below.
    int all[2] = {0, 0}, cleared[2] = {0, 0}; // by day and by night
    for (const Ref<StageInfo>& stage : StaticResManager::GetInfoList<StageInfo>()) {
        if (stage->stageType != StageType::Normal) continue;
        const bool isHard = stage->hardMode > 0;
        ++all[isHard];
        // A won stage adds 1 and any other adds 0, so cleared can never exceed all for the same
        // index.
        cleared[isHard] += account().IsStageWon(stage->stageId);
    }
    m_PlayerClearMissionCount->setText(outOf(cleared[0], all[0]));
    m_PlayerClearMissionCount_Hard->setText(outOf(cleared[1], all[1]));
}

// A union is complete when every unit and every pilot it asks for is owned and unlocked. An empty
// list of requirements counts as fulfilled, and the pilots are looked at only when the units
// suffice.
static bool isComplete(const CharUnionInfo& friends)
{
    // Takes any kind of record, since units and pilots have different types. A missing record
    // fails in the same way as a locked one.
    const auto serves = [](const auto& record) { return record && record->isUnlocked(); };
    return std::ranges::all_of(friends.reqOwnedCharInfo,
                               [&](const auto& unit) { return serves(account().GetUnitInfo(unit->charInfoId)); }) &&
           std::ranges::all_of(friends.reqOwnedPilotInfo,
                               [&](const auto& pilot) { return serves(account().GetPilotInfo(pilot->pilotInfoId)); });
}

// One unit may count for both stars and quality: unlocked, with 3 stars and quality 12, it raises
// both numbers.
void UIPlayerInfoDetailPanel::ShowCollection()
{
    constexpr int THREE_STARS = 3, ORANGE = 12;
    int starred = 0, orange = 0, unions = 0;
    for (const auto& unit : account().unitGroup.GetNetObjectList()) {
        starred += unit->isUnlocked() && unit->Star >= THREE_STARS;
        orange += unit->isUnlocked() && unit->Quality >= ORANGE;
    }
    const auto all = StaticResManager::GetInfoList<CharUnionInfo>();
    // An empty entry is never complete but still belongs to the total: 4 complete unions in a list
    // of 10 with one empty entry show as 4/10.
    for (const Ref<CharUnionInfo>& one : all) unions += one && isComplete(*one);
    write(m_PlayerFiveStarTarvexCount, starred);
    write(m_PlayerOrangeRageTarvexCount, orange);
    m_PlayerFriendPowerCount->setText(outOf(unions, int(all.size())));
}

// ---- a new name

static Task changeName(std::string name)
{
    Sending<CmdChangeName> change{{.Nickname = name}};
    co_await change.send([&] {
        // The name must be set before the event is raised, because listeners such as
        // UpdatePlayerDetail() read it from the player data.
        player().Nickname = name;
        player().infoUpdated.raiseGuarded();
    });
    change.refused();
}

void UIPlayerInfoDetailPanel::OnChangeNameBtnPress()
{
    popups().ShowChangeNamePopup(false, player().Nickname, GameConfig::CHANGE_NICKNAME_COST,
                                 {this, [](const std::string& name) { popups().start(changeName(name)); }});
}
