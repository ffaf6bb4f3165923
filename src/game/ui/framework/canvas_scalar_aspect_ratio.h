#pragma once
#include "engine/ui/scaler.h"

// Fits the game's canvases to the screen: wide screens keep the height, narrow ones the width. It also sets how far a
// finger may slip before a press becomes a drag, by the density of the screen.
class CanvasScalarAspectRatio : public UIScaler {
public:
    static inline bool adjustDragThreshold = true;
    static int suggestDragThreshold(); // pixels

    void Handle() override;

protected:
    void HandleScaleWithScreenSize() override;

private:
    void modifyDragThreshold();

    bool skipAdjustDragThreshold = false; // after the first time on phones, whose density never changes

    DESCRIBED(CanvasScalarAspectRatio, UIScaler)
};
