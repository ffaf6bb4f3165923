/*
 * Takes guests from a WebDoor and answers what they say: an echo guest gets his own text back, the
 * others share one talk through tellAll(). All of it happens inside poll(), which the owner has to
 * repeat.
 */
#include "server/rooms/talk_door.h"

#include "engine/data/json.h"

void TalkDoor::welcome(std::unique_ptr<Line> line, const std::string& path)
{
    m_Guests.push_back(std::make_unique<Guest>(Guest{.line = std::move(line), .isEcho = path == "/echo"}));
}

void TalkDoor::poll()
{
    m_Door.poll();
    for (const std::unique_ptr<Guest>& guest : m_Guests) {
        const Line::News news = guest->line->poll();
        for (const std::string& message : news.messages) hear(*guest, message);
        guest->isGone = !news.error.empty();
    }
    // Those who have gone are first flagged and erased here, because hear() may run through
    // m_Guests in tellAll() during the loop above.
    std::erase_if(m_Guests, [](const std::unique_ptr<Guest>& guest) { return guest->isGone; });
    // Sends the answers on now instead of at the next poll.
    m_Door.poll();
}

void TalkDoor::hear(Guest& guest, const std::string& message)
{
    if (guest.isEcho) return guest.line->send(message);
    Json said;
    try {
        said = Json::parse(message);
    } catch (const std::exception&) {
        return guest.line->send("That was no JSON");
    }
    if (said["type"].text() == "login") {
        guest.name = said["client_name"].text();
        tellAll(guest.name + " is here");
    }
    if (said["type"].text() == "say") tellAll(guest.name + ": " + said["content"].text());
}

void TalkDoor::tellAll(const std::string& text)
{
    for (const std::unique_ptr<Guest>& guest : m_Guests)
        if (!guest->isEcho) guest->line->send(text);
}
