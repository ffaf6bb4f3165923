/*
 * Turns the server's news rows into pages of text, link and picture parts, and publishes them once
 * the pictures are there. ReadJsonNewsData empties the old list at once and hands the JSON array
 * to a NewsAgent. Its DoWork cuts the rows into parts through readLine and findMark, loads the
 * pictures one by one and sorts the pages. Only a full success copies the pages into NewsState and
 * raises OnNewsDataLoaded; after a failure neither happens.
 */
#include "game/net/news_agent.h"

#include "engine/data/records.h"
#include "engine/data/stable_sort.h"
#include "engine/render/texture.h"
#include "engine/text/unicode.h"
#include "game/account/social/news_state.h"
#include "game/net/http_command_executer.h"
#include "game/net/replies/cmd_helper.h"

// A marked part of a line: [url#ADDRESS]WORDS[/url].
struct Mark {
    std::string_view before, address, words, after;
};

// The views in the result point into `line`, which must outlive them. The words end at the next
// '[', so they can't contain one. "See [url#shop]this[/url] now" gives "See ", "shop", "this" and
// " now".
static std::optional<Mark> findMark(std::string_view line, const std::string& name)
{
    const std::string open = "[" + name + "#", close = "[/" + name + "]";
    for (size_t begin = line.find(open); begin != line.npos;) {
        const size_t address = begin + open.size(), addressEnd = line.find(']', address);
        if (addressEnd == line.npos) break;
        const size_t words = addressEnd + 1, wordsEnd = std::min(line.find('[', words), line.size());
        if (addressEnd > address && line.substr(wordsEnd).starts_with(close))
            return Mark{line.substr(0, begin), line.substr(address, addressEnd - address),
                        line.substr(words, wordsEnd - words), line.substr(wordsEnd + close.size())};
        // A mark without its proper end is passed over: in "[url#a][url#b]c[/url]" the first one
        // fails, and the search goes on behind its ']' and finds b.
        begin = line.find(open, words);
    }
    return {};
}

static void readLine(std::string_view line, std::vector<NewsContent>& parts)
{
    // A picture takes the whole line; text around it is dropped.
    if (const auto image = findMark(line, "img"))
        return parts.push_back({NewsContentEnum::Image, std::string(image->words), std::string(image->address)});
    const auto link = findMark(line, "url");
    if (!link) return parts.push_back({NewsContentEnum::Text, std::string(line)});
    std::string words;
    std::string_view rest = line;
    // Joins the words of all links but keeps only the first address:
    // "A[url#x]b[/url]c[url#y]d[/url]" becomes "Abcd", leading to x.
    for (auto next = link; next; next = findMark(rest, "url")) {
        words += std::string(next->before) + std::string(next->words);
        rest = next->after;
    }
    parts.push_back({NewsContentEnum::HyperLink, words + std::string(rest), std::string(link->address)});
}

NewsDataFormatted NewsAgent::NewsDataToNewsDataFormated(const NewsData& newsData)
{
    NewsDataFormatted news{newsData.OrderIndex};
    for (const std::string& piece : split(newsData.Msg, "\\n"))
        for (const std::string& line : split(piece, "\n")) readLine(line, news.NewsContentList);
    return news;
}

Task NewsAgent::DoWork(Json param, Callback<bool> callback)
{
    std::vector<NewsDataFormatted> pages;
    for (const NewsData& row : readTable<NewsData>(param)) pages.push_back(NewsDataToNewsDataFormated(row));
    if (pages.empty()) co_return callback(false);
    for (NewsDataFormatted& page : pages)
        for (NewsContent& part : page.NewsContentList) {
            if (part.Type != NewsContentEnum::Image) continue;
            ImageDownloadAgent picture;
            co_await picture.DoWork(part.Url, {});
            if (!picture.Image) co_return callback(false);
            part.Image = picture.Image;
        }
    // Pages with the same OrderIndex stay in the order of the server's table.
    stableSort(pages,
               [](const NewsDataFormatted& a, const NewsDataFormatted& b) { return a.OrderIndex < b.OrderIndex; });
    NewsDataFormattedList = std::move(pages);
    callback(true);
}

bool CmdHelper::ReadJsonNewsData(const Json& json)
{
    NewsState* state = NewsState::I();
    if (!state) return true;
    state->NewsDataFormattedList.clear();
    const Json news = json["News"];
    if (!news.isArray()) return true;

    auto agent = std::make_shared<NewsAgent>();
    HttpCommandExecuter::AgentDoWork(agent, news, [agent](bool loaded) {
        // Looks NewsState up again, since it may be gone when the pictures have arrived.
        NewsState* now = loaded ? NewsState::I() : nullptr;
        if (!now) return;
        now->NewsDataFormattedList = agent->NewsDataFormattedList;
        now->OnNewsDataLoaded.raiseGuarded();
    });
    return true;
}
