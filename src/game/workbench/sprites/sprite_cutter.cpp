/*
 * Runs an editor in which sections are dragged out of a source picture, laid out in a new one and
 * saved as a PNG with a YAML description. The creator above holds the textures, sizes and captured
 * section states, while this component turns the controls and the mouse into changes of them.
 * After a change the states are captured first, and then the preview exports them and paints the
 * new texture, which is what Save writes. Whether m_New is set decides if a drag cuts out a
 * section or moves the picture.
 */
#include "game/workbench/sprites/sprite_cutter.h"
#include "engine/device/device.h"
#include "engine/device/files.h"
#include "engine/input/input.h"
#include "engine/scene/resources.h"
#include "engine/text/number.h"
#include "engine/ui/canvas.h"
#include "engine/ui/input_field.h"
#include "engine/ui/label.h"
#include "engine/ui/rect.h"
#include "engine/ui/toggle.h"
#include "game/workbench/sprites/multi_rect_sprite_info_creator.h"
#include "game/workbench/sprites/section_frame.h"
#include <filesystem>

DESCRIBE(SpriteCutter)
{
    FIELDS(m_Picture, m_Width, m_Height, m_LayOut, m_Place, m_Told, m_Preview, m_Free);
    OPERATIONS(OpenPicture, ShowView, TakeSize, Remove, Save);
}

MultiRectSpriteInfoCreator& SpriteCutter::creator() const { return *object().getAbove<MultiRectSpriteInfoCreator>(); }

void SpriteCutter::started() { OpenPicture(); }

// ---- what is cut

// Where the same part of a picture lies in one of another size.
static void place(MultiRectCreatorSection& section, const Rectangle& part, const Vector2& whole)
{
    // Rounds both corners instead of the size, so that neighbours still touch. In a picture 64
    // wide, a part from 0.35 to 0.7 goes from 22 to 45. Rounding its width of 22.4 would end it at
    // 44, one short of a neighbour that begins at 0.7.
    const Vector2 low = glm::round(Vector2(part.x, part.y) * whole);
    section.rectTransform->setAnchoredPosition(low);
    section.rectTransform->setSize(glm::round(Vector2(part.x + part.width, part.y + part.height) * whole) - low);
}

void SpriteCutter::OpenPicture()
{
    const std::string& path = m_Picture->value();
    Ref<Texture> picture = Resources::load<Texture>(path);
    std::optional<std::string> file;
    // The disk is tried when the game has no such resource and the path ends in lower-case ".png".
    if (!picture && path.ends_with(".png") && (file = readFile(path))) picture = Texture::fromFile(*file);
    // Returns before anything is changed, so the picture opened earlier stays with its name and
    // sections.
    if (!picture) return m_Told->setText("There is no picture " + path);
    // "art/hero.png" gives "hero", from which Save makes the names of its files.
    m_Name = std::filesystem::path(path).stem().string();
    creator().sourceTexture = picture;
    creator().OnSourceTextureChange();
    creator().ViewSourceTexture();
    // Sections survive a change of picture. Their fractions put them on the same part of the new
    // one, and the capture below takes up the places after rounding.
    for (MultiRectCreatorSection* section : creator().sections())
        place(*section, section->sourceStateValue.uvRect, {creator().sourceWidth(), creator().sourceHeight()});
    creator().CaptureSectionSourceState();
    m_Told->setText("");
    ShowView();
}

// One of the numbers that make sense as a side of a picture, or what stood there before.
static int sideIn(UIInputField& field, int before)
{
    // Text that is no number and numbers out of range both give the former side. It is written
    // back, so the field shows what is in use: "0" after 256 turns into 256 again.
    int side = readNumber<int>(field.value()).value_or(before);
    if (side < 1 || side > LARGEST_PICTURE_SIDE) side = before;
    field.setValue(std::to_string(side));
    return side;
}

void SpriteCutter::TakeSize()
{
    const int width = sideIn(*m_Width, creator().destWidth), height = sideIn(*m_Height, creator().destHeight);
    // Save comes through here too, and without this return it would reset the zoom and position of
    // the picture even when the size is the same.
    if (width == creator().destWidth && height == creator().destHeight) return;
    creator().destWidth = width;
    creator().destHeight = height;
    creator().OnDestSizeChanged();
    creator().CaptureSectionDestState(); // the fractions change with the size
    fit();
    preview();
}

void SpriteCutter::ShowView()
{
    // Lets go first, so that the text about the place tells the number of sections after a change
    // of view.
    Select(nullptr);
    TakeSize(); // the field may not have been confirmed with Return
    if (m_LayOut->isOn()) {
        creator().ViewDestTexture();
        layOutNewOnes();
    } else
        creator().ViewSourceTexture();
    fit();
    preview();
}

// New sections keep their relative place in the new picture.
void SpriteCutter::layOutNewOnes()
{
    for (MultiRectCreatorSection* section : creator().sections()) {
        // Sections that were laid out before are left alone, else coming back to this tab would
        // undo how they were arranged.
        if (section->hasDestStateValue) continue;
        place(*section, section->sourceStateValue.uvRect, {creator().destWidth, creator().destHeight});
    }
    creator().CaptureNewSectionDestState();
}

// ---- sections

void SpriteCutter::Select(MultiRectCreatorSection* section)
{
    // Reads m_Selected at the moment of the call. The first call below thus colours the former
    // section and the second one the new, which is why the assignment stands between them. With
    // nothing selected it does nothing.
    const auto tint = [this](const Color& color) {
        if (m_Selected) m_Selected->object().getFirstBelow<SectionFrame>()->setColor(color);
    };
    tint({0.45f, 0.85f, 0.9f, 1});
    m_Selected = section;
    tint({1, 0.7f, 0.3f, 1});
    TellPlace();
}

void SpriteCutter::TellPlace()
{
    const size_t count = creator().sections().size();
    std::string text = count == 0   ? m_LayOut->isOn() ? "Cut something out first" : "Draw across the picture"
                       : count == 1 ? "1 section"
                                    : std::to_string(count) + " sections";
    // A selection replaces the count with its size and place, for instance "32 x 16 at 8, 0".
    // SectionFrame::pull asks for this at each movement, so the numbers follow the mouse.
    if (m_Selected) {
        const auto number = [](float value) { return std::to_string(int(std::round(value))); };
        const Vector2 at = m_Selected->rectTransform->anchoredPosition(), size = m_Selected->rectTransform->size();
        text = number(size.x) + " x " + number(size.y) + " at " + number(at.x) + ", " + number(at.y);
    }
    m_Place->setText(text);
}

// Called when the mouse lets go and not during the drag, because the preview paints the whole new
// texture again.
void SpriteCutter::Note(MultiRectCreatorSection& section)
{
    section.CaptureSourceState();
    section.CaptureDestState();
    preview();
}

void SpriteCutter::Remove()
{
    // Without a selection there is nothing to do, so a press of the button is harmless then.
    if (!m_Selected) return;
    m_Selected->object().setOn(false);
    m_Selected->object().destroy();
    Select(nullptr);
    preview();
}

// ---- the mouse

void SpriteCutter::OnBeginDrag(PointerEvent& event)
{
    const UIRect& picture = *creator().modeImageSize;
    Vector2 place;
    UICanvas::toLocal(picture, event.pressPosition, place);
    // Counted from the middle of the picture: negative inside, else how far outside the press was.
    // With a width of 100, a press at 53 is 3 units outside. That is 6 pixels at zoom 2 and
    // accepted, but 24 at zoom 8 and refused.
    const Vector2 beyond = glm::abs(place) - picture.size() / 2.0f;
    // Accepts presses a little beside the edge.
    const bool hits = std::max(beyond.x, beyond.y) * creator().ZoomScale() < 12;
    // Leaves m_New unset, and OnDrag then moves the picture instead. This also holds for the
    // middle and right buttons and for the view of the new picture, where nothing is cut.
    if (!hits || !creator().IsViewingSourceTexture() || event.id == MOUSE_MIDDLE || event.id == MOUSE_RIGHT) return;
    creator().CreateSourceSection();
    MultiRectCreatorSection& section = *creator().sections().back();
    section.OnViewSourceTexture();
    m_New = section.object().getFirstBelow<SectionFrame>();
    // The place of the press and not the present one, so that the corner lies where the button
    // went down.
    m_New->grabUpperRight(event.pressPosition);
    Select(&section);
}

void SpriteCutter::OnDrag(PointerEvent& event)
{
    if (m_New) return m_New->pull(event.position);
    UIRect& picture = *creator().modeImageSize;
    // The position is in units of the picture, the movement in pixels of the screen: 30 pixels at
    // zoom 3 are 10 units.
    picture.setAnchoredPosition(picture.anchoredPosition() + event.movement / creator().ZoomScale());
}

void SpriteCutter::OnEndDrag(PointerEvent&)
{
    // Without a new section the drag moved the picture, and there is nothing to finish.
    if (!m_New) return;
    Select(m_New->object().getAbove<MultiRectCreatorSection>()); // another button may have let go of it meanwhile
    const Vector2 size = m_Selected->rectTransform->size();
    // A press without movement leaves a section of size 0, and a straight line leaves one without
    // width or height. Neither cuts out anything.
    if (std::min(size.x, size.y) < 1)
        Remove();
    else
        m_New->drop();
    // Otherwise the next drag would pull this section again instead of moving the picture.
    m_New = {};
}

void SpriteCutter::setZoom(float zoom)
{
    creator().setZoomScale(zoom);
    creator().zoomScaler->Handle();
}

// Zooms around the mouse.
void SpriteCutter::OnScroll(PointerEvent& event)
{
    const float before = creator().ZoomScale();
    // One step of the wheel is a factor of 1.25, so a step back undoes a step forward unless a
    // limit was met.
    const float zoom = std::clamp(before * std::pow(1.25f, event.scroll.y), 0.1f, 32.0f);
    const Vector2 mouse = event.position - Vector2(device().screen.width, device().screen.height) / 2.0f;
    UIRect& picture = *creator().modeImageSize;
    // Keeps the point under the mouse where it is. With the mouse 200 pixels right of the middle,
    // going from zoom 1 to 1.25 shifts the picture by 160 - 200 = -40 units. The point that was
    // 200 units from the middle is then at 160, which is again 200 pixels. At a limit of the zoom
    // both terms are equal and nothing shifts.
    picture.setAnchoredPosition(picture.anchoredPosition() + mouse / zoom - mouse / before);
    setZoom(zoom);
}

void SpriteCutter::fit()
{
    const std::array<Vector3, 4> free = m_Free->worldCorners(); // in pixels of the screen
    const Vector2 low = free[0], high = free[2];
    UIRect& picture = *creator().modeImageSize;
    // The minimum of 1 avoids a division by zero while the picture has no size.
    const Vector2 scales = (high - low) / glm::max(picture.size(), Vector2(1));
    const float zoom = std::min(scales.x, scales.y);
    // Room of 1000 x 700 allows a picture of 300 x 200 a zoom of 3.33, which becomes 3. One of
    // 2000 x 1000 gets 0.5 as it is, since rounding down would give 0.
    setZoom(zoom > 1 ? std::floor(zoom) : zoom); // whole pixels are easier to meet
    const Vector2 middle = Vector2(device().screen.width, device().screen.height) / 2.0f;
    // Needs the zoom set above, because the way from the middle of the screen to the middle of the
    // free room is turned from pixels into units by it.
    picture.setAnchoredPosition(((low + high) / 2.0f - middle) / creator().ZoomScale());
}

// ---- what comes of it

static Image layOut(const Image& source, const MultiRectSpriteInfo& info, const Color32& background)
{
    Image made(info.graphicWidth, info.graphicHeight);
    // Pixels that no section covers keep the background.
    for (size_t i = 0; i < made.pixels.size(); i += 4) std::memcpy(&made.pixels[i], &background, 4);
    for (const MultiRectSpriteBaseInfo::SectionRecord& section : info.pixelSections) {
        const Rectangle &from = section.originalRect, &to = section.graphicRect;
        // A section may reach beyond the new picture. Only the common part is painted, which keeps
        // the writes inside the image.
        const Rectangle shown = common(to, {0, 0, float(made.width), float(made.height)});
        for (int y = int(shown.y); y < int(shown.y + shown.height); ++y)
            for (int x = int(shown.x); x < int(shown.x + shown.width); ++x) {
                // Maps the middle of a target pixel back into the source and takes the pixel
                // there, without blending. For a part 8 wide from 10 on that is shown 16 wide from
                // 0 on, pixel 5 gives 10 + 5.5 * 0.5 = 12.75 and so reads 12.
                const int sourceX = int(from.x + (float(x) + 0.5f - to.x) * from.width / to.width);
                const int sourceY = int(from.y + (float(y) + 0.5f - to.y) * from.height / to.height);
                if (sourceX >= source.width || sourceY >= source.height) continue;
                // Rectangles count rows from the bottom and images from the top, hence both flips.
                // All four bytes are replaced, so where sections overlap the later one in the list
                // is seen.
                std::memcpy(made.at(x, made.height - 1 - y), source.at(sourceX, source.height - 1 - sourceY), 4);
            }
    }
    return made;
}

void SpriteCutter::preview()
{
    MultiRectSpriteInfoCreator& all = creator();
    if (!all.sourceTexture || !all.destSpriteInfo) return;
    // Has to come before the painting, which reads the section rectangles from the exported info.
    all.ExportDestSpriteInfo();
    all.destTexture =
        makeAsset<Texture>(layOut(all.sourceTexture->image(), *all.destSpriteInfo, toBytes(all.destTextureBackground)));
    m_Preview->setSprite(Sprite::over(all.destTexture));
    const Vector2 room = m_Preview->rect().parent()->size(), size(all.sourceWidth(), all.sourceHeight());
    // Fits the shape of the source picture, not of the new one, into the room: 100 x 100 in 300 x
    // 200 is scaled by 2, the smaller of 3 and 2.
    m_Preview->rect().setSize(size * std::min(room.x / size.x, room.y / size.y));
    TellPlace();
}

static std::string written(const MultiRectSpriteInfo& info)
{
    const auto rectangle = [](const Rectangle& part) {
        std::string text;
        for (float value : {part.x, part.y, part.width, part.height})
            text += (text.empty() ? "[" : ", ") + std::to_string(int(value));
        return text + "]";
    };
    std::string text = "with:\n  MultiRectSpriteInfo:\n    originalWidth: " + std::to_string(info.originalWidth) +
                       "\n    originalHeight: " + std::to_string(info.originalHeight) +
                       "\n    graphicWidth: " + std::to_string(info.graphicWidth) +
                       "\n    graphicHeight: " + std::to_string(info.graphicHeight) +
                       "\n    sectionRectType: " + nameOf(info.sectionRectType) + "\n    pixelSections:\n";
    for (const MultiRectSpriteBaseInfo::SectionRecord& section : info.pixelSections)
        text += "      - {originalRect: " + rectangle(section.originalRect) +
                ", graphicRect: " + rectangle(section.graphicRect) + "}\n";
    return text;
}

void SpriteCutter::Save()
{
    // Takes up a size typed but not confirmed, then paints again, so that the texture and the info
    // written below belong together.
    TakeSize();
    preview();
    const MultiRectSpriteInfo& info = *creator().destSpriteInfo;
    // Fewer records than sections means that some were not laid out yet. The empty case needs its
    // own test, as 0 records for 0 sections would pass the comparison.
    if (info.pixelSections.empty() || info.pixelSections.size() < creator().sections().size())
        return m_Told->setText("Cut sections and lay out all of them first");
    const std::string folder = device().userFolder + "/sprites", file = folder + "/" + m_Name;
    // Stops at the first step that fails, so no description is written when its picture could not
    // be. For "hero" the files are hero.png and heroSections.yaml.
    const bool isSaved = makeFolder(folder) && writeFile(file + ".png", writePng(creator().destTexture->image())) &&
                         writeFile(file + "Sections.yaml", written(info));
    m_Told->setText(isSaved ? "Saved as " + m_Name + " in " + folder : "Could not write into " + folder);
}
