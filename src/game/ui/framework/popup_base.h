#pragma once
#include "engine/object/component.h"

// What a popup is asked to show; each popup has its own kind of request.
struct PopupInfo {
    virtual ~PopupInfo() = default;
};

// A popup that the host of its scene keeps ready and shows on request.
class PopupBase : public Component {
public:
    // Most take one kind of request; `Display` does nothing with another one.
    virtual bool CanDisplay(const PopupInfo& popupInfo) const;
    virtual void Display(const PopupInfo& popupInfo);
    virtual void Hide();
    virtual bool IsDisplay() const;

private:
    DESCRIBED(PopupBase, Component)
};
