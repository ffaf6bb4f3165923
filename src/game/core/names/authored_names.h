#pragma once
#include <string>
#include <string_view>
#include <vector>

// The name lists as they are kept in content/names, before they are packed.
class AuthoredNames {
public:
    void read(const std::string& folder = "content/names");

    // Cells that the game could not read, and random names that it would refuse. Every separator stands between the
    // halves of a name in one of the languages.
    std::vector<std::string> faults(const std::vector<std::string>& separators) const;
    // Writes the three scrambled files that the game reads.
    bool pack(const std::string& folder) const;

private:
    struct List {
        std::string_view name;
        std::string text;
    };
    List m_Banned{"BanName", {}};
    List m_First{"PreName", {}};
    List m_Second{"PostName", {}};
};
