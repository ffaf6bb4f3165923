#pragma once
#include "engine/object/component.h"
#include "game/account/server_status_data.h"

class UIButton;
class UILabel;
class UIScrollView;

// The news board: a page for each of the news that the server sent. Made visible, it shows the first one.
class NewsPanel : public Component {
public:
    // Whether there are news and the hub has not shown them since the program started. That they were to be seen before
    // the sign-in does not count.
    bool CanDisplay() const;
    void Display();
    void Hide();
    bool IsDisplay() const;

    // Bound to the buttons.
    void OnButtonLeft();
    void OnButtonRight();

protected:
    void enabled() override;

private:
    struct NewsContentUI {
        NewsContent m_NewsContent;
        Ref<SceneObject> m_UI;
    };

    void InitNewsContent();
    Ref<SceneObject> MakePart(const NewsContent& part);
    void UpdateNewsContent(int index);
    static void HandleLink(const std::string& text);

    Ref<UIScrollView> m_NewsContentScroll;
    Ref<UIButton> m_BtnPrefab;
    Ref<UILabel> m_TextPrefab, m_HyperLinkPrefab;
    Ref<SceneObject> m_LeftButton, m_RightButton;
    int m_NewsIndex = 0;
    std::vector<std::vector<NewsContentUI>> m_NewsContentListArray; // by page; made once

    DESCRIBED(NewsPanel, Component)
};
