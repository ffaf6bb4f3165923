#pragma once
#include "engine/data/date.h"
#include "engine/reflect/ref.h"
#include "game/core/config/unit_pilot_obj.h"

#include <vector>

class Texture;
class TimedGiftInfo;

// What screens remember from one to the next.
class ScreenMemory {
public:
    ScreenMemory();
    ~ScreenMemory();
    static ScreenMemory* I(); // the live one, see RuntimeDataManager

    int lastPlayerLevel = 0;
    int showingIndex = -1; // the chapter
    int showingHardMode = 0;
    int LastShowChapter = -1; // of the expeditions
    bool NeedShowNewPopup = true;
    bool disableTutorial = false;
    bool needCheckTimedGift = true;
    Date timedGiftCountTime; // from here the offer counts down
    Ref<TimedGiftInfo> timedGiftInfo;
    int selectedFriendCode = 0; // whom the player last wrote to; 0: nobody yet
    int SelectShipId = 0;
    int SelectShipCaptain = 0;
    int SelectExpeditonStrikeTarget = 0;
    int RevengeExpeditonID = 0;
    std::vector<UnitPilotObj> ExpeditionStrikeUnitList;
    Ref<Texture> CaptureLoadingScreen;
};
