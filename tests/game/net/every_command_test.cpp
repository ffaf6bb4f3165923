/*
 * Serializes every command in the table with untouched data, unpacks the address and compares
 * command, method and field names with the row.
 */
#include "online.h"

#include "engine/net/address.h"
#include "engine/text/unicode.h"
#include "every_command.h"

// What the server finds behind "p=".
static std::map<std::string, std::string> fieldsOf(const std::string& url)
{
    const Bytes wrapped = *fromBase64(unescape(url.substr(url.find("p=") + 2), true));
    std::map<std::string, std::string> fields;
    // Pairs are split before their values are unescaped, so an escaped "&" inside a value can't
    // cut it in two.
    for (const std::string& pair : split(textOf(wrapped), "&"))
        fields[pair.substr(0, pair.find('='))] = unescape(pair.substr(pair.find('=') + 1), true);
    return fields;
}

TEST_F(Online, EveryCommandSendsWhatTheServerExpects)
{
    for (const CommandRow& row : EVERY_COMMAND) {
        std::map<std::string, std::string> fields = fieldsOf(row.make(nullptr)->Serialize());
        std::string sent = fields["c"] + " " + fields["m"];
        if (fields.contains("d")) {
            const Json data = Json::parse(fields["d"]);
            std::string names;
            for (size_t place = 0; place < data.size(); ++place) names += " " + data.key(place);
            // The 15 characters of the shared logon fields shrink to " +": PlayerId, Token and
            // Text come out as "{+ Text}". Field order matters, and a request without fields gives
            // "{}".
            if (names.starts_with(" PlayerId Token")) names.replace(0, 15, " +");
            sent += " {" + names.substr(names.empty() ? 0 : 1) + "}";
        }
        EXPECT_EQ(sent, row.sent) << row.name;
    }
}
