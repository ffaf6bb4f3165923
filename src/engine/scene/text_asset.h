#pragma once
#include "engine/object/asset.h"

// A file that is taken as it is: tables, word lists, settings.
class TextAsset : public Asset {
public:
    explicit TextAsset(std::string content) : m_Content(std::move(content)) {}

    // As stored, a mark at the beginning included. For bytes, too: whoever changes them changes a copy.
    const std::string& text() const { return m_Content; }

private:
    std::string m_Content;

    DESCRIBED_ASSET(TextAsset, Asset)
};
