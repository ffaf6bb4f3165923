#include "engine/device/files.h"
#include "game/core/names/authored_names.h"
#include "game/core/text/authored_texts.h"

#include <iostream>
#include <opencc/opencc.h>

// Words that the converter takes for others, and the quotation marks of traditional texts.
static constexpr std::pair<std::string_view, std::string_view> TRADITIONAL[] = {
    {"巖", "岩"},         {"鍾", "鐘"},         {"沒幹", "沒乾"},     {"補籤", "補簽"}, {"籤滿", "簽滿"},
    {"公會里", "公會裡"}, {"正好克", "正好剋"}, {"半的面", "半的麵"}, {"菸囪", "煙囪"}, {"揹包", "背包"},
    {"迴歸", "回歸"},     {"念出", "唸出"},     {"“", "「"},          {"”", "」"},
};

// The file of each language, by its tag. Traditional characters need no writer: they are made of the simplified ones,
// word by word, since one of these may stand for several.
static std::map<std::string, std::string> languageFiles(const AuthoredTexts& texts)
{
    std::map<std::string, std::string> files;
    for (size_t i = 0; i < std::size(AuthoredTexts::LANGUAGES); ++i)
        files[std::string(AuthoredTexts::LANGUAGES[i].tag)] = texts.languageFile(i);
    const std::string& simplified = files.at("CHS");
    std::string& traditional = files["CHT"];
    traditional = "CHT" + opencc::SimpleConverter("s2tw.json").Convert(simplified.substr(simplified.find('\n')));
    for (const auto& [mistaken, right] : TRADITIONAL)
        for (size_t place; (place = traditional.find(mistaken)) != std::string::npos;)
            traditional.replace(place, mistaken.size(), right);
    return files;
}

// A store of all texts with its language files. Two packs need one each, and packs share no files.
static bool writeStore(const std::map<std::string, std::string>& files, const std::string& folder,
                       const std::string& name, const std::string& languages)
{
    bool written = makeFolder(folder + '/' + languages);
    std::string store =
        "# Made by tools/texts.\nwith:\n  LanguageString:\n    autoLoadTextFile: true\n    _langArray:\n";
    for (const auto& [tag, words] : files) {
        const std::string file = languages + '/' + tag;
        written = written && writeFile(folder + '/' + file + ".txt", words);
        store += "      - {_langType: " + tag + ", _sourceTextFile: " + file + "}\n";
    }
    return written && writeFile(folder + '/' + name + ".yaml", store);
}

// texts <folder>: checks all words of the game, those of the tables (<folder>/texts) among them, says what is wrong,
// and writes them as the game reads them: TextRes for the text bundle, TextResStart for what comes with the program,
// and the scrambled lists of names.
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

    const auto files = languageFiles(texts);
    const bool written = names.pack(folder + "/names") && writeStore(files, folder, "TextRes", "language") &&
                         writeStore(files, folder, "TextResStart", "language/start");
    return written ? 0 : 1;
}
