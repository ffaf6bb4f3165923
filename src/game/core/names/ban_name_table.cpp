/*
 * Keeps banned words in a tree whose nodes hold the stretches that words share, and searches or
 * masks texts with it. Words and texts pass through the same ToNormalizeString, so that they meet
 * in one plain form. Add builds the tree and splits nodes where words part; walk follows a text
 * down the tree, and the searches rest on it. Replace also needs the way back from plain positions
 * to the original text, which the longer ToNormalizeString supplies.
 */
#include "game/core/names/ban_name_table.h"

#include "engine/text/unicode.h"

#include <algorithm>

using Node = BanNameTable::StringNode;

size_t Node::CommonLengthToStr(std::u16string_view word, size_t startPos) const
{
    const std::u16string_view rest = word.substr(startPos);
    return size_t(std::mismatch(portion.begin(), portion.end(), rest.begin(), rest.end()).first - portion.begin());
}

void Node::Add(std::u16string_view word, size_t startPos)
{
    const auto grow = [this, word](size_t from) {
        children[word[from]].reset(new StringNode{std::u16string(word.substr(from)), true, {}});
    };
    const size_t common = CommonLengthToStr(word, startPos);
    const size_t pos = startPos + common;

    if (common < portion.size()) {
        // The word parts from this node partway, so the tail becomes a child that inherits the
        // children and the end mark. With "bad" here, adding "bat" leaves "ba" with the children
        // "d" and "t"; adding "ba" marks this node itself as a word. The tail must be taken before
        // portion is shortened.
        auto rest = std::make_unique<StringNode>(StringNode{portion.substr(common), isName, std::move(children)});
        children.clear();
        children[rest->portion[0]] = std::move(rest);
        portion.resize(common);
        isName = pos == word.size();
        if (!isName) grow(pos);
    } else if (pos == word.size()) {
        isName = true;
    } else if (const auto child = children.find(word[pos]); child != children.end()) {
        child->second->Add(word, pos);
    } else {
        grow(pos);
    }
}

bool Node::CompareForSearch(std::u16string_view word, size_t startPos) const
{
    return word.substr(startPos).starts_with(portion);
}

// Walks along the word for as long as it matches and calls `atNode` with the end of each node on the way.
template<class AtNode>
static void walk(const Node* node, std::u16string_view word, size_t pos, AtNode atNode)
{
    // An empty portion matches at once. The root gets one when two words share no beginning.
    while (node->CompareForSearch(word, pos)) {
        pos += node->portion.size();
        atNode(*node, pos);
        if (pos >= word.size()) return;
        const auto child = node->children.find(word[pos]);
        if (child == node->children.end()) return;
        node = child->second.get();
    }
}

bool Node::Contains(std::u16string_view word, size_t startPos) const
{
    bool contains = false;
    // Each node on the way overwrites the result, so the last one decides.
    walk(this, word, startPos, [&](const Node& node, size_t end) { contains = end == word.size() && node.isName; });
    return contains;
}

bool Node::StartsWithAny(std::u16string_view word, size_t startPos, int& endPos) const
{
    endPos = -1;
    walk(this, word, startPos, [&](const Node& node, size_t end) {
        // Later nodes lie further along, so the longest word wins: with "bad" and "badly" banned,
        // "badly" gives 5 and "badge" gives 3.
        if (node.isName) endPos = int(end);
    });
    return endPos > 0;
}

void BanNameTable::Add(std::string_view word)
{
    const std::u16string plain = ToNormalizeString(word);
    if (m_RootNode)
        m_RootNode->Add(plain, 0);
    else
        m_RootNode.reset(new StringNode{plain, true, {}});
}

bool BanNameTable::Contains(std::string_view word) const
{
    return m_RootNode && m_RootNode->Contains(ToNormalizeString(word), 0);
}

bool BanNameTable::StartsWithAny(std::u16string_view normalizedWord, size_t startPos, int& endPos) const
{
    endPos = -1;
    return m_RootNode && m_RootNode->StartsWithAny(normalizedWord, startPos, endPos);
}

// Whether several whole words make a banned one. Parts of words don't count: nobody who says "up or not" means what
// stands in the middle. Each Chinese character is a word.
static bool spreadsAny(const BanNameTable& table, std::u16string_view text)
{
    // isEdge has one entry more than letters, so that the end of a match can be looked up, too. "b
    // a d" gives "bad" with edges at 0, 1, 2 and 3; "up or not" gives "upornot" with edges at 0,
    // 2, 4 and 7 only.
    std::u16string letters;
    std::vector<bool> isEdge{true}; // of a word: before each letter, and after the last one
    for (const char16_t unit : text) {
        const bool isWord = unit > 127;
        if (unit == u' ' || isWord) isEdge.back() = true;
        if (unit == u' ') continue;
        letters += unit;
        isEdge.push_back(isWord);
    }
    isEdge.back() = true;
    int end;
    for (size_t start = 0; start < letters.size(); ++start)
        if (isEdge[start] && table.StartsWithAny(letters, start, end) && isEdge[size_t(end)]) return true;
    return false;
}

bool BanNameTable::ContainsAny(std::string_view word) const
{
    const std::u16string plain = ToNormalizeString(word);
    int end;
    for (size_t start = 0; start < plain.size(); ++start)
        if (StartsWithAny(plain, start, end)) return true;
    return spreadsAny(*this, plain);
}

std::u16string BanNameTable::ToNormalizeString(std::string_view word) { return toUnits(toLower(toNfkc(word))); }

std::u16string BanNameTable::ToNormalizeString(std::string_view word, std::vector<size_t>& wordPosArray,
                                               std::vector<size_t>& normalizedPosArray)
{
    constexpr size_t LONGEST_PIECE = 8;
    const std::u16string units = toUnits(word);
    const std::u16string plain = ToNormalizeString(word);
    wordPosArray.clear(), normalizedPosArray.clear();

    // The length of the plain form of a piece, if it is found at this position of the whole plain form.
    const auto match = [&](size_t from, size_t length, size_t at) -> std::optional<size_t> {
        const std::u16string piece = ToNormalizeString(fromUnits(std::u16string_view(units).substr(from, length)));
        if (!std::u16string_view(plain).substr(std::min(at, plain.size())).starts_with(piece)) return std::nullopt;
        return piece.size();
    };
    // A letter and its accent become one character, so a piece may only end where the next one matches, too.
    const auto beginsWell = [&](size_t from, size_t at) {
        for (size_t length = 1; length <= LONGEST_PIECE && from + length <= units.size(); ++length)
            if (match(from, length, at)) return true;
        return from == units.size();
    };

    // Pairs the shortest piece that fits with its plain form. The one-unit ligature of f and i
    // becomes two units, so it records the ends 1 and 2; an e with a separate acute accent is two
    // units that become one, so it records 2 and 1.
    for (size_t s = 0, t = 0; s < units.size();) {
        size_t taken = 0, made = 0;
        for (size_t length = 1; length <= LONGEST_PIECE && s + length <= units.size() && !taken; ++length) {
            const std::optional<size_t> size = match(s, length, t);
            if (size && beginsWell(s + length, t + *size)) taken = length, made = *size;
        }
        // Without a match, one unit is paired with one plain unit, or with none once the plain
        // form is used up. So s grows in each round and the loop ends.
        if (made == 0) taken = 1, made = t < plain.size() ? 1 : 0;
        s += taken, t += made;
        wordPosArray.push_back(s);
        normalizedPosArray.push_back(t);
    }
    return plain;
}

std::string BanNameTable::Replace(std::string_view word, char16_t replaceChar) const
{
    if (!m_RootNode) return std::string(word);

    // Composing first turns a letter and its separate accent into one unit where Unicode has one,
    // so a single sign masks it.
    const std::string composed = toNfc(word);
    const std::u16string units = toUnits(composed);
    std::vector<size_t> ends, plainEnds;
    const std::u16string plain = ToNormalizeString(composed, ends, plainEnds);

    std::u16string masked;
    bool found = false;
    size_t last = 0;
    for (size_t pos = 0, piece = 0; pos < plain.size();) {
        int end;
        const bool banned = StartsWithAny(plain, pos, end);
        found |= banned;
        pos = banned ? size_t(end) : pos + 1;
        while (piece < plainEnds.size() && plainEnds[piece] < pos) ++piece;
        // The cut is the end of the source piece that reaches pos. With "fi" banned, the ligature
        // followed by x has the plain form "fix": the match ends at 2, the first piece ends at
        // source unit 1, and one sign is written before x is copied.
        const size_t cut = piece < ends.size() ? ends[piece] : units.size();
        if (banned)
            masked.append(cut - last, replaceChar);
        else
            masked.append(units, last, cut - last);
        last = cut;
    }
    // Without a find the caller gets the text as it was passed, not the composed one.
    return found ? fromUnits(masked) : std::string(word);
}
