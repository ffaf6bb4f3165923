/*
 * Runs the editor in which sections are placed over a source texture, captured, arranged in a new
 * picture, captured again and exported as pairs of pixel rectangles. The current view isn't stored
 * anywhere: it follows from which of the two picture objects is active, and captures and dirty
 * checks ask for it. modeImageSize is given the size of the shown picture, and section corners are
 * measured against it. The sections are looked up below sectionGroupParent at each use, so there
 * is no list to keep in step.
 */
#include "game/workbench/sprites/multi_rect_sprite_info_creator.h"
#include "engine/ui/rect.h"

DESCRIBE(MultiRectSpriteInfoCreator)
{
    FIELDS(sourceSectionPrefab, destWidth, destHeight, modeImageSize, sourceRawImage, destRectTransform,
           sectionGroupParent);
    OPTIONAL_FIELDS(sourceTexture, destSpriteInfo, destRectFile, destTextureBackground, destTexture, zoomScaler);
    OPERATIONS(ViewSourceTexture, ViewDestTexture, OnSourceTextureChange, OnDestSizeChanged, CreateSourceSection,
               CaptureNewSectionSourceState, CaptureSectionSourceState, CaptureNewSectionDestState,
               CaptureSectionDestState, ExportDestSpriteInfo);
}

// ---- what is looked at

bool MultiRectSpriteInfoCreator::IsViewingSourceTexture() const { return sourceRawImage->object().isActive(); }
bool MultiRectSpriteInfoCreator::IsViewingDestTexture() const { return destRectTransform->object().isActive(); }

void MultiRectSpriteInfoCreator::setBaseSize(int width, int height)
{
    modeImageSize->setSize({float(width), float(height)});
}

void MultiRectSpriteInfoCreator::ViewSourceTexture()
{
    // The other view goes off first, so that the two don't count as shown at the same time.
    destRectTransform->object().setOn(false);
    sourceRawImage->object().setOn(true);
    // Without a texture the size would be 0 by 0, so the previous one stays.
    if (sourceTexture) setBaseSize(sourceWidth(), sourceHeight());
    for (MultiRectCreatorSection* section : sections()) section->OnViewSourceTexture();
}

void MultiRectSpriteInfoCreator::ViewDestTexture()
{
    sourceRawImage->object().setOn(false);
    destRectTransform->object().setOn(true);
    setBaseSize(destWidth, destHeight);
    for (MultiRectCreatorSection* section : sections()) section->OnViewDestTexture();
}

// Has to be called after sourceTexture is assigned, as the field itself tells nobody. UpdateView
// then gives each section the new texture and works out stored source pixels anew for its size.
void MultiRectSpriteInfoCreator::OnSourceTextureChange()
{
    sourceRawImage->setTexture(sourceTexture);
    sourceRawImage->setEnabled(true);
    if (IsViewingSourceTexture() && sourceTexture) setBaseSize(sourceWidth(), sourceHeight());
    for (MultiRectCreatorSection* section : sections()) section->UpdateView(*this);
}

void MultiRectSpriteInfoCreator::OnDestSizeChanged()
{
    // Changes only the frame. Stored dest places keep their pixels until they are captured again
    // with overwrite.
    destRectTransform->setSize({float(destWidth), float(destHeight)});
    if (IsViewingDestTexture()) setBaseSize(destWidth, destHeight);
}

float MultiRectSpriteInfoCreator::ZoomScale() const { return zoomScaler ? zoomScaler->factor : 1; }

void MultiRectSpriteInfoCreator::setZoomScale(float scale)
{
    if (zoomScaler) zoomScaler->factor = scale;
}

// ---- sections

std::vector<MultiRectCreatorSection*> MultiRectSpriteInfoCreator::sections() const
{
    return sectionGroupParent->getBelow<MultiRectCreatorSection>(false);
}

void MultiRectSpriteInfoCreator::CreateSourceSection()
{
    SceneObject& section = SceneObject::copy(sourceSectionPrefab->object(), *sectionGroupParent);
    section.setName("Section");
    // Switches the copy on whatever state the prefab is in.
    section.setOn(true);
}

void MultiRectSpriteInfoCreator::CaptureNewSectionSourceState()
{
    if (IsViewingSourceTexture()) CaptureSectionState(false);
}

void MultiRectSpriteInfoCreator::CaptureSectionSourceState()
{
    if (IsViewingSourceTexture()) CaptureSectionState(true);
}

void MultiRectSpriteInfoCreator::CaptureNewSectionDestState()
{
    if (IsViewingDestTexture()) CaptureSectionState(false);
}

void MultiRectSpriteInfoCreator::CaptureSectionDestState()
{
    if (IsViewingDestTexture()) CaptureSectionState(true);
}

void MultiRectSpriteInfoCreator::CaptureSectionState(bool overwrite)
{
    // With neither view active, the false from IsViewingSourceTexture() below would be taken for
    // the dest view, so that case has to leave here.
    if (!IsViewingSourceTexture() && !IsViewingDestTexture()) return;
    for (MultiRectCreatorSection* section : sections())
        section->CaptureStateValue(*this, IsViewingSourceTexture(), overwrite);
}

bool MultiRectSpriteInfoCreator::IsSectionStateDirty() const
{
    // With no view shown there is nothing to compare with, so nothing counts as changed.
    if (!IsViewingSourceTexture() && !IsViewingDestTexture()) return false;
    return std::ranges::any_of(sections(), [this](const MultiRectCreatorSection* section) {
        return section->IsStateDirty(IsViewingSourceTexture());
    });
}

// Expresses the corners in the picture's own axes, so the result doesn't depend on where the
// picture stands in the world or how far it is zoomed. As used here, corner 0 is the origin, 1
// lies up from it, 3 to the right and 2 opposite.
Rectangle MultiRectSpriteInfoCreator::cornersToUVRect(const std::array<Vector3, 4>& sectionWorldCorners)
{
    const std::array<Vector3, 4> corners = modeImageSize->worldCorners();
    const auto hasMoved = [&](size_t i) {
        const Vector3 way = corners[i] - (*m_BaseCorners)[i];
        // Compares squared lengths: 0.01 means that a corner has moved by more than 0.1 units.
        // Smaller shifts keep the stored matrix.
        return glm::dot(way, way) > 0.01f;
    };
    // The empty case must be tested first, as hasMoved reads the stored corners. Corner 2 needs no
    // test, because in a rectangle it follows from the other three.
    if (!m_BaseCorners || hasMoved(0) || hasMoved(1) || hasMoved(3)) {
        // The matrix leads from fractions to the world, and its inverse back: corner 0 becomes (0,
        // 0), corner 3 (1, 0) and corner 1 (0, 1). The cross product only fills the third axis,
        // since a flat picture alone would give a matrix without an inverse.
        const Vector3 right = corners[3] - corners[0], up = corners[1] - corners[0];
        m_ToBase = glm::inverse(
            Matrix4(Vector4(right, 0), Vector4(up, 0), Vector4(glm::cross(right, up), 0), Vector4(corners[0], 1)));
        m_BaseCorners = corners;
    }
    const bool isSource = IsViewingSourceTexture();
    const Vector2 pixels = isSource ? Vector2(sourceWidth(), sourceHeight()) : Vector2(destWidth, destHeight);
    const auto toFractions = [&](const Vector3& corner) {
        const Vector4 place = m_ToBase * Vector4(corner, 1);
        Vector2 part = Vector2(place) / place.w;
        // Snaps to whole pixels: 0.3337 of 200 is 66.74, which becomes 67 and so 0.335. A size of
        // 0 is left out, as it would divide by zero.
        for (int axis : {0, 1})
            if (pixels[axis] > 0) part[axis] = std::nearbyint(part[axis] * pixels[axis]) / pixels[axis];
        return part;
    };
    // Two opposite corners are enough for a section that isn't turned against the picture. As both
    // are snapped, corners at 10 and 60 of 200 give x = 0.05 and a width of 0.25. Nothing is
    // clamped, so a section that sticks out to the left gets a negative x.
    const Vector2 low = toFractions(sectionWorldCorners[0]), high = toFractions(sectionWorldCorners[2]);
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

// ---- what comes of it

void MultiRectSpriteInfoCreator::ExportDestSpriteInfo()
{
    if (destSpriteInfo) ExportMultiRectSpriteInfo(*destSpriteInfo);
}

void MultiRectSpriteInfoCreator::ExportMultiRectSpriteInfo(MultiRectSpriteInfo& destInfo) const
{
    // Without a source texture the original size from an earlier export stays, instead of becoming
    // 0.
    if (sourceTexture) {
        destInfo.originalWidth = sourceWidth();
        destInfo.originalHeight = sourceHeight();
    }
    destInfo.graphicWidth = destWidth;
    destInfo.graphicHeight = destHeight;
    // Must match how the rectangles were measured: from the lower left corner, upwards and in
    // pixels.
    destInfo.sectionRectType = MultiRectSpriteInfo::RectEnum::BOTTOM_UP_PIXEL;
    // An export replaces the earlier sections instead of adding to them.
    destInfo.pixelSections.clear();
    // Only sections captured in both views are exported, and with their stored places: one moved
    // since then still goes out with its old place.
    for (const MultiRectCreatorSection* section : sections())
        if (section->hasSourceStateValue && section->hasDestStateValue)
            destInfo.pixelSections.push_back({section->sourceStateValue.pixelRect, section->destStateValue.pixelRect});
}
