#pragma once
#include "engine/data/json.h"

// How a value of JSON lies in memory. Texts are parts of the text that was read, or of memory beside it.
struct JsonNode {
    Json::Kind kind = Json::Kind::Null;
    Json::NumberType numberType = Json::NumberType::DEFAULT;
    bool isExact = true; // whether the text of a number says all of it
    bool flag = false;
    uint32_t size = 0; // bytes of the text, or members
    union {
        const char* text = nullptr;
        JsonNode** members; // in an object each has its key, a text, before it
    };
    union {
        double number = 0;
        size_t room; // for members
    };

    std::string_view view() const { return {text, size}; }
    std::string_view key(size_t place) const { return members[2 * place]->view(); }
    JsonNode* member(size_t place) const { return members[kind == Json::Kind::Object ? 2 * place + 1 : place]; }
    bool isScalar() const { return kind != Json::Kind::Object && kind != Json::Kind::Array; }
    // As Json::text().
    std::string_view scalar() const { return isScalar() && kind != Json::Kind::Null ? view() : std::string_view(); }
};

void appendJson(std::string& to, const JsonNode& node);
