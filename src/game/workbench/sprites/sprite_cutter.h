#pragma once
#include "engine/object/component.h"
#include "engine/ui/pointer.h"

class MultiRectCreatorSection;
class MultiRectSpriteImage;
class MultiRectSpriteInfoCreator;
class SectionFrame;
class UIInputField;
class UILabel;
class UIRect;
class UIToggle;

// The editor for cutting up pictures. Dragging on the picture cuts out a section, dragging beside it moves the picture,
// and the wheel zooms. A preview shows the result as the game would.
class SpriteCutter : public Component,
                     public IPointerDown,
                     public IDragPossible,
                     public IBeginDrag,
                     public IDrag,
                     public IEndDrag,
                     public IScroll {
public:
    void OpenPicture(); // of the game by its path, or any PNG file
    void ShowView();    // of the selected tab
    void TakeSize();    // of the new picture
    void Remove();      // the selected section
    void Save();        // the new picture and where its sections are, into the player's folder

    void Select(MultiRectCreatorSection* section); // none lets go
    void TellPlace();
    void Note(MultiRectCreatorSection& section); // it was moved

    void OnPointerDown(PointerEvent&) override { Select(nullptr); }
    void OnDragPossible(PointerEvent& event) override { event.usesThreshold = false; }
    void OnBeginDrag(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;
    void OnEndDrag(PointerEvent& event) override;
    void OnScroll(PointerEvent& event) override;

protected:
    void started() override;

private:
    MultiRectSpriteInfoCreator& creator() const;
    void setZoom(float zoom);
    void fit();
    void layOutNewOnes();
    void preview();

    Ref<UIInputField> m_Picture, m_Width, m_Height;
    Ref<UIToggle> m_LayOut; // else the picture is cut
    Ref<UILabel> m_Place, m_Told;
    Ref<MultiRectSpriteImage> m_Preview;
    Ref<UIRect> m_Free; // what the controls leave of the screen

    std::string m_Name; // of the picture that is cut
    Ref<MultiRectCreatorSection> m_Selected;
    Ref<SectionFrame> m_New; // being cut out

    DESCRIBED(SpriteCutter, Component)
};
