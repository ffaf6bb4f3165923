#pragma once
#include "engine/data/json.h"

#include <algorithm>
#include <memory>
#include <vector>

// A value of JSON in memory. Texts point into the text that was read, or into memory of the document.
struct JsonNode {
    Json::Kind kind = Json::Kind::Null;
    Json::NumberType numberType = Json::NumberType::DEFAULT;
    bool isExact = true; // the text of the number has all its digits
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

// The values of one text and their memory, which is freed all at once.
struct JsonDocument : JsonMemory {
    std::string text;         // that was read; escapes are resolved in place
    std::vector<Json> others; // whose values are members here

    template<class T>
    T* take(size_t count)
    {
        size_t size = (sizeof(T) * count + 7) / 8;
        if (size > size_t(m_End - m_Next)) addRoom(size);
        return reinterpret_cast<T*>(std::exchange(m_Next, m_Next + size));
    }
    JsonNode* make(Json::Kind kind)
    {
        JsonNode* node = new (take<JsonNode>(1)) JsonNode;
        node->kind = kind;
        return node;
    }
    // Makes room for more pointers behind those of an object or array.
    void grow(JsonNode& node, size_t more)
    {
        size_t used = node.kind == Json::Kind::Object ? 2 * node.size : node.size;
        if (used + more <= node.room) return;
        node.room = std::max<size_t>(8, 2 * used);
        node.members = std::copy(node.members, node.members + used, take<JsonNode*>(node.room)) - used;
    }
    std::string_view copy(std::string_view from)
    {
        char* to = take<char>(from.size());
        std::copy(from.begin(), from.end(), to);
        return {to, from.size()};
    }

private:
    void addRoom(size_t size)
    {
        // Block sizes that the heap keeps for the next text; larger blocks would be returned to the system.
        size = std::max<size_t>(size, m_Rooms.empty() ? 64 : m_Rooms.size() < 4 ? 1000 : 8000);
        m_Rooms.emplace_back(new uint64_t[size]);
        m_Next = m_Rooms.back().get();
        m_End = m_Next + size;
    }

    uint64_t m_First[8]; // enough for one number or a short text
    uint64_t* m_Next = m_First;
    uint64_t* m_End = std::end(m_First);
    std::vector<std::unique_ptr<uint64_t[]>> m_Rooms;
};

void appendJson(std::string& to, const JsonNode& node);
