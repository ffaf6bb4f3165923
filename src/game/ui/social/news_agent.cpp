/*
 * Turns the server's news rows into pages of texts, links and pictures. Each message is cut into
 * lines and each line becomes at most one part; then the pictures are fetched one after another
 * and the pages sorted. The list is replaced only when everything has succeeded, so a failure
 * leaves the earlier one in place. The callback is told the outcome either way.
 */
#include "game/ui/social/news_agent.h"

#include "engine/data/records.h"
#include "engine/data/stable_sort.h"
#include "engine/render/texture.h"
#include "engine/text/unicode.h"

#include <regex>

NewsDataFormatted NewsAgent::NewsDataToNewsDataFormated(const NewsData& newsData)
{
    // In both patterns the first group is the address and the second the text: "[img#A]B[/img]"
    // gives A and B.
    static const std::regex ImgRgx(R"(\[img#([^\]]+)\]([^\[]*)\[/img\])");
    static const std::regex UrlRgx(R"(\[url#([^\]]+)\]([^\[]*)\[/url\])");
    NewsDataFormatted news{newsData.OrderIndex};
    // The message may hold line breaks as a backslash and an n, two characters; they become real
    // breaks before the split.
    for (const std::string& line : split(std::regex_replace(newsData.Msg, std::regex(R"(\\n)"), "\n"), "\n")) {
        std::smatch mark;
        if (std::regex_search(line, mark, ImgRgx)) {
            news.NewsContentList.push_back({NewsContentEnum::Image, mark[2], mark[1]});
        } else if (std::regex_search(line, mark, UrlRgx)) {
            const std::string rest = mark.suffix();
            if (std::regex_search(rest, UrlRgx)) continue; // a line holds one link only
            // The words around the link stay in the label: "Read [url#A]this[/url] now" becomes
            // "Read this now" with the address A.
            news.NewsContentList.push_back(
                {NewsContentEnum::HyperLink, mark.prefix().str() + mark[2].str() + rest, mark[1]});
        } else {
            news.NewsContentList.push_back({NewsContentEnum::Text, line});
        }
    }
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
    // Stable, so pages with the same OrderIndex stay in the order in which they came.
    stableSort(pages,
               [](const NewsDataFormatted& a, const NewsDataFormatted& b) { return a.OrderIndex < b.OrderIndex; });
    NewsDataFormattedList = std::move(pages);
    callback(true);
}
