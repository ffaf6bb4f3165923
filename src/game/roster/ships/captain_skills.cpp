#include "game/roster/ships/captain_skills.h"

#include "game/core/text/say.h"
#include "game/tables/ships/ship_captain_info.h"
#include "game/ui/widgets/parts.h"
#include "texts/UIText.h"

#include <algorithm>

DESCRIBE(CaptainSkills::Row) { FIELDS(m_Slot, m_Name, m_Level, m_Effect); }
DESCRIBE(CaptainSkills) { FIELDS(m_Rows); }

static int levelOf(int place, int star) { return place < star ? std::max(1, star - 2) : 0; }

static std::string effectOf(const ShipCaptainPassiveSkillInfo& skill, int place, const ShipCaptainInfo& captain, int star)
{
    const int level = levelOf(place, star);
    const auto atStars = [](int stars, int then) { return format("\n<color=lime>{0}</color>", say(UIText::LEVEL_AT_STARS, stars, then)); };
    if (!level) return format("<color=grey>{0}</color>", skill.GetEffectDesc(1)) + atStars(place + 1, 1);
    const bool grows = star < captain.maxStar && levelOf(place, star + 1) > level;
    return skill.GetEffectDesc(level) + (grows ? atStars(star + 1, level + 1) : "");
}

void CaptainSkills::Show(const ShipCaptainInfo* captain, int star)
{
    for (int place = 0; place < int(m_Rows.size()); ++place) {
        const Row& row = m_Rows[size_t(place)];
        const ShipCaptainPassiveSkillInfo* skill =
            captain && size_t(place) < captain->passiveSkillInfo.size() ? captain->passiveSkillInfo[size_t(place)].get() : nullptr;
        const int level = levelOf(place, star);
        show(row.m_Slot, skill || !captain);
        write(row.m_Name, say(UIText::SKILL_NUMBER, place + 1));
        write(row.m_Level, !skill ? "" : level ? format("LV {0}", level) : format("<color=grey>{0}</color>", say(UIText::LOCKED)));
        write(row.m_Effect, skill ? effectOf(*skill, place, *captain, star) : "");
    }
}
