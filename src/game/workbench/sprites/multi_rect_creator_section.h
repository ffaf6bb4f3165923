#pragma once
#include "engine/ui/image.h"
#include "game/workbench/sprites/rect_transform_value.h"

class MultiRectSpriteInfoCreator;

// One section of a picture that is cut up. It remembers where it lies in the picture and where in the new one.
class MultiRectCreatorSection : public Component {
public:
    struct StateValue {
        RectTransformValue rectTransformValue;
        Rectangle uvRect;    // in fractions of the whole, upwards
        Rectangle pixelRect; // the same in whole pixels

        DESCRIBED(StateValue)
    };

    Ref<UIRect> rectTransform;
    Ref<UIPicture> rawImage;
    bool hasSourceStateValue = false;
    StateValue sourceStateValue;
    bool hasDestStateValue = false;
    StateValue destStateValue;

    // These only work in the matching view.
    void CaptureSourceState();
    void CaptureDestState();

    void CaptureStateValue(MultiRectSpriteInfoCreator& editorRoot, bool isViewingSourceTexture, bool overwrite);
    void UpdateView(MultiRectSpriteInfoCreator& editorRoot); // shows its piece
    void OnViewSourceTexture();                              // an empty frame over the picture
    void OnViewDestTexture();
    // Whether it was moved since its place was stored.
    bool IsStateDirty(bool isViewingSourceTexture) const;

private:
    DESCRIBED(MultiRectCreatorSection, Component)
};
