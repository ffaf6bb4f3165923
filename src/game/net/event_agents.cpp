/*
 * Fetches the pictures that belong to event lists and to the special event before anything is
 * reported as ready. Both list agents hand their table to one coroutine, which gives them the
 * finished rows at the end.
 */
#include "game/net/event_agents.h"

#include "engine/data/records.h"
#include "engine/render/texture.h"

// One logo after the other; the list is handed out when the last has come. The agent outlives its work.
template<class Row>
static Task loadWithLogos(Json table, std::vector<Row>* result, Callback<bool> callback)
{
    std::vector<Row> rows = readTable<Row>(table);
    for (Row& row : rows) {
        // A row without an address is kept, just without a logo.
        if (row.LogoURL.empty()) continue;
        ImageDownloadAgent logo;
        co_await logo.DoWork(row.LogoURL, {});
        // One missing logo gives up the whole list. The agent's own list has not been touched yet
        // and stays as it was.
        if (!logo.Image) co_return callback(false);
        row.m_LogoImage = logo.Image;
    }
    if (rows.empty()) co_return callback(false);
    *result = std::move(rows);
    callback(true);
}

Task EventGiftAgent::DoWork(Json param, Callback<bool> callback)
{
    // Hands on a pointer to the agent's own list, which is written after the last download, so the
    // agent must live until then.
    return loadWithLogos(std::move(param), &EventGiftDataFormattedList, std::move(callback));
}

Task EventDrawEggAgent::DoWork(Json param, Callback<bool> callback)
{
    return loadWithLogos(std::move(param), &EventDrawEggDataList, std::move(callback));
}

Task SpecialEventTextureAgent::DoWork(Json param, Callback<bool> callback)
{
    // Nothing to load counts as success and leaves m_ResultTexture as it is.
    if (param.text().empty()) co_return callback(true);
    ImageDownloadAgent picture;
    co_await picture.DoWork(param, {});
    m_ResultTexture = picture.Image;
    callback(bool(m_ResultTexture));
}
