#pragma once
#include "game/net/http_command.h"

// Signing in. Guests are enrolled once for each device and fetch a key for each sign-in; players of a store bring what
// its kit has told the game. The reply of a sign-in holds the whole account, and fails when that cannot be used.

// ---- guests
struct GuestEnrollResult {
    std::string Type;
    std::string LoginIdentifier;
    std::string LoginCredential; // secret: only for Device::protect
    WIRE(GuestEnrollResult, void, Type, LoginIdentifier, LoginCredential)
};
struct GuestEnrollData {
    WIRE(GuestEnrollData, void)
};
struct CmdGuestEnroll : HttpCommandBase<"Enroll", "guestEnroll", GuestEnrollData, GuestEnrollResult> {};
struct UserEnrollData {
    int ServerId = 0;
    std::string Nickname;
    std::string Username;
    std::string Password;
    WIRE(UserEnrollData, void, ServerId, Nickname, Username, Password)
};
struct UserEnrollResult {
    std::string Type;
    int AccountId = 0;
    std::string PlayerId;
    std::string Password;
    WIRE(UserEnrollResult, void, Type, AccountId, PlayerId, Password)
};
struct CmdUserEnroll : HttpCommandBase<"Enroll", "userEnroll", UserEnrollData, UserEnrollResult> {};

struct LoginKeyData {
    std::string LoginIdentifier;
    int ServerVersionCode = 0;
    WIRE(LoginKeyData, void, LoginIdentifier, ServerVersionCode)
};
struct LoginKeyResult {
    std::string LoginKey; // for the next sign-in only
    WIRE(LoginKeyResult, void, LoginKey)
};
struct CmdGetLoginKey : HttpCommandBase<"Login", "getLoginKey", LoginKeyData, LoginKeyResult> {};

// ---- what every sign-in sends
#define LOGIN_FIELDS ServerId, AutoCreatePlayer, ServerVersionCode, Nickname
struct LoginData {
    int ServerId = 0;
    int AutoCreatePlayer = 0; // 1: makes a player where there is none
    int ServerVersionCode = 0;
    std::string Nickname; // for a new player
};
// Fills the whole account.
struct ReadLogin {
    static bool read(const Json& member, IHttpCommandBase& cmd);
};

struct GuestLoginData : LoginData {
    std::string LoginIdentifier;
    std::string LoginCredential; // "{credential};{key}", encrypted for the server
    WIRE(GuestLoginData, void, LoginIdentifier, LoginCredential, LOGIN_FIELDS)
};
struct CmdGuestLogin : HttpCommandBase<"Login", "guestLogin", GuestLoginData, NoData, ReadLogin> {};
struct CmdIosLogin : Renamed<CmdGuestLogin, "iosLogin"> {};

// ---- players of the stores, each with the fields of its kit, which are texts
#define STORE_LOGIN(Store, method, ...)                                                                                \
    struct Store##LoginData : LoginData {                                                                              \
        EACH(LOGIN_TEXT, __VA_ARGS__)                                                                                  \
        WIRE(Store##LoginData, void, __VA_ARGS__, LOGIN_FIELDS)                                                        \
    };                                                                                                                 \
    struct Cmd##Store##Login : HttpCommandBase<"Login", method, Store##LoginData, NoData, ReadLogin> {}
#define LOGIN_TEXT(name) std::string name;

STORE_LOGIN(Amigo, "DoveviLogin", uId, token);
STORE_LOGIN(DiYiYou, "DiYiYouLogin", Token);
STORE_LOGIN(GuoPan, "GuoPanLogin", uId, token);
STORE_LOGIN(HuaWei, "huaWeiLogin", PlayerId, PlayerLv, Ts, AccessToken);
STORE_LOGIN(IQiYi, "iQiYiLogin", Uid, TimeStamp, Sign);
STORE_LOGIN(JianGuo, "JianGuoLogin", uId, token);
STORE_LOGIN(Kaopu, "kaopuLogin", OpenId, Url);
STORE_LOGIN(M4399, "M4399Login", uId, token);
STORE_LOGIN(MuZhiWan, "MuZhiWanLogin", token);
STORE_LOGIN(Oppo, "oppoLogin", SsoId, Token);
STORE_LOGIN(PengYouWan, "PengYouWanLogin", uId, token);
STORE_LOGIN(Pptv, "PptvLogin", uId, token, userName, platformId, subPlatformId);
STORE_LOGIN(Tencent, "tencentLogin", OpenId, AccessToken, LoginPlatform, PayToken, Pf, PfKey);
STORE_LOGIN(Vivo, "vivoLogin", OpenId, AuthToken);
STORE_LOGIN(X72G, "X72GLogin", uId);
STORE_LOGIN(XiaoMi, "xiaoMiLogin", UserId, Session);
STORE_LOGIN(YouXiDuo, "youXiDuoLogin", uId, token);

struct VeskalLoginData : LoginData {
    std::string UserKey;
    std::string Idfa, Imei, AndroidId, MacAddress; // what the device calls itself
    WIRE(VeskalLoginData, void, UserKey, LOGIN_FIELDS, Idfa, Imei, AndroidId, MacAddress)
};
struct CmdVeskalLogin : HttpCommandBase<"Login", "veskalLogin", VeskalLoginData, NoData, ReadLogin> {};
struct CmdVeskalIosLogin : Renamed<CmdVeskalLogin, "veskalIosLogin"> {};

// These two want something back with each payment.
struct QiHu360LoginData : LoginData {
    std::string AccessToken;
    WIRE(QiHu360LoginData, void, AccessToken, LOGIN_FIELDS)
};
struct QiHu360LoginResult {
    std::string QiHuUserId;
    std::string QiHuUsername;
    std::string QiHuNotifyUrl;
    WIRE(QiHu360LoginResult, void, QiHuUserId, QiHuUsername, QiHuNotifyUrl)
};
struct CmdQiHu360Login : HttpCommandBase<"Login", "qiHu360Login", QiHu360LoginData, QiHu360LoginResult> {
    bool ReadJsonResult(const Json& member) override;
};
struct UCLoginData : LoginData {
    std::string SessionId;
    WIRE(UCLoginData, void, SessionId, LOGIN_FIELDS)
};
struct UCLoginResult {
    std::string UCNotifyUrl;
    int64_t PlayerCreateOn = 0;
    WIRE(UCLoginResult, void, UCNotifyUrl, PlayerCreateOn)
};
struct CmdUCLogin : HttpCommandBase<"Login", "ucLogin", UCLoginData, UCLoginResult> {
    bool ReadJsonResult(const Json& member) override;
};
