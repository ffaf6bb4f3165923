#include "engine/data/stable_sort.h"
#include "engine/object/component.h"
#include "engine/object/single.h"
#include "engine/object/static.h"
#include "engine/scene/scenes.h"
#include "game/core/config/game_config.h"
#include "game/core/config/scene_names.h"

#include <map>
#include <set>

// Restarts the game, for another account or after a lost connection: destroys everything, the long-lived managers last
// and in their order, then opens the first scene that uses a server.
class UISceneCleanUpPage : public Component {
public:
    // Objects of this name are destroyed together with the managers, those with lower numbers first.
    static void AddDelayCleanUp(const std::string& objectName, int destroyOrder);

protected:
    void started() override { start(CleanUp()); }

private:
    Task CleanUp();

    DESCRIBED(UISceneCleanUpPage, Component)
};

DESCRIBE(UISceneCleanUpPage) {}

static const std::set<std::string> m_DontCleanUpObjList{"PlatformPlugins"};
static Static<std::map<std::string, int>> m_DelayCleanUpObjList{{
    {"NetRequestManager", 10005},
    {"StaticResManager", 10006},
    {"textResI", 10007},
    {"AsyncLoadManager", 10008},
    {"AssetBundleManager", 10009},
}};

void UISceneCleanUpPage::AddDelayCleanUp(const std::string& objectName, int destroyOrder)
{
    (*m_DelayCleanUpObjList)[objectName] = destroyOrder;
}

Task UISceneCleanUpPage::CleanUp()
{
    std::vector<std::pair<int, Ref<SceneObject>>> delayDestroyObject;
    for (SceneObject* root : World::current().roots()) {
        if (root == &object() || !root->isActive() || m_DontCleanUpObjList.contains(root->name())) continue;
        const auto delayed = m_DelayCleanUpObjList->find(root->name());
        if (delayed == m_DelayCleanUpObjList->end())
            root->destroy();
        else
            delayDestroyObject.emplace_back(delayed->second, root);
    }
    co_await nextFrame();

    stableSort(delayDestroyObject, [](const auto& a, const auto& b) { return a.first < b.first; });
    int prevDestroyOrder = -1;
    for (const auto& [destroyOrder, manager] : delayDestroyObject) {
        if (destroyOrder != prevDestroyOrder) co_await endOfFrame();
        prevDestroyOrder = destroyOrder;
        if (manager) manager->destroy();
    }
    if (!delayDestroyObject.empty()) co_await nextFrame();

    Singles::forgetAll();                    // the managers may come back for another account
    GameConfig::FrontEndServerUrl.restart(); // forgets redirects, which may be outdated
    Scenes::current().open(GameConfig::EnableAssetBundleMode ? SceneNames::Patcher : SceneNames::Login);
}
