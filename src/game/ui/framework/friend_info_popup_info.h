#pragma once
#include "game/ui/framework/popup_base.h"

#include <memory>

struct NetFriendInfo;

// Asks for the card of another player.
struct FriendInfoPopupInfo : PopupInfo {
    std::shared_ptr<NetFriendInfo> friendData;
};
