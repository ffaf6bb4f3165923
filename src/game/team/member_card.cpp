/*
 * Fills the parts of a roster card and runs its flash. The kinds of card pass plain values to the
 * Show methods, which hand them to the widgets. For the flash, handlers wait in a list while the
 * clip plays; the check in each frame notices its end, then hides the clip and calls them.
 * Enabling and disabling the card end the flash the same way, so no handler is left waiting.
 */
#include "game/team/member_card.h"

#include "engine/animation/clip_player.h"
#include "engine/text/format.h"
#include "game/core/text/text_res_lang.h"
#include "game/ui/framework/record_picture.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/ui_char_rare_image.h"
#include "game/ui/widgets/ui_char_rare_star_bar.h"
#include "game/ui/widgets/ui_tarvex_name_text.h"

#include <utility>

DESCRIBE(MemberCard)
{
    FIELDS(m_CharName);
    OPTIONAL_FIELDS(m_CharCG, m_CharLevel, m_BattlePoint, m_RareBar, m_BackgroundColor, m_NameBackgroundColor,
                    m_RareImage, m_SeriesName, m_CardSlot_Ur_Effect, m_CardSlot_Ssr_Effect, m_LevelUpAnimation);
}

// ---- what it shows

void MemberCard::ShowPicture(const DynLoadedInlineTexture2DWithUVRect& picture)
{
    if (m_CharCG) m_CharCG->Show(picture);
}

void MemberCard::ShowRare(int rare, int series)
{
    // Kept because ShowRareEffect can be called later by itself, without a rarity.
    m_Rare = rare;
    // Shifted by one, unlike the band in ShowFrame: rarity 6 asks for image 7.
    if (m_RareImage) m_RareImage->SetByRare(rare + 1);
    write(m_SeriesName, TextResLang::get(TextResGroupEnum::TarvexSeries, series));
    ShowRareEffect(true);
}

void MemberCard::ShowRareEffect(bool isShow)
{
    // Rarity 6 has a glow of its own, 4 and 5 share the other, and 0 to 3 have none.
    show(m_CardSlot_Ur_Effect, isShow && m_Rare == 6);
    show(m_CardSlot_Ssr_Effect, isShow && (m_Rare == 4 || m_Rare == 5));
}

void MemberCard::ShowStars(int star, int maxStar)
{
    if (m_RareBar) m_RareBar->Show(star, maxStar);
}

void MemberCard::ShowLevel(int level, std::string_view pattern) { write(m_CharLevel, format(pattern, level)); }
void MemberCard::ShowBattlePoint(int battlePoint) { write(m_BattlePoint, battlePoint); }

void MemberCard::ShowFrame(int band)
{
    for (const Ref<UICharRareImage>& frame : {m_BackgroundColor, m_NameBackgroundColor})
        if (frame) frame->SetByRare(band);
}

// ---- the flash

void MemberCard::PlayLevelUpAnimation(Callback<> ended)
{
    if (!CanFlash()) return;
    // The clip begins when its object is shown, so hiding it first makes a running flash start
    // over.
    show(m_LevelUpAnimation, false);
    show(m_LevelUpAnimation, true);
    m_WhenFlashEnds.push_back(std::move(ended));
}

void MemberCard::frame()
{
    // Handlers are added only after CanFlash has found an animation, so a list that isn't empty
    // means the pointer can be used.
    if (!m_WhenFlashEnds.empty() && !m_LevelUpAnimation->isPlaying()) EndFlash();
}

void MemberCard::EndFlash()
{
    show(m_LevelUpAnimation, false);
    // The list is emptied before the calls, so a handler that starts another flash adds to a new
    // list and not to the one being walked.
    for (const Callback<>& ended : std::exchange(m_WhenFlashEnds, {})) ended();
}
