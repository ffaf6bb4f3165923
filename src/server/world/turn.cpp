/*
 * Helpers for answering commands: they read lists and texts from the request with limits on their
 * size, and turn tables of offers into rows, gifts and costs. A command typically picks a row with
 * rowOf, charges it with payFor and hands out what giftOf makes of it. Whatever does not fit ends
 * in a Refusal thrown by refuseUnless.
 */
#include "server/world/turn.h"

#include "game/core/config/game_config.h"

// What is not a number becomes 0 instead of being skipped, so that places still match those of a
// list sent beside it.
std::vector<int> Turn::numbers(const char* field) const
{
    constexpr size_t MOST = 200; // no screen sends more at once
    refuseUnless(data[field].size() <= MOST);
    std::vector<int> values;
    for (const Json& element : data[field]) values.push_back(element.as<int>().value_or(0));
    return values;
}

std::string Turn::shownText(const char* field, int longest) const
{
    constexpr size_t BYTES = 2; // at most, for each unit
    const std::string text = this->text(field);
    refuseUnless(text.size() <= size_t(longest) * BYTES);
    return text;
}

// Takes away random gifts until `count` are left, which keeps the order of the rest. With fewer
// gifts than that, all stay.
std::vector<Gift> someOf(Random& dice, std::vector<Gift> gifts, size_t count)
{
    while (gifts.size() > count) gifts.erase(gifts.begin() + dice.whole(0, int(gifts.size())));
    return gifts;
}

// ---- rows of what is on offer

std::vector<Row> rowsOf(const Json& table)
{
    std::vector<Row> rows;
    // Row 0 holds the column names, so the values start at 1. An empty table gives no rows.
    for (size_t place = 1; place < table.size(); ++place) {
        Row& row = rows.emplace_back();
        for (size_t cell = 0; cell < table[0].size(); ++cell) row.set(table[0][cell].text(), table[place][cell].text());
    }
    return rows;
}

std::vector<Row> rowsOf(const Json& table, const std::string& column, int value)
{
    std::vector<Row> rows = rowsOf(table);
    std::erase_if(rows, [&](const Row& row) { return row.number(column) != value; });
    return rows;
}

Row rowOf(const Json& table, const std::string& column, int value)
{
    const std::vector<Row> rows = rowsOf(table, column, value);
    refuseUnless(!rows.empty());
    return rows[0];
}

Gift giftOf(const Row& row) { return {row.text("ResourceType"), row.number("ResourceId"), row.number("Qty")}; }

std::vector<Gift> giftsOf(const std::vector<Row>& rows)
{
    std::vector<Gift> gifts;
    for (const Row& row : rows) gifts.push_back(giftOf(row));
    return gifts;
}

void payFor(Turn& turn, const Row& row)
{
    turn.me.pay({"CASH", 0, row.number("CostCash")});
    turn.me.pay({"PIBOCOIN", 0, row.number("CostPibocoin")});
    turn.me.pay({"GOLDCOIN", 0, row.number("CostGoldcoin")});
    turn.me.pay({"ITEM", GameConfig::PVP_POINT_ITEMID, row.number("CostPvpCoin")});
    turn.me.pay({"ITEM", row.number("CostItemId"), row.number("CostItemCount")});
}
