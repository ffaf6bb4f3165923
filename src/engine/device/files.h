#pragma once
#include <optional>
#include <string>
#include <string_view>

// Whole files. Paths are absolute or start at the working folder; text is UTF-8, bytes and line ends stay as they are.

// None when there is no such file or it cannot be read.
std::optional<std::string> readFile(const std::string& path);

// Replaces the file in one step: whoever reads meanwhile, or after a crash, finds the old or the new one, never a part.
// False, with a line in the log, when it cannot be written.
bool writeFile(const std::string& path, std::string_view bytes);

// With all folders above it. True also when it is there already.
bool makeFolder(const std::string& path);
