#pragma once
#include "engine/data/date.h"
#include "engine/reflect/ref.h"
#include "game/core/config/unit_pilot_obj.h"

#include <vector>

class Texture;
class TimedGiftInfo;

// Values that outlive a screen: for its next opening or for another screen.
class ScreenMemory {
public:
    ScreenMemory();
    ~ScreenMemory();
    static ScreenMemory* I(); // the live one, see RuntimeDataManager

    int lastPlayerLevel = 0;
    int showingIndex = -1; // index of the chapter on the road
    int showingHardMode = 0;
    int LastShowChapter = -1; // chapter of the expeditions
    bool NeedShowNewPopup = true;
    bool disableTutorial = false;
    bool needCheckTimedGift = true;
    Date timedGiftCountTime; // when the offer of timedGiftInfo ends
    Ref<TimedGiftInfo> timedGiftInfo;
    int selectedFriendCode = 0; // the player with whom he last chatted; 0: none
    int SelectShipId = 0;
    int SelectShipCaptain = 0;
    int SelectExpeditonStrikeTarget = 0;
    int RevengeExpeditonID = 0;
    std::vector<UnitPilotObj> ExpeditionStrikeUnitList;
    Ref<Texture> CaptureLoadingScreen;
};
