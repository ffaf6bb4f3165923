#pragma once
#include <boost/asio.hpp>

// Accepts the next connection. When the program has too many open files, it waits and tries again instead of failing.
inline boost::asio::awaitable<boost::asio::ip::tcp::socket> nextVisitor(boost::asio::ip::tcp::acceptor& door)
{
    using namespace boost::asio;
    for (;;) {
        boost::system::error_code error;
        ip::tcp::socket visitor = co_await door.async_accept(redirect_error(use_awaitable, error));
        if (!error) co_return std::move(visitor);
        steady_timer pause(door.get_executor(), std::chrono::milliseconds(100));
        co_await pause.async_wait(use_awaitable);
    }
}

// Any web page can send requests to the machine of its reader. Browsers say so in these fields, which the game never
// sends; "none" means that the reader has typed the address himself. They don't say so for a page whose own name leads
// here, but such a page calls this machine by that name.
inline bool comesFromWebPage(const auto& request)
{
    const std::string host(request["Host"]), name = host.substr(0, host.find(':'));
    boost::system::error_code isOther;
    const bool isHere = name == "localhost" || boost::asio::ip::make_address_v4(name, isOther).is_loopback();
    const auto site = request["Sec-Fetch-Site"];
    return !isHere || !request["Origin"].empty() || (!site.empty() && site != "none");
}
