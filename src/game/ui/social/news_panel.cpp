/*
 * Shows the news one page at a time. On first opening with news at hand, copies of three patterns
 * are built for every page and kept; from then on, turning a page just switches copies off and on.
 * m_NewsIndex names the page whose parts are on, and UpdateNewsContent alone changes it.
 */
#include "game/ui/social/news_panel.h"

#include "engine/device/device.h"
#include "engine/object/static.h"
#include "engine/render/texture.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "engine/ui/rect.h"
#include "engine/ui/scroll_view.h"
#include "game/account/social/news_state.h"
#include "game/ui/framework/ui_fade_panel.h"

DESCRIBE(NewsPanel)
{
    FIELDS(m_NewsContentScroll, m_BtnPrefab, m_TextPrefab, m_HyperLinkPrefab, m_LeftButton, m_RightButton);
    OPERATIONS(Hide, OnButtonLeft, OnButtonRight);
}

// Outlives the panel and its scene, so Display marks the news as shown for the rest of the
// program's run.
static Static<bool> m_IsDisplayed{false};

bool NewsPanel::CanDisplay() const { return !m_IsDisplayed && !NewsState::I()->NewsDataFormattedList.empty(); }

void NewsPanel::Display()
{
    object().need<UIPopupFadePanel>()->FadeInPanel();
    m_IsDisplayed = true;
}

void NewsPanel::Hide() { object().need<UIPopupFadePanel>()->FadeOutPanel(); }
bool NewsPanel::IsDisplay() const { return object().isActive(); }

void NewsPanel::enabled()
{
    // The patterns go off before anything is copied: the copies must start hidden, because
    // UpdateNewsContent hides just the page it leaves.
    for (SceneObject* part : {&m_BtnPrefab->object(), &m_TextPrefab->object(), &m_HyperLinkPrefab->object()})
        part->setOn(false);
    // If there was no news yet, the array is still empty and the next opening tries again.
    if (m_NewsContentListArray.empty()) InitNewsContent();
    UpdateNewsContent(0);
}

void NewsPanel::InitNewsContent()
{
    for (const NewsDataFormatted& news : NewsState::I()->NewsDataFormattedList) {
        // The page is added even if none of its parts can be made, so page numbers match those of
        // the news.
        std::vector<NewsContentUI>& page = m_NewsContentListArray.emplace_back();
        for (const NewsContent& part : news.NewsContentList)
            if (Ref<SceneObject> made = MakePart(part)) page.push_back({part, made});
    }
}

Ref<SceneObject> NewsPanel::MakePart(const NewsContent& part)
{
    if (part.Type != NewsContentEnum::Image) {
        UILabel& pattern = part.Type == NewsContentEnum::Text ? *m_TextPrefab : *m_HyperLinkPrefab;
        UILabel& text = SceneObject::copy(pattern, *pattern.object().parent());
        text.setText(part.Text);
        return &text.object();
    }
    if (!part.Image) return {};
    UIButton& picture = SceneObject::copy(*m_BtnPrefab, *m_BtnPrefab->object().parent());
    UIPicture& shown = *picture.object().getBelow<UIPicture>().front();
    shown.setTexture(part.Image);
    // As large as it was made, or as the board is wide.
    const Vector2 made(part.Image->width(), part.Image->height());
    const float room = UIRect::of(m_NewsContentScroll->object())->width();
    // Shrinks but never enlarges: on a board 600 wide, 800 x 400 becomes 600 x 300, while 300 x
    // 200 stays.
    shown.rect().setSize(made * std::min(1.0f, room / made.x));
    // The layout goes by the button, so the button takes over the height of the scaled picture.
    UIRect::of(picture.object())->setPreferredSize({-1, shown.rect().height()});
    // The text is copied into the handler, as the news it comes from may be gone by the time of
    // the click.
    picture.onClick->add(this, [text = part.Text] { HandleLink(text); });
    return &picture.object();
}

void NewsPanel::UpdateNewsContent(int index)
{
    const int pages = int(m_NewsContentListArray.size());
    // Set before the return below, so that both buttons are hidden when there are no pages.
    m_RightButton->setOn(index < pages - 1);
    m_LeftButton->setOn(index != 0);
    if (pages == 0) return;
    // Hide first, then show: on reopening at the first page both loops may run over the same
    // parts, which must end up on.
    for (const NewsContentUI& part : m_NewsContentListArray[m_NewsIndex]) part.m_UI->setOn(false);
    for (const NewsContentUI& part : m_NewsContentListArray[index]) part.m_UI->setOn(true);
    m_NewsIndex = index;
    m_NewsContentScroll->setPosition({0, 1});
}

void NewsPanel::OnButtonLeft()
{
    if (m_NewsIndex > 0) UpdateNewsContent(m_NewsIndex - 1);
}

void NewsPanel::OnButtonRight()
{
    // Without the cast, the unsigned size of an empty list minus 1 would be a huge number.
    if (m_NewsIndex < int(m_NewsContentListArray.size()) - 1) UpdateNewsContent(m_NewsIndex + 1);
}

void NewsPanel::HandleLink(const std::string& text)
{
    // A picture's text may be an ordinary caption; a click on it then does nothing.
    if (text.starts_with("http://") || text.starts_with("https://")) device().openAddress(text);
}
