#pragma once
#include <clocale>
#include <locale>

// While it lives, the process writes numbers as a player's device may: "6,5" and "1.000".
class CommaLocale {
public:
    CommaLocale() : m_Before(std::locale::global(std::locale(std::locale::classic(), new Comma)))
    {
        // On a machine without any of these languages only the part of the C++ library is tested.
        for (const char* name : {"de_DE.UTF-8", "fr_FR.UTF-8", "ru_RU.UTF-8"}) {
            if (std::setlocale(LC_ALL, name)) break;
        }
    }
    ~CommaLocale()
    {
        std::locale::global(m_Before);
        std::setlocale(LC_ALL, "C");
    }

private:
    struct Comma : std::numpunct<char> {
        char do_decimal_point() const override { return ','; }
        char do_thousands_sep() const override { return '.'; }
        std::string do_grouping() const override { return "\3"; }
    };
    std::locale m_Before;
};
