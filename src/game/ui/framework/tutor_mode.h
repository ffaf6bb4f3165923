#pragma once
#include "engine/math/color.h"
#include "engine/math/rectangle.h"
#include "engine/object/component.h"
#include "engine/object/static.h"
#include "game/core/text/say.h"

#include <memory>

class AudioMixerGroupManager;
class Sprite;
class UIButton;
class UIControl;
class UIImage;
class UILabel;
class UIRect;
class UIScaler;
class UIToggle;

// Gives lessons to new players on the real screens. The screen darkens, one control stays bright, and a character
// explains it. The bright control is a live copy that lies exactly over the real one. A press on it presses the real
// one; nothing else can be pressed. Classes that give lessons derive from this:
//
//     co_await ShowBlockMessageWithTargetButton(GuiTutorText::TO_THE_TEAM, m_PartyPanelButton, true);
//
// A message ends by itself when its control is missing or disappears, so that no player is stuck.
class UITutorSystem : public Component {
public:
    static Static<bool> InTutorMode; // a lesson is being given; many screens ask

    // The look of one speaker.
    struct TutorDetailPanelLayout {
        Ref<Sprite> m_HeadIconSprite, m_DetailHeadBaseSprite, m_DetailPanelSprite;
        Color m_TextOulineColor{0, 0, 0, 1};
        DESCRIBED(TutorDetailPanelLayout)
    };

    // ---- these return at once
    void SetHeadIconType(int headIndex); // the speaker, a place in m_DetailLayoutArray
    void ShowBlockLayer();
    void HideBlockLayer();
    void LightBlockLayer(); // not dark any more, but still nothing can be pressed
    void EnableBGButton();
    void DisableBGButton();
    void BGButtonClicked() { m_BGClicked = true; }
    void ShowDetailMessage(const UIRect* targetObject, TextName<> message);
    void ShowDetailMessage(const UIRect* targetObject, const std::string& text);
    // Beside the control, on the side with more room. `showOnLeft` only counts without canvasResolution.
    void ShowMiniDetailMessage(const UIRect* targetObject, TextName<> message, bool showOnLeft = false);
    void HideDetailMessage();
    UIRect& DuplicateTargetUI(UIRect& target); // a copy that can't be pressed
    // With `attachEvent` a press first raises the event of the real control, then calls those who listen to the copy.
    UIButton& DuplicateTargetUIButton(UIButton& target, bool attachEvent);
    UIToggle& DuplicateTargetUIToggle(UIToggle& target, bool attachEvent);

    // ---- these end when the player has answered. `miniForm` shows a hint beside the control instead of a speaker.
    Task ShowPureBlockMessage(TextName<> message, Ref<UIRect> fxLocation = {}, bool miniForm = false,
                              bool showOnLeft = false);
    Task ShowBlockMessageWithTargetButton(TextName<> message, Ref<UIButton> targetButton, bool miniForm = false,
                                          bool showOnLeft = false);
    Task ShowBlockMessageWithTargetToggle(TextName<> message, Ref<UIToggle> targetToggle, bool miniForm = false,
                                          bool showOnLeft = false);

protected:
    void frame() override;
    void lateFrame() override { FollowTargets(); }
    void hidden() override;
    void destroyed() override;

    // Set and clear InTutorMode. It is also cleared when the scene ends during a lesson.
    void BeginLesson();
    void EndLesson();
    // Lets the player press, hold and drag the real control, and nothing else, until DropCopies().
    void OpenWindow(UIControl& target);
    void DropCopies();
    void Answer(const UIControl& target); // presses its copy, if that is what the lesson waits for

    int SEARCH_RETRY_COUNT = 20; // how often a control is searched for, once a frame; below 0 without end
    Ref<AudioMixerGroupManager> m_SoundManager;

private:
    struct Copy {
        Ref<UIRect> copy, target;
        double hiddenSince = 0; // real time; 0 while the target is shown
    };
    Rectangle OnSheet(const UIRect& target) const;
    SceneObject& MakeCopy(UIRect& target, bool isPressable, const UIRect* pointerTemplate = nullptr);
    void FollowTargets();
    void PlaceWalls(const Rectangle& window);
    void ShowMessage(const UIRect* target, TextName<> message, bool miniForm, bool showOnLeft);
    Task WaitForPress(TextName<> message, Ref<UIControl> copy, std::shared_ptr<bool> isPressed);
    template<class Control>
    Task ShowMessageWithTarget(TextName<> message, Ref<Control> target, bool miniForm, bool showOnLeft);

    bool m_IsTeaching = false;
    bool m_BGClicked = false;
    float m_Darkness = 0; // the alpha that the block layer is fading to
    std::vector<Copy> m_Copies;
    Ref<UIControl> m_Answering; // what Return presses

    // ---- authored
    Ref<UIScaler> canvasResolution;
    Ref<UIImage> m_BlockLayer;
    Ref<UIButton> m_BGButton;
    Ref<SceneObject> m_Shown;         // holds the copies
    std::vector<Ref<UIRect>> m_Walls; // around the window of OpenWindow(): left, right, below, above
    Ref<UIImage> m_DetailPanel, m_DetailHeadBase, m_DetailHeadIcon;
    Ref<SceneObject> m_DetailEffectFX, m_DetailFX;
    Ref<UILabel> m_DetailText;
    Ref<UIRect> m_MiniDetailPanel;
    Ref<UILabel> m_MiniDetailText;
    Ref<UIRect> m_TutorFXPrefab;
    Ref<UIRect> m_WindowFXPrefab; // marks the window of OpenWindow(); if null, m_TutorFXPrefab does
    std::vector<TutorDetailPanelLayout> m_DetailLayoutArray;

    DESCRIBED(UITutorSystem, Component)
};
