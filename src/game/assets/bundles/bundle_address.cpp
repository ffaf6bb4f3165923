/*
 * Turns bundle names into flat file names and joins these, or a further piece of query, to the
 * address of a location.
 */
#include "game/assets/bundles/bundle_address.h"

#include "engine/net/address.h"

#include <algorithm>

std::string FormatWWWUrl(std::string_view prefix, std::string_view fileName)
{
    return resolveAddress(prefix, fileName);
}

std::string FormatWWWUrlQuery(std::string_view address, std::string_view key, std::string_view value)
{
    // With no '#', find gives npos, the largest size_t, so the minimum is the whole length.
    // Otherwise the new piece goes before the fragment: key v and value 2 turn "a?x=1#f" into
    // "a?x=1&v=2#f".
    const size_t end = std::min(address.find('#'), address.size());
    std::string all(address.substr(0, end));
    all += address.find('?') == address.npos ? '?' : '&';
    all.append(key).append("=").append(escapeAddress(value)).append(address.substr(end));
    return all;
}

static std::string fileName(std::string_view bundleName, std::string_view ending)
{
    std::string name(bundleName);
    std::replace(name.begin(), name.end(), '/', '-');
    return name.append(ending);
}

std::string GetFileInfoFileName() { return "ABManifest.csv"; }
std::string GetAssetBundleFileName(std::string_view bundleName) { return fileName(bundleName, ".bytes"); }
std::string GetPerBundleManifestFileName(std::string_view bundleName) { return fileName(bundleName, ".manifest"); }
