#pragma once
#include "game/account/runtime_data_manager.h"
#include "game/net/agents.h"
#include "game/net/http_command_executer.h"

// Pictures whose addresses come in replies. They arrive later or never; an empty address fetches nothing.
template<class Store>
void fetchPicture(const std::string& address, Store store)
{
    if (address.empty()) return;
    auto agent = std::make_shared<ImageDownloadAgent>();
    HttpCommandExecuter::AgentDoWork(agent, address, [agent, store](bool loaded) {
        if (loaded) store(agent->Image);
    });
}

// The banner of a record goes to the record that is held when it comes, be it a newer one.
template<auto RECORD>
void fetchBanner(const RuntimeDataManager& state)
{
    fetchPicture((state.*RECORD)->ImgUrl, [](const Ref<Texture>& picture) {
        if (RuntimeDataManager* now = RuntimeDataManager::I(); now && now->*RECORD) (now->*RECORD)->Image = picture;
    });
}

// The picture of a row goes to this very row.
template<class Row>
void fetchRowPictures(const std::vector<std::shared_ptr<Row>>& rows)
{
    for (const std::shared_ptr<Row>& row : rows)
        fetchPicture(row->ImgUrl, [row](const Ref<Texture>& picture) { row->Image = picture; });
}
