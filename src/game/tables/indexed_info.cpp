/*
 * Turns a table's compact list into one indexed by id: a first pass finds the range of ids, a
 * second puts the records into their places, and the setters then store the result.
 */
#include "game/tables/indexed_info.h"

#include <algorithm>

void sortInfoArray(IIndexedInfoRes& infoRes)
{
    const std::vector<IIndexedInfo*> infos = infoRes.InfoArray();
    int first = infoRes.FirstInfoId();
    int64_t last = -1;
    for (const IIndexedInfo* info : infos) {
        if (!info) continue;
        first = std::min(first, info->InfoId());
        last = std::max(last, int64_t(info->InfoId()));
    }
    if (last < 0) return;

    // Ids 3 and 5 in a table that starts at 1 give five places, with the records at 2 and 4.
    std::vector<IIndexedInfo*> places(size_t(last - first + 1));
    for (IIndexedInfo* info : infos) {
        if (!info) continue;
        IIndexedInfo*& place = places[size_t(info->InfoId() - first)];
        // Leaving before the setters keeps the table as it was. The same record listed twice is no
        // conflict.
        if (place && place != info) return;
        place = info;
    }
    infoRes.setFirstInfoId(first);
    infoRes.setInfoArray(places);
}
