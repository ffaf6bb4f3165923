#include "engine/device/files.h"
#include "engine/text/format.h"
#include "game/core/names/authored_names.h"
#include "game/core/text/authored_texts.h"

#include <iostream>

// texts <folder>: checks all words of the game, those of the tables (<folder>/texts) among them, says what is wrong, and
// writes them as the game reads them: <folder>/language/CHS.txt and ENG.txt, <folder>/names/*.bytes, and with
// <folder>/TextRes.yaml the store that scenes and the text bundle bring along.
int main(int argc, char** argv)
{
    if (argc != 2) {
        std::cerr << "texts <folder with the texts of the tables>\n";
        return 2;
    }
    const std::string folder = argv[1];

    AuthoredTexts texts;
    texts.read("content/texts");
    texts.read(folder + "/texts");
    AuthoredNames names;
    names.read();

    std::vector<std::string> faults = texts.faults();
    const auto& attributes = texts.group(TextResGroupEnum::Attribute);
    if (const auto separator = attributes.find(0); separator != attributes.end()) {
        const auto& words = separator->second.words;
        const std::vector<std::string> more = names.faults({words.begin(), words.end()});
        faults.insert(faults.end(), more.begin(), more.end());
    }
    for (const std::string& fault : faults) std::cerr << fault << '\n';
    if (!faults.empty()) return 1;

    bool written = makeFolder(folder + "/language") && names.pack(folder + "/names");
    std::string store = "# Made by tools/texts.\nwith:\n  LanguageString:\n    autoLoadTextFile: true\n    _langArray:\n";
    for (size_t i = 0; i < std::size(AuthoredTexts::LANGUAGES); ++i) {
        const std::string file = "language/" + std::string(AuthoredTexts::LANGUAGES[i].tag);
        written = written && writeFile(folder + '/' + file + ".txt", texts.languageFile(i));
        store += format("      - {{_langType: {0}, _sourceTextFile: {1}}\n", AuthoredTexts::LANGUAGES[i].tag, file);
    }
    return written && writeFile(folder + "/TextRes.yaml", store) ? 0 : 1;
}
