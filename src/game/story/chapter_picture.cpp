/*
 * Shows a chapter's picture, tinted for night; an id without one keeps the former picture.
 */
#include "game/story/chapter_picture.h"

DESCRIBE(ChapterPicture) { FIELDS(m_Places); }

void ChapterPicture::ShowChapter(int chapterNameId, bool isNight)
{
    const size_t place = size_t(chapterNameId - 1);
    if (place < m_Places.size()) Show(m_Places[place]);
    setColor(isNight ? Color{0.42f, 0.46f, 0.7f, 1} : Color{});
}
