/*
 * Turns a shard count into the matching resource and opens the popup about its sources, either
 * directly or with the message that shards are short.
 */
#include "game/roster/shards.h"

#include "game/account/resource_data.h"
#include "game/roster/drop_sources.h"
#include "texts/PopupText.h"

ResourceData Shards::one() const
{
    // Every kind other than pilot and captain gets the shard of machines.
    const ResourceDataEnum resource = kind == CharacterPanelType::Pilot         ? ResourceDataEnum::PILOT_SHARD
                                      : kind == CharacterPanelType::ShipCaptain ? ResourceDataEnum::CAP_SHARD
                                                                                : ResourceDataEnum::CHAR_SHARD;
    return ResourceData::of(resource, id, 1);
}

void Shards::ShowSources() const { UIDropInfoPopup::Open(one(), held, needed); }
void Shards::AskForMore() const { UIDropInfoPopup::Ask(PopupText::SHARDS_SHORT, one(), held, needed); }
