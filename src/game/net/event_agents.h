#pragma once
#include "game/account/events/activity_records.h"
#include "game/account/events/event_records.h"
#include "game/net/agents.h"

// Lists that are shown only once all their pictures are there. One that fails, or an empty list, counts as a failure.

class EventGiftAgent : public AgentBase {
public:
    Task DoWork(Json param, Callback<bool> callback) override;
    std::vector<EventGiftData> EventGiftDataFormattedList;
};

class EventDrawEggAgent : public AgentBase {
public:
    Task DoWork(Json param, Callback<bool> callback) override;
    std::vector<::EventDrawEggData> EventDrawEggDataList;
};

// The picture that explains the special event. Succeeds without a picture when there is no address.
class SpecialEventTextureAgent : public AgentBase {
public:
    Task DoWork(Json param, Callback<bool> callback) override;
    Ref<Texture> m_ResultTexture;
};
