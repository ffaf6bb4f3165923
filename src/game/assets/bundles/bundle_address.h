#pragma once
#include <string>
#include <string_view>

// Addresses of the files of a location, whose own address ends in "/".
std::string FormatWWWUrl(std::string_view prefix, std::string_view fileName);
// With one more piece of the query, whose value is escaped.
std::string FormatWWWUrlQuery(std::string_view address, std::string_view key, std::string_view value);

std::string GetFileInfoFileName();
std::string GetAssetBundleFileName(std::string_view bundleName);       // "units-heron.bytes" for units/heron
std::string GetPerBundleManifestFileName(std::string_view bundleName); // "units-heron.manifest"
