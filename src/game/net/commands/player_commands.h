#pragma once
#include "game/net/reply_reading.h"

// The player's own profile, the steps of the tutorial, and codes that give something.

struct ChangeNameData : LogonCommandData {
    std::string Nickname;
    WIRE(ChangeNameData, LogonCommandData, Nickname)
};
struct CmdChangeName : HttpCommandBase<"PlayerDetail", "changeName", ChangeNameData, NoData, ReadAccount> {};
REQUEST(ChangeFaceIconData, FaceIconId);
struct CmdChangeFaceIcon : HttpCommandBase<"PlayerDetail", "changeFaceIcon", ChangeFaceIconData> {
    bool ReadJsonResult(const Json& member) override;
};
REQUEST(ChangeHelperData, HelperId); // the unit that others may borrow
struct CmdChangeHelper : HttpCommandBase<"PlayerDetail", "changeHelper", ChangeHelperData, NoData, ReadAccount> {};
// A step counts as passed once the server has said so.
REQUEST(MarkTutorialData, StepId);
struct CmdMarkTutorial : HttpCommandBase<"PlayerDetail", "markTutorialPass", MarkTutorialData, NoData, ReadAccount> {};

// ---- invitations
struct BindingInviteCodeData : LogonCommandData {
    int64_t BindInviteCode = 0; // of the player who brought this one
    WIRE(BindingInviteCodeData, LogonCommandData, BindInviteCode)
};
struct CmdBindingInviteCode
    : HttpCommandBase<"PlayerDetail", "bindInviteCode", BindingInviteCodeData, ResourcesResult, ReadResources> {};
struct CmdLoadInviteCodeDetail : HttpCommandBase<"PlayerDetail", "loadInviteCodeDetail", LogonCommandData> {
    bool ReadJsonResult(const Json& member) override;
};
struct RewardInviteCodeData : LogonCommandData {
    int64_t InviteCodeInfoId = 0; // the goal
    WIRE(RewardInviteCodeData, LogonCommandData, InviteCodeInfoId)
};
struct CmdRewardInviteCode
    : HttpCommandBase<"PlayerDetail", "rewardInviteCode", RewardInviteCodeData, ResourcesResult, ReadResources> {};

struct UseKeycodeData : LogonCommandData {
    std::string Keycode;
    WIRE(UseKeycodeData, LogonCommandData, Keycode)
};
struct CmdUseKeycode : HttpCommandBase<"Keycode", "useKeycode", UseKeycodeData, ResourcesResult, ReadResources> {};
