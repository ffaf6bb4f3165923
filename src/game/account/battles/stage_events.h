#pragma once

struct EventStageData;

// What a stage gives beyond the usual for a while; none when nothing runs. Of several the first one counts.
const EventStageData* activeEventOf(int stageId);
// Some daily challenge can be fought now.
bool isChallengeOpen();
