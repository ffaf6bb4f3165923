/*
 * Holds two placements of one section, one over the source texture and one in the new picture, and
 * moves its rect to the matching one when the view changes. A capture stores the rect together
 * with its place in fractions and pixels, which the creator works out from the world corners. A
 * source capture also decides which piece of the texture rawImage shows.
 */
#include "game/workbench/sprites/multi_rect_creator_section.h"
#include "engine/ui/rect.h"
#include "game/workbench/sprites/multi_rect_sprite_info_creator.h"

DESCRIBE(MultiRectCreatorSection)
{
    FIELDS(rectTransform, rawImage);
    OPTIONAL_FIELDS(hasSourceStateValue, sourceStateValue, hasDestStateValue, destStateValue);
    OPERATIONS(CaptureSourceState, CaptureDestState);
}
DESCRIBE_AS(MultiRectCreatorSection::StateValue, "SectionStateValue", __COUNTER__)
{
    FIELDS(rectTransformValue, uvRect, pixelRect);
}

void MultiRectCreatorSection::CaptureSourceState()
{
    // The creator is looked up on the root of the scene. Without one, or in the other view, the
    // call does nothing.
    auto* creator = object().root().get<MultiRectSpriteInfoCreator>();
    if (creator && creator->IsViewingSourceTexture()) CaptureStateValue(*creator, true, true);
}

void MultiRectCreatorSection::CaptureDestState()
{
    auto* creator = object().root().get<MultiRectSpriteInfoCreator>();
    if (creator && creator->IsViewingDestTexture()) CaptureStateValue(*creator, false, true);
}

// Rounds each of the four values by itself. With a width of 101, x = 0.25 gives 25.25 and so 25,
// and a width of 0.5 gives 50.5 and so 50, as halves go to the even number by default.
static Rectangle toPixels(const Rectangle& part, int width, int height)
{
    return {std::nearbyint(part.x * float(width)), std::nearbyint(part.y * float(height)),
            std::nearbyint(part.width * float(width)), std::nearbyint(part.height * float(height))};
}

void MultiRectCreatorSection::CaptureStateValue(MultiRectSpriteInfoCreator& editorRoot, bool isViewingSourceTexture,
                                                bool overwrite)
{
    bool& isThere = isViewingSourceTexture ? hasSourceStateValue : hasDestStateValue;
    // Without overwrite a stored place stays untouched, and the shown piece isn't refreshed
    // either.
    if (isThere && !overwrite) return;
    isThere = true;
    // The creator rounds by the size of the view it is showing now, so isViewingSourceTexture must
    // agree with that view.
    const Rectangle part = editorRoot.cornersToUVRect(rectTransform->worldCorners());
    const Rectangle pixels = isViewingSourceTexture
                                 ? toPixels(part, editorRoot.sourceWidth(), editorRoot.sourceHeight())
                                 : toPixels(part, editorRoot.destWidth, editorRoot.destHeight);
    StateValue& state = isViewingSourceTexture ? sourceStateValue : destStateValue;
    state = {RectTransformValue(*rectTransform), part, pixels};
    if (isViewingSourceTexture) UpdateView(editorRoot);
}

void MultiRectCreatorSection::UpdateView(MultiRectSpriteInfoCreator& editorRoot)
{
    rawImage->setTexture(editorRoot.sourceTexture);
    if (!hasSourceStateValue) return;
    // A copy, so that the widening below reaches only the shown picture and never the stored
    // fractions.
    Rectangle part = sourceStateValue.uvRect;
    if (const Ref<Texture>& texture = rawImage->texture()) {
        const Rectangle pixels = toPixels(part, texture->width(), texture->height());
        // The fractions are what is kept, and the pixels follow the texture: a width of 0.25 is
        // 100 pixels of 400, but 50 once the texture is 200 wide.
        sourceStateValue.pixelRect = pixels;
        // The middle of an odd length lies within a pixel, and its last one would be lost.
        if (int(pixels.width) % 2) part.width += 0.5001f / float(texture->width());
        if (int(pixels.height) % 2) part.height += 0.5001f / float(texture->height());
    }
    rawImage->setPlace(part);
}

void MultiRectCreatorSection::OnViewSourceTexture()
{
    // A section without a stored place stays where the other view left it.
    if (hasSourceStateValue) sourceStateValue.rectTransformValue.restoreValue(*rectTransform);
    rawImage->setEnabled(false);
}

void MultiRectCreatorSection::OnViewDestTexture()
{
    if (hasDestStateValue) destStateValue.rectTransformValue.restoreValue(*rectTransform);
    rawImage->setEnabled(true);
}

bool MultiRectCreatorSection::IsStateDirty(bool isViewingSourceTexture) const
{
    // A place that was never stored counts as changed.
    if (!(isViewingSourceTexture ? hasSourceStateValue : hasDestStateValue)) return true;
    const StateValue& state = isViewingSourceTexture ? sourceStateValue : destStateValue;
    return !state.rectTransformValue.Equals(RectTransformValue(*rectTransform));
}
