#pragma once
#include "engine/reflect/value.h"

#include <memory>

// One value of an authored file, with its line: the tree that the file is, before anybody knows what its parts mean.
struct Authored {
    enum class Form : uint8_t { None, Word, List, Map };

    Form form = Form::None;
    bool quoted = false;
    int line = 0;
    int anchor = 0; // the same for all uses of one `&name`; 0 without
    std::string word;
    std::vector<Authored> items;
    struct Member;
    std::vector<Member> members;

    const Authored* member(std::string_view name) const;
    bool is(std::string_view plainWord) const { return form == Form::Word && !quoted && word == plainWord; }
    // Numbers and bools as such when they look like it.
    Value value() const;
};

struct Authored::Member {
    std::string first;
    Authored second;
};

// What is wrong in a file, for its author.
struct Problem {
    std::string file;
    int line = 0;
    std::string text;

    std::string full() const { return file + ":" + std::to_string(line) + ": " + text; }
    bool operator==(const Problem&) const = default;
};

struct AuthoredFile {
    std::string path;
    Authored root;
    std::vector<Problem> problems;

    static std::shared_ptr<const AuthoredFile> read(std::string path, const std::string& text);
};
