#pragma once
#include <string>
#include <vector>

// Orders of real money that may have been paid and are not credited yet, kept on the device: one line each, with the
// server, the player, the order and the server's time. After a week nobody asks for them any more. They never go into
// the log.
class OpenPaymentOrders {
public:
    static void Add(const std::string& orderId); // of the player who is signed in
    static void Remove(const std::string& orderId);
    static std::vector<std::string> OfThisPlayer();
};
