#include "game/account/battles/event_stage_data.h"

DESCRIBE(EventStageData)
{
    FIELDS(StartTime, EndTime, EventStageId, ExtraDropGroupId, ExtraCashModifier, ExtraExpModifier,
           ExtraDropCountModifier);
}
DESCRIBE(EventStageDropData) { FIELDS(GroupId); }
DESCRIBE(ExpeditionStrikeData) { FIELDS(Id, ExpeditionId, CharInfoIdA, BattlePoint); }
