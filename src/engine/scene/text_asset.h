#pragma once
#include "engine/scene/asset_kind.h"

// A file that is taken as it is: tables, word lists, settings.
class TextAsset : public Asset {
public:
    explicit TextAsset(AssetBytes content) : m_Content(std::move(content)) {}

    // As stored, a mark at the beginning included. For bytes, too: whoever changes them changes a copy.
    std::string_view text() const { return m_Content; }

private:
    AssetBytes m_Content;

    DESCRIBED_ASSET(TextAsset, Asset)
};
