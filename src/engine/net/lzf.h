#pragma once
#include <optional>
#include <string>
#include <string_view>

// Small and quick compression for messages between players: a bare LZF stream, without sizes. Empty stays empty, and
// what cannot be made smaller grows a little.
std::string packLzf(std::string_view bytes);
// None when the stream is damaged or holds more than 1 MB.
std::optional<std::string> unpackLzf(std::string_view stream);
