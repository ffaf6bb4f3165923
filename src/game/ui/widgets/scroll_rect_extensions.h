#pragma once

class UIScrollView;

// Jump to an end of a list, and to its left edge; also right after it was filled.
class ScrollRectExtensions {
public:
    static void ScrollToTop(UIScrollView& list);
    static void ScrollToBottom(UIScrollView& list);
};
