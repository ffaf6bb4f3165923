#pragma once
#include "game/ui/framework/record_picture.h"

// The place of a chapter, by day or by night.
class ChapterPicture : public RecordPicture {
public:
    void ShowChapter(int chapterNameId, bool isNight);

private:
    std::vector<DynLoadedInlineTexture2D> m_Places; // the first chapter first

    DESCRIBED(ChapterPicture, RecordPicture)
};
