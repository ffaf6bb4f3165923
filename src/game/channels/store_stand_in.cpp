#include "game/channels/store_stand_in.h"

#include "engine/device/device.h"
#include "engine/text/unicode.h"
#include "game/channels/store.h"

#include <algorithm>

StoreStandIn::StoreStandIn(std::function<void(const Question&)> ask)
    : m_Store(*Store::OfThisBuild()), m_Ask(std::move(ask))
{
    device().java.play(m_Store.JavaClassName(), [self = std::weak_ptr(m_Self)](const JavaBridge::Call& call) {
        const auto here = self.lock();
        return here ? (*here)->Take(call) : JavaValue();
    });
}

void StoreStandIn::Say(const std::string& message, const std::string& text)
{
    device().java.send(m_Store.Listener(), message, text);
}

// ---- what the plugin takes

static char letterOf(const JavaValue& value)
{
    return "ttilfbo"[value.index()]; // a text may be null
}

static void refuseUnlessFits(const Store& store, const JavaBridge::Call& call)
{
    const std::optional<std::string> wanted = store.Arguments(call.method);
    if (!wanted) throw JavaError(call.className + " has no method " + call.method);
    std::string given;
    for (const JavaValue& argument : call.arguments) given += letterOf(argument);
    if (given != *wanted) throw JavaError(call.method + " takes " + *wanted + ", not " + given);
}

// The game server writes the product, a line and a number.
static std::string orderIn(const JavaValues& arguments)
{
    for (const JavaValue& argument : arguments) {
        const std::string* text = std::get_if<std::string>(&argument);
        if (text && text->find('-') != text->npos && text->find_first_not_of("0123456789-") == text->npos) return *text;
    }
    return {};
}

JavaValue StoreStandIn::Take(const JavaBridge::Call& call)
{
    if (call.method == "instance") return call.instance;
    if (call.method == "init") {
        if (call.arguments.size() != split(m_Store.begin, " ").size())
            throw JavaError("init takes other arguments: " + std::string(m_Store.begin));
        if (m_Store.Meaning("OnInitOk") == Store::News::READY) Say("OnInitOk");
        return {};
    }
    refuseUnlessFits(m_Store, call);
    if (call.method == "isLogin") return false;
    if (call.method.starts_with("login") && call.method != "loginServer") m_Ask({SIGN_IN});
    if (call.method == "loginServer") Say("OnLoginServerSuccess");
    if (call.method == "queryToken") Say("OnQueryToken", "token");
    if (m_Store.exit && call.method == m_Store.exit) m_Ask({EXIT});
    for (const char* pays : {"pay", "purchase", "recharge", "miUniPayOnline", "openCharge"})
        if (call.method == pays) m_Ask({PAY, orderIn(call.arguments)});
    return {};
}

// ---- what it answers

static std::string messageWith(const Store& store, Store::News news)
{
    for (const std::string& message : split(store.messages, " ")) {
        const std::string name = message.substr(0, message.find(':'));
        if (store.Meaning(name) == news) return name;
    }
    return {};
}

void StoreStandIn::Answer(const Question& question, Reply reply, const std::string& player)
{
    if (reply == NOTHING) return;
    if (question.subject == SIGN_IN && reply == YES) {
        std::string parts;
        for (const std::string& part : split(m_Store.signIn, " "))
            parts += (parts.empty() ? "" : ";") + player + "-" + part;
        // Some stores send the token only when it is asked for.
        Say("OnLoginSuccess", m_Store.Has("queryToken") ? player : parts);
    }
    if (question.subject == PAY)
        Say(messageWith(m_Store, reply == YES ? Store::News::PAID : Store::News::NOT_PAID), "the player's wish");
    if (question.subject == EXIT && reply == YES)
        if (const std::string quit = messageWith(m_Store, Store::News::QUIT); !quit.empty()) Say(quit);
}
