#include "game/ui/widgets/scroll_rect_extensions.h"

#include "engine/ui/scroll_view.h"

// A written position holds until something moves the list, whatever is still being added to it.
void ScrollRectExtensions::ScrollToTop(UIScrollView& list) { list.setPosition({0, 1}); }
void ScrollRectExtensions::ScrollToBottom(UIScrollView& list) { list.setPosition({0, 0}); }
