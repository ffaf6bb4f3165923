#include "game/channels/store.h"

#include "engine/device/settings.h"
#include "engine/text/number.h"
#include "engine/text/unicode.h"
#include "game/channels/java_plugin.h"

#include <algorithm>

using Target = GameConfig::BuildTarget;

// clang-format off
static const std::vector<Store> STORES{
    {Target::VESKAL_DEFAULT, "Veskal", "quilloveskal.QuilloVeskalPlugin", "@ 0",
     "login showLoginDialog switchAccount floatView pay:tttt", nullptr,
     "- - UserKey -",
     "OnLoginSuccess:SIGNED_IN OnPurchaseOK:PAID OnPurchaseFail:NOT_PAID"},
    {Target::XIAOMI, "XiaoMi", "quilloxiaomi.QuilloXiaoMiPlugin", "xiaomi_app_id xiaomi_app_key @ 0",
     "login miUniPayOnline:ttittttttt", nullptr,
     "UserId Session",
     "OnLoginSuccess:SIGNED_IN OnPurchaseOK:PAID OnPurchaseFail:NOT_PAID"},
    {Target::QIHU, "QiHu360", "quillo360.Quillo360Plugin", "@ 1",
     "login switchAccount exitGame purchase:tttttttttttt uploadData:titttiiiititt", "exitGame",
     "AccessToken",
     "OnLoginSuccess:SIGNED_IN OnRenewAccessToken:RENEWED OnPurchaseOK:PAID OnPurchaseFail:NOT_PAID OnConfirmExit:QUIT"},
    {Target::UC, "UC", "quillouc.QuilloUCPlugin", "#uc_game_id 0 @ 0",
     "login purchase:ttttt pauseGame:b exitGame submitLoginGameRole:ttttll", "exitGame",
     "SessionId",
     "OnInitOk:READY OnLoginSuccess:SIGNED_IN OnPurchaseOK:PAID OnPurchaseFail:NOT_PAID OnConfirmExit:QUIT"},
    {Target::HUAWEI, "HuaWei", "quillohuawei.QuilloHuaWeiPlugin", "@ 1",
     "login purchase:ttttt addPlayerInfo:tttt", nullptr,
     "PlayerId PlayerLv AccessToken Ts",
     "OnLoginSuccess:SIGNED_IN OnPurchaseOK:PAID OnPurchaseFail:NOT_PAID OnSwitchAccount:ANOTHER_PLAYER"},
    {Target::TENCENT, "Tencent", "quillotc.QuilloTencentPlugin", "@ 0",
     "loginQQ loginWx purchase:tttt", nullptr,
     "OpenId AccessToken LoginPlatform PayToken Pf PfKey",
     "OnLoginSuccess:SIGNED_IN OnLoginFail:NOT_SIGNED_IN OnPurchaseOK:PAID OnPurchaseFail:NOT_PAID"},
    {Target::VIVO, "Vivo", "quillovivo.QuilloVivoPlugin", "vivo_app_id @ 0",
     "login exitGame reportRoleInfo:ttttt purchase:tttttt", "exitGame",
     "- OpenId AuthToken",
     "OnLoginSuccess:SIGNED_IN OnPurchaseOK:PAID OnPurchaseFail:NOT_PAID OnConfirmExit:QUIT"},
    {Target::OPPO, "Oppo", "quillooppo.QuilloOppoPlugin", "oppo_app_id @ 0",
     "login exitGame reportRoleInfo:ttt purchase:tittt", "exitGame",
     "Token SsoId",
     "OnLoginSuccess:SIGNED_IN OnPurchaseOK:PAID OnPurchaseFail:NOT_PAID OnConfrimExit:QUIT"},
    {Target::IQIYI, "IQiYi", "quilloiqiyi.QuilloIQiYiPlugin", "@ 0",
     "login exitGame enterGame:t createRole:t purchase:ttti", "exitGame",
     "Uid TimeStamp Sign",
     "OnLoginSuccess:SIGNED_IN OnPurchaseOK:PAID OnPurchaseFail:NOT_PAID OnConfrimExit:QUIT"},
    {Target::KAOPU, "Kaopu", "quillokaopu.QuilloKaopuPlugin", "@ 1",
     "login isLogin exitGame upLoadUserGameData:ttttttittt purchase:titttti", "exitGame",
     "OpenId Url",
     "OnLoginSuccess:SIGNED_IN OnPurchaseOK:PAID OnPurchaseFail:NOT_PAID OnConfrimExit:QUIT OnLogout:ANOTHER_PLAYER_IN_GAME"},
    {Target::MUZHIWAN, "MuZhiWan", "quillomuzhiwan.QuilloMuZhiWanPlugin", "@",
     "login pay:tttt destroy", nullptr,
     "token",
     "OnLoginSuccess:SIGNED_IN OnPaySuccess:PAID OnPayFail:NOT_PAID OnConfrimExit:QUIT OnSwitchAccount:ANOTHER_PLAYER"},
    {Target::M4399, "M4399", "quillo4399.Quillo4399Plugin", "m4399_app_id @",
     "login switchAccount logout recharge:itt quitGame", "quitGame",
     "uId token",
     "OnLoginSuccess:SIGNED_IN OnRechargeFinishedSuccessful:PAID OnRechargeFinishedFail:NOT_PAID OnConfrimExit:QUIT OnSwitchAccount:ANOTHER_PLAYER"},
    {Target::YOUXIDUO, "YouXiDuo", "quilloYouXiDuo.QuilloYouXiDuoPlugin", "youxiduo_app_id youxiduo_app_key youxiduo_private_key @ 0",
     "login queryToken recharge:tttt queryPayment", nullptr,
     "uId token",
     "OnLoginSuccess:SIGNED_IN OnQueryToken:TOKEN OnRechargeSuccess:PAID OnRechargeError:NOT_PAID OnRechargeCancel:GIVEN_UP"},
    {Target::PENGYOUWAN, "PengYouWan", "quillopengyouwan.QuilloPengYouWanPlugin", "pengyouwan_app_id @",
     "login getCurrentUser UserCenter openCharge:tittt Exit", "Exit",
     "uId token",
     "OnLoginSuccess:SIGNED_IN OnPaySuccess:PAID OnPayFail:NOT_PAID OnRechargeCancel:NOT_PAID OnConfrimExit:QUIT"},
    {Target::JIANGUO, "JianGuo", "quillojianguo.QuilloJianGuoPlugin", "@",
     "login pay:ttttttt onStop onResume destroy", nullptr,
     "uId token",
     "OnLoginSuccess:SIGNED_IN OnRechargeFinishedSuccessful:PAID OnRechargeFinishedFail:NOT_PAID"},
    {Target::GUOPAN, "GuoPan", "quilloguopan.QuilloGuoPanPlugin", "guopan_app_id guopan_app_key @",
     "login recharge:ttffitttttttf quitGame", nullptr,
     "uId token",
     "OnLoginSuccess:SIGNED_IN OnPaySuccess:PAID OnPayFail:NOT_PAID OnConfrimExit:QUIT OnSwitchAccount:ANOTHER_PLAYER"},
    {Target::DOVEVI, "Amigo", "quilloamigo.QuilloAmigoPlugin", "@",
     "login recharge:tt quitGame", "quitGame",
     "uId token",
     "OnLoginSuccess:SIGNED_IN OnPaySuccess:PAID OnPayFail:NOT_PAID OnConfrimExit:QUIT"},
    {Target::PPTV, "Pptv", "quillopptv.QuilloPptvPlugin", "@",
     "login logout recharge:tttttttttifttt setRoleInfo:tttttttb exitGame", "exitGame",
     "uId userName token platformId subPlatformId",
     "OnLoginSuccess:SIGNED_IN OnRechargeFinishedSuccessful:PAID OnRechargeFinishedFail:NOT_PAID OnConfrimExit:QUIT OnShowConfirmExit:ASK_TO_QUIT OnLogoutSuccess:ANOTHER_PLAYER OnSwitchSuccess:ANOTHER_PLAYER"},
    {Target::X72G, "X72G", "quillox72g.QuilloX72GPlugin", "x72g_game_id @",
     "login loginServer:t pay:tttt destroy logout", nullptr,
     "uId",
     "OnLoginSuccess:SIGNED_IN OnLoginServerSuccess:ON_SERVER OnLoginServerFail:NOT_ON_SERVER OnPaySuccess:PAID OnPayFail:NOT_PAID"},
    {Target::DIYIYOU, "DiYiYou", "quillodiyiyou.QuilloDiYiYouPlugin", "@ 1 diyiyou_app_id",
     "login logout exitGame submitRoleInfo:ittitii pay:itttttitii", "exitGame",
     "Token",
     "OnLoginSuccess:SIGNED_IN OnPurchaseOK:PAID OnPurchaseFail:NOT_PAID OnForceLogout:ANOTHER_PLAYER OnLogout:ANOTHER_PLAYER OnSwitchAccount:ANOTHER_PLAYER"},
};
// clang-format on

// What follows "name:" in a row; none when the row lacks the name.
static std::optional<std::string> behind(const char* words, std::string_view name)
{
    for (const std::string& word : split(words, " "))
        if (const size_t colon = std::min(word.find(':'), word.size()); word.substr(0, colon) == name)
            return word.substr(std::min(colon + 1, word.size()));
    return std::nullopt;
}

Store::News Store::Meaning(std::string_view message) const
{
    const std::optional<std::string> news = behind(messages, message);
    return news ? News(*enumerationOf(News()).valueOf(*news)) : News::NONE;
}

std::optional<std::string> Store::Arguments(std::string_view method) const { return behind(methods, method); }

const Store* Store::OfThisBuild()
{
    const auto store = std::ranges::find(STORES, *GameConfig::GameBuildTarget, &Store::target);
    return store == STORES.end() ? nullptr : &*store;
}

// ---- the plugin

static JavaPlugin& pluginOf(const Store& store)
{
    static std::vector<std::unique_ptr<JavaPlugin>> plugins = [] {
        std::vector<std::unique_ptr<JavaPlugin>> all;
        for (const Store& store : STORES) all.push_back(std::make_unique<JavaPlugin>(store.JavaClassName()));
        return all;
    }();
    return *plugins[size_t(&store - STORES.data())];
}

static JavaValue valueOf(const std::string& word, const Store& store)
{
    if (word == "@") return store.Listener();
    if (word.front() == '#') return settings().integer(word.substr(1));
    if (const std::optional<int> number = readNumber<int>(word)) return *number;
    return settings().text(word);
}

void Store::Begin()
{
    const Store* store = OfThisBuild();
    if (!store) return;
    JavaValues arguments;
    for (const std::string& word : split(store->begin, " ")) arguments.push_back(valueOf(word, *store));
    pluginOf(*store).init(arguments);
}

void Store::Call(const std::string& method, const JavaValues& arguments)
{
    if (const Store* store = OfThisBuild()) pluginOf(*store).call(method, arguments);
}

bool Store::Ask(const std::string& method)
{
    const Store* store = OfThisBuild();
    return store && pluginOf(*store).askBool(method);
}
