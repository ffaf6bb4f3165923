#include "game/channels/store_receiver.h"

#include "engine/device/device.h"
#include "engine/device/log.h"
#include "engine/object/scene_object.h"
#include "engine/object/world.h"
#include "engine/scene/scenes.h"
#include "engine/text/unicode.h"
#include "game/channels/device_info_plugin.h"
#include "game/channels/store.h"
#include "game/core/config/scene_names.h"

#include <algorithm>

template<size_t... PLACES>
static void describeMessages(auto& describer, std::index_sequence<PLACES...>)
{
    (describer.template operation<StoreReceiver, &StoreReceiver::HearOne<PLACES>>(StoreReceiver::MESSAGES[PLACES],
                                                                                  true),
     ...);
}
DESCRIBE(StoreReceiver) { describeMessages(describer, std::make_index_sequence<std::size(StoreReceiver::MESSAGES)>()); }

StoreReceiver::News StoreReceiver::OnLoginSuccessEvent, StoreReceiver::OnLoginServerSuccessEvent,
    StoreReceiver::OnLoginServerFailEvent, StoreReceiver::OnNeedsAppEvent, StoreReceiver::OnPaySuccessEvent,
    StoreReceiver::OnPayFailEvent, StoreReceiver::OnPayGivenUpEvent;
Static<Event<>> StoreReceiver::OnLeaveServerEvent;

static Static<std::map<std::string, std::string>> s_SignIn;
static Static<bool> s_IsInitOk{false};
static Static<Callback<>> s_AskToQuit;

const std::map<std::string, std::string>& StoreReceiver::SignIn() { return *s_SignIn; }
bool StoreReceiver::IsSignedIn()
{
    return !s_SignIn->empty() && std::ranges::none_of(*s_SignIn, [](const auto& part) { return part.second.empty(); });
}
bool StoreReceiver::IsInitOk() { return *s_IsInitOk; }

bool StoreReceiver::ExitGame(Callback<> ask)
{
    const Store* store = Store::OfThisBuild();
    if (!store || !store->exit || (store->Meaning("OnInitOk") == Store::News::READY && !IsInitOk())) return false;
    *s_AskToQuit = std::move(ask);
    Store::Call(store->exit);
    return true;
}

void StoreReceiver::created()
{
    const Store* store = Store::OfThisBuild();
    if (!store || object().name() != store->Listener()) return object().destroy();
    World::current().survive(object());
}

void StoreReceiver::started()
{
    Store::Begin();
    if (GameConfig::EnableVeskal) DeviceInfoPluginAndroid::init(); // its sign-in sends the id of the device
}

// ---- messages

// Forgets the player before, also when the message lacks a part: the server refuses the sign-in then.
void StoreReceiver::ReadSignIn(const std::string& text)
{
    const std::vector<std::string> names = split(Store::OfThisBuild()->signIn, " ");
    const std::vector<std::string> parts = names.size() == 1 ? std::vector{text} : split(text, ";");
    for (size_t place = 0; place < names.size(); ++place)
        if (names[place] != "-") (*s_SignIn)[names[place]] = parts.size() < names.size() ? "" : parts[place];
}

void StoreReceiver::BeginAnew()
{
    for (auto& [name, value] : *s_SignIn) value.clear();
    Scenes::current().open(SceneNames::CleanUp);
}

void StoreReceiver::Hear(const std::string& message, const std::string& text)
{
    using enum Store::News;
    using enum GameConfig::BuildTarget;
    const Store& store = *Store::OfThisBuild();
    switch (store.Meaning(message)) {
    case NONE: return;
    case SIGNED_IN:
        if (store.target == TENCENT && split(text, ";").size() < 6) return; // it is no sign-in
        if (store.target == YOUXIDUO) {                                     // the second half has to be asked for
            *s_SignIn = {{"uId", text}, {"token", ""}};
            return Store::Call("queryToken");
        }
        if (store.target != DIYIYOU || text != "NULL") ReadSignIn(text); // "NULL": still the same player
        return (*OnLoginSuccessEvent)(text);
    case TOKEN: (*s_SignIn)["token"] = text; return (*OnLoginSuccessEvent)(text);
    case RENEWED: return ReadSignIn(text);
    case NOT_SIGNED_IN:
        if (text == "NEED_INSTALL_WX") (*OnNeedsAppEvent)("本机未安装微信，无法使用微信登录。请安装微信后重试");
        return;
    case ON_SERVER: return (*OnLoginServerSuccessEvent)(text);
    case NOT_ON_SERVER: return (*OnLoginServerFailEvent)(text);
    case READY: s_IsInitOk = true; return;
    case PAID: Log::info(message + ": " + text); return (*OnPaySuccessEvent)(text);
    case NOT_PAID: Log::info(message + ": " + text); return (*OnPayFailEvent)(text);
    case GIVEN_UP: Log::info(message + ": " + text); return (*OnPayGivenUpEvent)(text);
    case QUIT: return device().quit();
    case ASK_TO_QUIT: return (*s_AskToQuit)();
    case ANOTHER_PLAYER_IN_GAME:
        if (Scenes::current().activeName() == SceneNames::Login) return;
        [[fallthrough]];
    case ANOTHER_PLAYER: return BeginAnew();
    }
}

// ---- pause, return and exit

static void callIfKnown(const char* method, const JavaValues& arguments = NO_ARGUMENTS)
{
    const Store* store = Store::OfThisBuild();
    if (store && store->Has(method)) Store::Call(method, arguments);
}

void StoreReceiver::focused(bool isFocused) { callIfKnown(isFocused ? "onResume" : "onStop"); }
void StoreReceiver::paused(bool isPaused)
{
    focused(!isPaused);
    callIfKnown("pauseGame", {isPaused});
}
void StoreReceiver::quitting() { callIfKnown("destroy"); }
