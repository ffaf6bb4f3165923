/*
 * Makes a pair of lines inside the program from two boxes shared crosswise, and gathers for the
 * game what a line of whatever kind brings. Nothing here is locked, so both ends of a pair belong
 * on one thread.
 */
#include "engine/net/line.h"

#include <utility>

namespace {

// One direction of a pair. Both ends share it, so it outlasts whichever goes first.
struct Post {
    std::vector<std::string> letters;
    bool isGone = false; // its sender
};

class LineEnd : public Line {
public:
    LineEnd(std::shared_ptr<Post> in, std::shared_ptr<Post> out) : m_In(std::move(in)), m_Out(std::move(out)) {}
    ~LineEnd() override { m_Out->isGone = true; }

    void send(std::string message) override { m_Out->letters.push_back(std::move(message)); }
    News poll() override
    {
        // Letters left by an end that has gone are still handed over, together with the error.
        return {.isOpen = !m_In->isGone,
                .error = m_In->isGone ? "closed by server" : "",
                .messages = std::exchange(m_In->letters, {})};
    }

private:
    std::shared_ptr<Post> m_In, m_Out;
};

}

LinePair::LinePair()
{
    auto toGame = std::make_shared<Post>(), toServer = std::make_shared<Post>();
    game = std::make_unique<LineEnd>(toGame, toServer);
    server = std::make_unique<LineEnd>(toServer, toGame);
}

void LineState::poll()
{
    if (!line) return;
    Line::News news = line->poll();
    std::move(news.messages.begin(), news.messages.end(), std::back_inserter(arrived));
    isOpen = news.isOpen && news.error.empty();
    error = std::move(news.error);
    // The connection goes, but the error and the unread messages stay; close, in contrast, throws
    // the unread away.
    if (!error.empty()) line.reset();
}

void LineState::close()
{
    line.reset();
    isOpen = false;
    arrived.clear();
}
