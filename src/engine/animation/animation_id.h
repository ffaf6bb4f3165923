#pragma once
#include <concepts>
#include <cstdint>
#include <string>
#include <string_view>

// The name of a parameter or state as a number, for code that uses it often:
//
//     static constexpr uint32_t ACTION = AnimationId("action").value;
//     animator->setInt(ACTION, 5);
struct AnimationId {
    uint32_t value = 0; // 0: no name

    constexpr AnimationId() = default;
    constexpr AnimationId(std::unsigned_integral auto id) : value(uint32_t(id)) {}
    constexpr AnimationId(std::string_view name) : value(2166136261u)
    {
        for (char letter : name) value = (value ^ uint8_t(letter)) * 16777619u;
    }
    constexpr AnimationId(const char* name) : AnimationId(std::string_view(name)) {}
    AnimationId(const std::string& name) : AnimationId(std::string_view(name)) {}

    bool operator==(const AnimationId&) const = default;
};
