#pragma once
#include <map>
#include <string>

// What a player has, and where it came from and went to.
class Purse {
public:
    // Whatever has changed since the last call is noted under this name.
    void note(const std::string& why);
    // Prints each currency: what it began with, what came, what went and what is left. Begins the next sheet.
    void closeSheet();

private:
    struct Line {
        int before = 0;
        std::map<std::string, int> in, out;
    };
    static std::map<std::string, int> holdings();

    std::map<std::string, int> m_Last;
    std::map<std::string, Line> m_Lines;
};
