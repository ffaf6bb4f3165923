/*
 * Replaces the news in two steps: the old list is emptied at once, and the new one is stored and
 * announced when the agent has loaded it.
 */
#include "engine/render/texture.h"
#include "game/account/social/news_state.h"
#include "game/net/http_command_executer.h"
#include "game/net/news_agent.h"
#include "game/net/replies/cmd_helper.h"

bool CmdHelper::ReadJsonNewsData(const Json& json)
{
    NewsState* state = NewsState::I();
    if (!state) return true;
    state->NewsDataFormattedList.clear();
    const Json news = json["News"];
    if (!news.isArray()) return true;

    auto agent = std::make_shared<NewsAgent>();
    // The callback shares the agent, so its list is still there to be copied.
    HttpCommandExecuter::AgentDoWork(agent, news, [agent](bool loaded) {
        NewsState* now = loaded ? NewsState::I() : nullptr;
        if (!now) return;
        now->NewsDataFormattedList = agent->NewsDataFormattedList;
        now->OnNewsDataLoaded.raiseGuarded();
    });
    return true;
}
