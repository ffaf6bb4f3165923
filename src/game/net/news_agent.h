#pragma once
#include "game/account/server_status_data.h"
#include "game/net/agents.h"

// Splits the server's news into pages and fetches their pictures. Fails if one picture can't be loaded.
class NewsAgent : public AgentBase {
public:
    Task DoWork(Json param, Callback<bool> callback) override;
    std::vector<NewsDataFormatted> NewsDataFormattedList; // in the order of the pages

    // One part for each line: "[img#picture]where a tap leads[/img]", "[url#address]words[/url]" or plain text.
    static NewsDataFormatted NewsDataToNewsDataFormated(const NewsData& newsData);
};
