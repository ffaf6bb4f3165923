/*
 * Fills the goal rows of a stage and hides the rows it has no goal for, which is all of them
 * without a stage.
 */
#include "game/team/star_goals.h"

#include "engine/ui/image.h"
#include "game/tables/stages/stage_info.h"
#include "game/ui/widgets/parts.h"

DESCRIBE(StarGoals) { FIELDS(m_Goals, m_Stars, m_EmptyStar, m_NormalStar); }

void StarGoals::Show(const StageInfo* stage, const std::array<bool, 3>& earned)
{
    for (size_t row = 0; row < m_Goals.size(); ++row) {
        const bool isThere = stage && row < stage->stageStarArray.size();
        show(m_Goals[row], isThere);
        show(m_Stars[row], isThere);
        if (!isThere) continue;
        write(m_Goals[row], stage->stageStarArray[row].DisplayName());
        // `earned` holds three entries, so a fourth row would get the empty star.
        m_Stars[row]->setSprite(row < earned.size() && earned[row] ? m_NormalStar : m_EmptyStar);
    }
}
