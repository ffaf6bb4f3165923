#pragma once
#include "game/account/server_status_data.h"
#include "game/net/agents.h"

// Makes pages out of the server's news and fetches their pictures. One that fails fails them all.
class NewsAgent : public AgentBase {
public:
    Task DoWork(Json param, Callback<bool> callback) override;
    std::vector<NewsDataFormatted> NewsDataFormattedList; // in the order of the pages

    // One part for each line: "[img#picture]where a tap leads[/img]", "[url#address]words[/url]" or plain text.
    static NewsDataFormatted NewsDataToNewsDataFormated(const NewsData& newsData);
};
