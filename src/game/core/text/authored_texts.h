#pragma once
#include "game/core/text/text_group.h"

#include <map>

// The words of the game as their writers keep them (content/texts/README.md), before they are packed.
class AuthoredTexts {
public:
    struct Language {
        std::string_view mark; // before its lines
        std::string_view tag;  // in the game, and in the setting `language`
    };
    static constexpr Language LANGUAGES[] = {{"zh", "CHS"}, {"en", "ENG"}};

    struct Text {
        std::string name;                  // by which code and layouts ask for it; may be empty
        std::vector<std::string> fillings; // what the game puts in place of {0}, {1} ...
        std::array<std::string, std::size(LANGUAGES)> words;
        std::string place; // where it is written, for whoever has to mend it
    };

    // Reads the files of all groups in this folder.
    void read(const std::string& folder = "content/texts");
    // Names and stories that are written beside their records join their group here.
    void put(TextResGroupEnum group, int index, Text text);

    const std::map<int, Text>& group(TextResGroupEnum group) const { return m_Groups[size_t(group)]; }
    std::optional<int> numberOf(TextResGroupEnum group, std::string_view name) const;
    // PopupText holds the names of the group Popup, UIText those of UIText.
    static std::optional<TextResGroupEnum> groupOfNames(std::string_view title);

    // What a player would stumble over, each with its place: missing and doubled texts, fillings that the game does not
    // give or that only one language uses, colours that never end.
    std::vector<std::string> faults() const;
    // The file that the game reads, of the language at this place of the list.
    std::string languageFile(size_t language) const;

private:
    void readGroup(TextResGroupEnum group, const std::string& name, std::string_view text);

    std::array<std::map<int, Text>, size_t(TextResGroupEnum::ShipCaptainPassiveSkillDetail) + 1> m_Groups;
    std::vector<std::string> m_Faults;
};
