#pragma once
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

// Words that no name, message or guild may hold, as a tree of their common beginnings. Texts are searched in a plain
// form, so that wide and capital letters do not hide a word. Positions count UTF-16 units.
class BanNameTable {
public:
    struct StringNode {
        std::u16string portion;                                   // what this node adds to the path from the root
        bool isName = false;                                      // a word ends here
        std::map<char16_t, std::unique_ptr<StringNode>> children; // by the first unit of their portion

        void Add(std::u16string_view word, size_t startPos);
        size_t CommonLengthToStr(std::u16string_view word, size_t startPos) const;
        bool CompareForSearch(std::u16string_view word, size_t startPos) const;
        bool Contains(std::u16string_view word, size_t startPos) const;
        bool StartsWithAny(std::u16string_view word, size_t startPos, int& endPos) const;
    };

    void Add(std::string_view word);
    bool Contains(std::string_view word) const;    // the whole text is a banned word
    bool ContainsAny(std::string_view word) const; // one stands anywhere in it, also as "b a d"
    // The end of the longest banned word that begins at the position; -1 and false when there is none.
    bool StartsWithAny(std::u16string_view normalizedWord, size_t startPos, int& endPos) const;
    // Replaces each character of banned words by this one.
    std::string Replace(std::string_view word, char16_t replaceChar) const;

    static std::u16string ToNormalizeString(std::string_view word);
    // Also returns where each piece of the text ends, and where its plain form ends.
    static std::u16string ToNormalizeString(std::string_view word, std::vector<size_t>& wordPosArray,
                                            std::vector<size_t>& normalizedPosArray);

    const StringNode* rootNode() const { return m_RootNode.get(); }

private:
    std::unique_ptr<StringNode> m_RootNode;
};
