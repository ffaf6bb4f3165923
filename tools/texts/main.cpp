#include "game/core/text/authored_texts.h"

#include "engine/device/files.h"

#include <iostream>

// texts             checks the words in content/texts and says what is wrong with them
// texts <folder>    writes the language files CHS.txt and ENG.txt there as well
int main(int argc, char** argv)
{
    AuthoredTexts texts;
    texts.read();
    const std::vector<std::string> faults = texts.faults();
    for (const std::string& fault : faults) std::cerr << fault << '\n';
    if (argc > 1 && makeFolder(argv[1])) {
        for (size_t i = 0; i < std::size(AuthoredTexts::LANGUAGES); ++i)
            if (!writeFile(std::string(argv[1]) + '/' + std::string(AuthoredTexts::LANGUAGES[i].tag) + ".txt", texts.languageFile(i))) return 1;
    }
    return faults.empty() ? 0 : 1;
}
