/*
 * Shows a unit or a pilot in the same small cell. Both SetupBtn overloads store their record and
 * whether it is owned, then pass the head and the stars to the common Show. The two memories are
 * separate: filling in a pilot leaves the unit's record and flag as they were.
 */
#include "game/ui/widgets/ui_tarvex_icon.h"

#include "engine/ui/button.h"
#include "game/tables/units/pilot_info.h"
#include "game/tables/units/unit_info.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/record_heads.h"
#include "game/ui/widgets/ui_char_rare_star_bar.h"

DESCRIBE(UITarvexIcon)
{
    FIELDS(m_FaceIcon, m_GrayMat);
    OPTIONAL_FIELDS(m_IconBtn, m_GrayMask, m_StarBar);
}

CharBaseInfo* UITarvexIcon::ShownCharInfo() const { return m_CharInfo.get(); }
PilotInfo* UITarvexIcon::ShownPilotInfo() const { return m_PilotInfo.get(); }

void UITarvexIcon::SetupBtn(CharBaseInfo* charInfo, bool OwnedTarvex, int starCount, int maxStarCount)
{
    m_CharInfo = charInfo;
    m_OwnedTarvex = OwnedTarvex;
    // For a unit the maximum alone decides whether stars show; for a pilot a -1 in either count
    // hides them.
    Show(charInfo ? &charInfo->headIconRef : nullptr, OwnedTarvex, maxStarCount != -1, starCount, maxStarCount);
}

void UITarvexIcon::SetupBtn(PilotInfo* pilotInfo, bool OwnedPilot, int starCount, int maxStarCount)
{
    m_PilotInfo = pilotInfo;
    m_OwnedPilot = OwnedPilot;
    Show(pilotInfo ? &pilotInfo->headIconRef : nullptr, OwnedPilot, starCount != -1 && maxStarCount != -1, starCount,
         maxStarCount);
}

void UITarvexIcon::Show(const DynLoadedInlineTexture2D* head, bool isOwned, bool showsStars, int stars, int maxStars)
{
    showPicture(*m_FaceIcon, head);
    // Set in both cases, because the cell may still be grey from an earlier filling.
    m_FaceIcon->setMaterial(isOwned ? Ref<Material>() : m_GrayMat);
    show(m_GrayMask, false);
    show(m_StarBar, showsStars);
    if (m_StarBar && showsStars) m_StarBar->Show(stars, maxStars);
}
