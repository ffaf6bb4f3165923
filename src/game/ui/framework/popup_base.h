#pragma once
#include "engine/object/component.h"

// A request for a popup; each popup has its own kind.
struct PopupInfo {
    virtual ~PopupInfo() = default;
};

// A popup. The PopupPanel of a scene keeps one copy of each and shows it on request.
class PopupBase : public Component {
public:
    // Whether it takes this kind of request, at this moment; else `Display` does nothing.
    virtual bool CanDisplay(const PopupInfo& popupInfo) const;
    virtual void Display(const PopupInfo& popupInfo);
    virtual void Hide();
    virtual bool IsDisplay() const;

private:
    DESCRIBED(PopupBase, Component)
};
