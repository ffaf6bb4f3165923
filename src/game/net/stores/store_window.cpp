#include "game/net/stores/store_window.h"

#include "engine/device/device.h"
#include "engine/device/settings.h"
#include "engine/net/address.h"
#include "engine/object/static.h"
#include "engine/object/world.h"
#include "engine/scene/resources.h"
#include "engine/ui/label.h"
#include "game/channels/store.h"

DESCRIBE(StoreWindow)
{
    FIELDS(m_Box, m_Name, m_What);
    OPERATIONS(OnYesBtnPress, OnNoBtnPress, OnCloseBtnPress);
}

static Static<bool> s_IsOurs{false}; // the plugin that there is

static bool hasPlugin()
{
    // Once a window has been created, the Java lookup is skipped and the answer stays false.
    if (s_IsOurs) return false;
    try {
        return bool(device().java.find(Store::OfThisBuild()->JavaClassName()));
    } catch (const JavaError&) {
        return false;
    }
}

void StoreWindow::Open()
{
    if (!Store::OfThisBuild() || !settings().flag("store_window", false) || hasPlugin()) return;
    if (const Ref<SceneObject> window = Resources::load<SceneObject>("managers/StoreWindow"))
        World::current().survive(SceneObject::copy(*window));
}

void StoreWindow::created()
{
    m_Store = std::make_unique<StoreStandIn>([this](const StoreStandIn::Question& question) { Ask(question); });
    s_IsOurs = true;
    m_Name->setText(Store::OfThisBuild()->name);
    m_Box->setOn(false);
}

void StoreWindow::Ask(const StoreStandIn::Question& question)
{
    // Indexed by the question's subject, so the order must match the numbers of those subjects.
    static constexpr const char* WHAT[] = {"Sign in?", "Pay?", "Leave the game?"};
    m_Question = question;
    m_What->setText(WHAT[question.subject]);
    m_Box->setOn(true);
}

void StoreWindow::Decide(StoreStandIn::Reply reply)
{
    m_Box->setOn(false);
    if (m_Question.subject == StoreStandIn::PAY && reply == StoreStandIn::YES)
        start(PayOrder());
    else
        m_Store->Answer(m_Question, reply);
}

// A real store tells the game's servers by itself.
Task StoreWindow::PayOrder()
{
    // A copy, because another Ask may replace m_Question while the transfer runs.
    const StoreStandIn::Question question = m_Question;
    const Transfer paid(
        {.address = "http://" + settings().text("frontend_host") + "/paid?" + escapeForm(question.order)});
    while (!paid.done()) co_await nextFrame();
    m_Store->Answer(question, StoreStandIn::YES);
}
