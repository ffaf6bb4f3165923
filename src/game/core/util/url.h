#pragma once
#include <map>
#include <string>
#include <string_view>

// Addresses that people type. For those of servers see engine/net/address.h.
class Url {
public:
    // "word://something" with only the usual characters in it, blanks included; the last one may not end a sentence.
    static bool isValidUrl(std::string_view url);
    // Everything of the form key=value behind the question mark, as it stands there. Throws a FormatError when a key
    // comes twice.
    static std::map<std::string, std::string> getQueryString(std::string_view url);
};
