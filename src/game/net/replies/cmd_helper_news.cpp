#include "engine/render/texture.h"
#include "game/net/replies/cmd_helper.h"
#include "game/account/runtime_data_manager.h"
#include "game/net/http_command_executer.h"
#include "game/net/news_agent.h"

bool CmdHelper::ReadJsonNewsData(const Json& json)
{
    RuntimeDataManager* state = RuntimeDataManager::I();
    if (!state) return true;
    state->NewsDataFormattedList.clear();
    const Json news = json["News"];
    if (!news.isArray()) return true;

    auto agent = std::make_shared<NewsAgent>();
    HttpCommandExecuter::AgentDoWork(agent, news, [agent](bool loaded) {
        RuntimeDataManager* now = loaded ? RuntimeDataManager::I() : nullptr;
        if (!now) return;
        now->NewsDataFormattedList = agent->NewsDataFormattedList;
        now->OnNewsDataLoaded.raiseGuarded();
    });
    return true;
}
