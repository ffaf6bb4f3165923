/*
 * Reads YAML into a tree of Authored values and gathers problems instead of throwing them.
 * AuthoredFile::read() checks the characters, then lets yaml-cpp send its events to TreeMaker,
 * which keeps begun lists and maps on a stack and hands each finished value to its parent through
 * take(). Authored::value() later turns the tree into plain values.
 */
#include "engine/scene/authored.h"

#include "engine/text/number.h"
#include "engine/text/unicode.h"

#include <sstream>
#include <yaml-cpp/eventhandler.h>
#include <yaml-cpp/yaml.h>

const Authored* Authored::member(std::string_view name) const
{
    for (const auto& [key, value] : members)
        if (key == name) return &value;
    return nullptr;
}

static Value valueOf(const Authored& authored)
{
    const std::string& word = authored.word;
    // Quotes keep a word a text: "12" stays a word, while a bare 12 becomes a number.
    if (authored.quoted) return {word};
    if (word == "true") return {true};
    if (word == "false") return {false};
    // Whole numbers are tried first, so 12 does not become a real one.
    if (auto whole = readNumber<int64_t>(word)) return {*whole};
    if (auto real = readNumber<double>(word)) return {*real};
    return {word};
}

Value Authored::value() const
{
    switch (form) {
    case Form::None: return {};
    case Form::Word: return valueOf(*this);
    case Form::List: {
        Value::List list;
        for (const Authored& item : items) list.push_back(item.value());
        return {std::move(list)};
    }
    case Form::Map: {
        Value::Map map;
        for (const auto& [key, value] : members) map.emplace_back(key, value.value());
        return {std::move(map)};
    }
    }
    return {};
}

namespace {
// m_Open holds the lists and maps that have begun but not ended, the outermost first. When it is
// empty, the next finished value is the root.
class TreeMaker : public YAML::EventHandler {
public:
    explicit TreeMaker(AuthoredFile& file) : m_File(file) {}

    void OnDocumentStart(const YAML::Mark&) override {}
    void OnDocumentEnd() override {}
    void OnNull(const YAML::Mark& mark, YAML::anchor_t anchor) override
    {
        take(make(Authored::Form::None, mark, anchor));
    }
    // An alias is a full copy of the anchored value and keeps its anchor number, by which uses of
    // the same name can be recognized. Inside a list it also keeps the line of the original.
    void OnAlias(const YAML::Mark&, YAML::anchor_t anchor) override { take(Authored(m_Anchored[anchor])); }
    void OnScalar(const YAML::Mark& mark, const std::string& tag, YAML::anchor_t anchor,
                  const std::string& word) override
    {
        Authored made = make(Authored::Form::Word, mark, anchor);
        // yaml-cpp gives quoted scalars the tag "!" and plain ones "?".
        made.quoted = tag == "!";
        made.word = word;
        if (!made.quoted && (word.empty() || word == "~")) made.form = Authored::Form::None;
        take(std::move(made));
    }
    void OnSequenceStart(const YAML::Mark& mark, const std::string&, YAML::anchor_t anchor,
                         YAML::EmitterStyle::value) override
    {
        m_Open.push_back({make(Authored::Form::List, mark, anchor)});
    }
    void OnSequenceEnd() override { close(); }
    void OnMapStart(const YAML::Mark& mark, const std::string&, YAML::anchor_t anchor,
                    YAML::EmitterStyle::value) override
    {
        m_Open.push_back({make(Authored::Form::Map, mark, anchor)});
    }
    void OnMapEnd() override { close(); }

private:
    struct Open {
        Authored value;
        std::string key = {};
        int keyLine = 0;
        bool hasKey = false;
    };

    static Authored make(Authored::Form form, const YAML::Mark& mark, YAML::anchor_t anchor)
    {
        Authored made;
        made.form = form;
        // yaml-cpp counts lines from 0.
        made.line = mark.line + 1;
        made.anchor = int(anchor);
        return made;
    }
    // The value must leave the stack first, because take() puts it into whatever is on top: now
    // its parent.
    void close()
    {
        Authored value = std::move(m_Open.back().value);
        m_Open.pop_back();
        take(std::move(value));
    }
    void take(Authored value)
    {
        // Stored before the value is moved away below, so that later aliases find it complete.
        if (value.anchor) m_Anchored[size_t(value.anchor)] = value;
        if (m_Open.empty()) {
            m_File.root = std::move(value);
            return;
        }
        Open& open = m_Open.back();
        if (open.value.form == Authored::Form::List) {
            open.value.items.push_back(std::move(value));
        } else if (!open.hasKey) {
            // In a map the events alternate between key and value, and hasKey tells whose turn it
            // is. After a complaint reading goes on, so that more problems can be found. Of a key
            // that stands twice both members stay: member() finds the first, value() passes on
            // both.
            if (value.form != Authored::Form::Word) complain(value.line, "a key must be a word");
            if (open.value.member(value.word)) complain(value.line, "\"" + value.word + "\" stands here twice");
            open.key = std::move(value.word);
            open.keyLine = value.line;
            open.hasKey = true;
        } else {
            // A value without a line of its own, and one that begins below its key, is looked for at the key.
            value.line = open.keyLine;
            open.value.members.emplace_back(std::move(open.key), std::move(value));
            open.hasKey = false;
        }
    }
    void complain(int line, std::string text) { m_File.problems.push_back({m_File.path, line, std::move(text)}); }

    AuthoredFile& m_File;
    std::vector<Open> m_Open;
    std::map<size_t, Authored> m_Anchored;
};
}

std::shared_ptr<const AuthoredFile> AuthoredFile::read(std::string path, const std::string& text)
{
    auto file = std::make_shared<AuthoredFile>();
    file->path = std::move(path);
    for (std::string_view rest = text; !rest.empty();)
        if (takeCharacter(rest) == 0xFFFD) { // some editors save Chinese in a form of their own
            const auto line = 1 + std::count(text.begin(), text.end() - long(rest.size()), '\n');
            file->problems.push_back({file->path, int(line), "this is not saved as UTF-8"});
            break;
        }
    try {
        std::istringstream stream(text);
        YAML::Parser parser(stream);
        TreeMaker maker(*file);
        // Reads one document; what follows a second "---" is ignored. With no document the root
        // stays without a value.
        parser.HandleNextDocument(maker);
    } catch (const YAML::Exception& error) {
        // The parser's own message hardly tells an author about tabs. The breaks up to the tab,
        // its own included, equal its line counted from 0, as in the mark: a tab that begins the
        // third line gives 2. Only the first line that begins with a tab is compared.
        const size_t tab = text.find("\n\t");
        const bool isTab =
            tab != std::string::npos && std::count(text.begin(), text.begin() + long(tab) + 1, '\n') == error.mark.line;
        file->problems.push_back(
            {file->path, error.mark.line + 1, isTab ? "a tab stands here: lines are moved in with blanks" : error.msg});
    }
    return file;
}
