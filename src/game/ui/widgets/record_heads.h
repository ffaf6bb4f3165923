#pragma once
#include "game/tables/resource_data_slim.h"
#include "game/ui/framework/record_picture.h"

// The head or icon of a unit, pilot, ship, captain or item, also for its shards; none for anything else.
const DynLoadedInlineTexture2D* headOf(ResourceDataEnum kind, int id);

// None leaves the picture empty.
inline void showPicture(RecordPicture& picture, const DynLoadedInlineTexture2D* record)
{
    picture.Show(record ? *record : DynLoadedInlineTexture2D());
}
