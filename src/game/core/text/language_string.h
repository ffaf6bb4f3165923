#pragma once
#include "engine/object/component.h"
#include "engine/scene/text_asset.h"

class Font;

// All texts of the game in all its languages: for each language its groups, for each group its texts, both by position.
class LanguageString : public Component {
public:
    struct LangStringGroupContent {
        std::string _groupName;
        std::vector<std::string> _textArray;

        const std::string& operator[](size_t textId) const { return _textArray[textId]; }

        DESCRIBED(LangStringGroupContent)
    };

    struct LangStringContent {
        std::string _langType;
        Ref<Font> _font; // for letters that the usual font lacks
        Ref<TextAsset> _sourceTextFile;
        std::vector<LangStringGroupContent> _groupContent;

        const LangStringGroupContent& operator[](size_t group) const { return _groupContent[group]; }
        const LangStringGroupContent* getGroupContent(std::string_view groupName) const;
        int getGroupIndex(std::string_view groupName) const; // the last of that name, or -1

        // Reads a language file: its tag, then "[Group]" headers, each followed by its texts, one a line.
        // An empty file changes nothing and answers false.
        bool LoadFileText(std::string_view text);
        bool LoadFileText(); // from its own file, if it has one
        bool LoadTextLines(const std::vector<std::string>& lines, bool dropLastBlankLine);
        std::vector<std::string> DumpTextLines() const;

        DESCRIBED(LangStringContent)
    };

    // The language of the game, or none.
    const LangStringContent* defLang();
    const LangStringContent* getDefLangContent() { return defLang(); }
    const LangStringContent* operator[](size_t language);
    const LangStringContent* getContent(std::string_view langType);
    int getLangIndex(std::string_view langType); // the last with that tag, or -1
    const LangStringGroupContent* getGroupContent(std::string_view langType, std::string_view groupName);
    const LangStringGroupContent* getDefLangGroupContent(std::string_view groupName);

    void AddLangContent(const LangStringContent* content);
    void ReloadAllSourceTextFile();
    // Makes it the language of the game, if the store has it.
    void ChooseLanguage(std::string_view langType);

    // One text as one line of a language file: line breaks and backslashes are written as \n, \r and \\.
    static std::string ToEscapedString(std::string_view line);
    static std::string FromEscapedString(std::string_view text);
    static std::vector<std::string> SplitFileLine(std::string_view text);

private:
    void loadWhenDue();

    std::vector<LangStringContent> _langArray;
    int _defLangIndex = 0;
    bool autoLoadTextFile = false;
    bool loadTextFileDone = false;

    DESCRIBED(LanguageString, Component)
};
