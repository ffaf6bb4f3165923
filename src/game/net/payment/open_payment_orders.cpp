/*
 * Keeps the open orders as one text in the device's preferences. Add and Remove read it through
 * lines(), which leaves out old and malformed lines, and write it back whole through keep();
 * OfThisPlayer only reads.
 */
#include "game/net/payment/open_payment_orders.h"

#include "engine/device/device.h"
#include "engine/text/number.h"
#include "engine/text/unicode.h"
#include "game/account/inventory_net.h"
#include "game/account/server_clock.h"

static constexpr const char* KEY = "OpenPaymentOrders";
static constexpr double WEEK = 7 * 86400, CHINA = 8 * 3600;

static double now() { return serverTime().toUnix() - CHINA; }
// The tab at the end keeps player 12 from matching the lines of player 123.
static std::string owner() { return std::to_string(player().ServerId) + "\t" + std::to_string(player().Id) + "\t"; }

static std::vector<std::string> lines()
{
    std::vector<std::string> kept;
    for (const std::string& line : split(device().preferences.text(KEY), "\n")) {
        const std::vector<std::string> cells = split(line, "\t");
        // An unreadable time counts as 0, so its line is dropped. A line stamped 1000000 is kept
        // until now() reaches 1604800.
        if (cells.size() == 4 && readNumber<double>(cells[3]).value_or(0) > now() - WEEK) kept.push_back(line);
    }
    return kept;
}

static void keep(const std::vector<std::string>& lines)
{
    std::string text;
    for (const std::string& line : lines) text += line + "\n";
    device().preferences.set(KEY, text);
    device().preferences.save(); // the store may end the program
}

void OpenPaymentOrders::Add(const std::string& orderId)
{
    std::vector<std::string> all = lines();
    all.push_back(owner() + orderId + "\t" + std::to_string(int64_t(now())));
    keep(all);
}

void OpenPaymentOrders::Remove(const std::string& orderId)
{
    std::vector<std::string> all = lines();
    // Cell 2 exists because lines() lets only lines of four cells through. Nothing is saved if no
    // line matched.
    if (std::erase_if(all, [&](const std::string& line) { return split(line, "\t")[2] == orderId; })) keep(all);
}

std::vector<std::string> OpenPaymentOrders::OfThisPlayer()
{
    std::vector<std::string> orders;
    for (const std::string& line : lines())
        if (line.starts_with(owner())) orders.push_back(split(line, "\t")[2]);
    return orders;
}
