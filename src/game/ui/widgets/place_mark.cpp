/*
 * Lights at most one medal and shows the badge for any rank that has none.
 */
#include "game/ui/widgets/place_mark.h"

#include "engine/text/format.h"
#include "game/ui/widgets/parts.h"

DESCRIBE(PlaceMark) { FIELDS(m_Medals, m_Badge, m_Number); }

void PlaceMark::ShowMedal(int rank)
{
    for (int medal = 0; medal < int(m_Medals.size()); ++medal) show(m_Medals[size_t(medal)], medal == rank);
    show(m_Badge, rank < 0 || rank >= int(m_Medals.size()));
}

void PlaceMark::Show(int rank)
{
    ShowMedal(rank);
    write(m_Number, rank + 1);
}

void PlaceMark::ShowBand(int from, int to)
{
    // Bands count from 1, medals from 0: 2 to 2 lights medal 1, while 4 to 10 gets the badge.
    ShowMedal(from == to ? from - 1 : -1);
    write(m_Number, from == to ? std::to_string(from)
                    : to == -1 ? format("{0} +", from)
                               : format("{0}\n-\n{1}", from, to));
}

void PlaceMark::Hide()
{
    // Rank -1 turns the badge on, so it is turned off afterwards.
    ShowMedal(-1);
    show(m_Badge, false);
}
