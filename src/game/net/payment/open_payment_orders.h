#pragma once
#include <string>
#include <vector>

// Orders for real money that may have been paid but are not credited yet. They are saved on the device: one line each,
// with server, player, order and the server's time. After a week they are dropped. Never log them.
class OpenPaymentOrders {
public:
    static void Add(const std::string& orderId); // of the player who is signed in
    static void Remove(const std::string& orderId);
    static std::vector<std::string> OfThisPlayer();
};
