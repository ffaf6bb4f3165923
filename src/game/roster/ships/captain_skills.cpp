/*
 * Writes one row per skill place with its number, level and effect, for a captain at a given
 * number of stars. The level comes from the captain's table entry, and level 0 means locked.
 */
#include "game/roster/ships/captain_skills.h"

#include "game/core/text/say.h"
#include "game/tables/ships/ship_captain_info.h"
#include "game/ui/widgets/parts.h"
#include "texts/UIText.h"

DESCRIBE(CaptainSkills::Row) { FIELDS(m_Slot, m_Name, m_Level, m_Effect); }
DESCRIBE(CaptainSkills) { FIELDS(m_Rows); }

static std::string effectOf(const ShipCaptainPassiveSkillInfo& skill, size_t place, const ShipCaptainInfo& captain,
                            int star)
{
    const int level = captain.SkillLevel(place, star);
    const auto atStars = [](int stars, int then) {
        return format("\n<color=lime>{0}</color>", say(UIText::LEVEL_AT_STARS, stars, then));
    };
    // A locked skill previews its level 1 in grey. The place counts from 0, so place 2 announces
    // level 1 at 3 stars.
    if (!level) return format("<color=grey>{0}</color>", skill.GetEffectDesc(1)) + atStars(int(place) + 1, 1);
    // Looks one star ahead, and never beyond the maximum. If level 1 at 3 stars grows at 4, the
    // added line names 4 stars and level 2.
    const bool grows = star < captain.maxStar && captain.SkillLevel(place, star + 1) > level;
    return skill.GetEffectDesc(level) + (grows ? atStars(star + 1, level + 1) : "");
}

void CaptainSkills::Show(const ShipCaptainInfo* captain, int star)
{
    for (size_t place = 0; place < m_Rows.size(); ++place) {
        const Row& row = m_Rows[place];
        const ShipCaptainPassiveSkillInfo* skill =
            captain && place < captain->passiveSkillInfo.size() ? captain->passiveSkillInfo[place].get() : nullptr;
        const int level = captain ? captain->SkillLevel(place, star) : 0;
        // A captain with fewer skills than rows hides the surplus slots, while without a captain
        // all slots stay visible with only their numbers.
        show(row.m_Slot, skill || !captain);
        write(row.m_Name, say(UIText::SKILL_NUMBER, int(place) + 1));
        write(row.m_Level, !skill  ? ""
                           : level ? format("LV {0}", level)
                                   : format("<color=grey>{0}</color>", say(UIText::LOCKED)));
        write(row.m_Effect, skill ? effectOf(*skill, place, *captain, star) : "");
    }
}
