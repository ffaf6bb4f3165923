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
