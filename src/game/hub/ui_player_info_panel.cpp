/*
 * Fills the hub's player box from the account. A single refresh, UpdatePlayerDetail, rewrites all
 * of it: started runs it once and then hangs it on four change events, so it need not know what
 * changed. The panel claims its Single slot when created and gives it up when destroyed, which
 * bounds the time in which Instance can find it. The strength animation stands apart from the
 * refresh and is a task that its caller can await.
 */
#include "game/hub/ui_player_info_panel.h"

#include "engine/animation/animator.h"
#include "engine/math/numbers.h"
#include "engine/object/single.h"
#include "engine/render/text.h"
#include "engine/ui/image.h"
#include "engine/ui/rect.h"
#include "game/account/inventory_net.h"
#include "game/core/text/text_res_lang.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/ui_char_rare_image.h"
#include "game/ui/widgets/ui_player_face_icon.h"

DESCRIBE(UIPlayerInfoPanel)
{
    FIELDS(m_PlayerNameText, m_PlayerLevel, m_PlayerForce, m_PlayerIcon, m_ExpBar, m_ExpBarEndImage,
           m_ForcePlusAnimator, m_ForcePlusNumText);
    OPTIONAL_FIELDS(m_PlayerRank, m_PlayerRankText);
}

UIPlayerInfoPanel* UIPlayerInfoPanel::Instance() { return Single<UIPlayerInfoPanel>::live(); }

void UIPlayerInfoPanel::created() { Single<UIPlayerInfoPanel>::claim(this); }

void UIPlayerInfoPanel::started()
{
    // The events report later changes, so the first filling is done by hand.
    UpdatePlayerDetail();
    account().partyGroup.infoUpdated.add(this, &UIPlayerInfoPanel::UpdatePlayerDetail);
    account().unitGroup.infoUpdated.add(this, &UIPlayerInfoPanel::UpdatePlayerDetail);
    account().pilotGroup.infoUpdated.add(this, &UIPlayerInfoPanel::UpdatePlayerDetail);
    player().infoUpdated.add(this, &UIPlayerInfoPanel::UpdatePlayerDetail);
}

void UIPlayerInfoPanel::destroyed() { Single<UIPlayerInfoPanel>::release(this); }

int UIPlayerInfoPanel::GetTotalForce() { return account().GetTotalBattlePoint(); }

void UIPlayerInfoPanel::UpdatePlayerDetail()
{
    const NetPlayerInfo& player = account().playerInfo;
    m_PlayerNameText->setText(literalText(player.Nickname));
    write(m_PlayerLevel, player.Level);
    write(m_PlayerForce, GetTotalForce());
    SetupExpBar(player.Exp, player.NextLevelExp());
    m_PlayerIcon->SetupBtn(player.FaceIconId, false, player.VipLevel);
    SetPlayerRank(player.RankTitle());
}

void UIPlayerInfoPanel::SetupExpBar(int curExp, int maxExp)
{
    constexpr float HEIGHT = 6;
    // 50 of 200 points give 0.25 * 248 = 62. The max keeps a next level of 0 from dividing by
    // zero, and the clamp keeps surplus points from running past the frame. The end image gets the
    // same width as its x, so it sits on the tip of the bar.
    const float width = clamp01(float(curExp) / float(std::max(maxExp, 1))) * BASE_EXP_WIDTH;
    m_ExpBar->rect().setSize({width, HEIGHT});
    m_ExpBarEndImage->rect().setAnchoredPosition({width, m_ExpBarEndImage->rect().anchoredPosition().y});
}

void UIPlayerInfoPanel::SetPlayerRank(int rank)
{
    // The picture counts from one more than the rank, so rank 0 asks for 1, while the text is
    // looked up with the rank itself.
    if (m_PlayerRank) m_PlayerRank->SetByRare(rank + 1);
    write(m_PlayerRankText, TextResLang::get(TextResGroupEnum::PlayerRank, rank));
}

bool UIPlayerInfoPanel::isAnimationPlaying(const Animator& animator) { return animator.state().time < 1; }

Task UIPlayerInfoPanel::PlayForcePlusAnimation()
{
    // Written before the animator is shown, so that no earlier number appears first.
    write(m_ForcePlusNumText, GetTotalForce());
    show(m_ForcePlusAnimator, true);
    m_ForcePlusAnimator->play("ForcePlus");
    while (isAnimationPlaying(*m_ForcePlusAnimator)) co_await nextFrame();
    show(m_ForcePlusAnimator, false);
}
