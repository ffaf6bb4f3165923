#pragma once
#include "engine/math/color.h"
#include "engine/math/rectangle.h"
#include "engine/object/component.h"
#include "engine/object/static.h"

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

// Shows newcomers round on the real screens. The screen grows dark, one control shines through, and somebody says a
// word or two. What shines is a live picture of the control that stands exactly over it; a press on it is a press on
// the real one, and nothing else can be pressed. Whoever gives lessons derives from this:
//
//     co_await ShowBlockMessageWithTargetButton(GO_TO_TEAM, m_PartyPanelButton, true);
//
// A message ends by itself when its control is not there or goes away, so nobody is ever stuck before it. Fingers,
// mouse, keys and gamepads all answer.
class UITutorSystem : public Component {
public:
    static Static<bool> InTutorMode; // a lesson is being given; many screens ask

    // The looks of whoever speaks.
    struct TutorDetailPanelLayout {
        Ref<Sprite> m_HeadIconSprite, m_DetailHeadBaseSprite, m_DetailPanelSprite;
        Color m_TextOulineColor{0, 0, 0, 1};
        DESCRIBED(TutorDetailPanelLayout)
    };

    // ---- at once
    void SetHeadIconType(int headIndex); // who speaks
    void ShowBlockLayer();
    void HideBlockLayer();
    void LightBlockLayer(); // all can be seen, and still nothing pressed
    void EnableBGButton();
    void DisableBGButton();
    void BGButtonClicked() { m_BGClicked = true; }
    void ShowDetailMessage(const UIRect* targetObject, int tutorTextId);
    void ShowDetailMessage(const UIRect* targetObject, const std::string& text);
    // Beside the control, on the side where there is more room; the last argument counts only without a scaler.
    void ShowMiniDetailMessage(const UIRect* targetObject, int tutorTextId, bool showOnLeft = false);
    void HideDetailMessage();
    UIRect& DuplicateTargetUI(UIRect& target); // only to be looked at
    // With `attachEvent` whoever listens to the real control hears of each press, before those who listen to the copy.
    UIButton& DuplicateTargetUIButton(UIButton& target, bool attachEvent);
    UIToggle& DuplicateTargetUIToggle(UIToggle& target, bool attachEvent);

    // ---- until the player has answered; `miniForm` is a hint beside the control, else somebody speaks
    Task ShowPureBlockMessage(int messageId, Ref<UIRect> fxLocation = {}, bool miniForm = false,
                              bool showOnLeft = false);
    Task ShowBlockMessageWithTargetButton(int messageId, Ref<UIButton> targetButton, bool miniForm = false,
                                          bool showOnLeft = false);
    Task ShowBlockMessageWithTargetToggle(int messageId, Ref<UIToggle> targetToggle, bool miniForm = false,
                                          bool showOnLeft = false);

protected:
    void frame() override;
    void lateFrame() override { FollowTargets(); }
    void hidden() override;
    void destroyed() override;

    // Tutor mode goes off with this, even if the scene ends in the middle of a lesson.
    void BeginLesson();
    void EndLesson();
    // The control itself can be pressed, held and pulled, and nothing else; until all copies are dropped.
    void OpenWindow(UIControl& target);
    void DropCopies();
    void Answer(const UIControl& target); // presses its copy, if that is what the lesson waits for

    int SEARCH_RETRY_COUNT = 20; // frames; below 0 a search never gives up
    Ref<AudioMixerGroupManager> m_SoundManager;

private:
    struct Copy {
        Ref<UIRect> copy, target;
        double hiddenSince = 0; // real time; 0 while the real one is shown
    };
    Rectangle OnSheet(const UIRect& target) const;
    SceneObject& MakeCopy(UIRect& target, bool isPressable, const UIRect* pointerTemplate = nullptr);
    void FollowTargets();
    void PlaceWalls(const Rectangle& window);
    void ShowMessage(const UIRect* target, int messageId, bool miniForm, bool showOnLeft);
    Task WaitForPress(int messageId, Ref<UIControl> copy, std::shared_ptr<bool> isPressed);
    template<class Control>
    Task ShowMessageWithTarget(int messageId, Ref<Control> target, bool miniForm, bool showOnLeft);

    bool m_IsTeaching = false;
    bool m_BGClicked = false;
    float m_Darkness = 0; // to which the block layer is on its way
    std::vector<Copy> m_Copies;
    Ref<UIControl> m_Answering; // what Return presses

    // ---- authored
    Ref<UIScaler> canvasResolution;
    Ref<UIImage> m_BlockLayer;
    Ref<UIButton> m_BGButton;
    Ref<SceneObject> m_Shown;         // holds the copies
    std::vector<Ref<UIRect>> m_Walls; // round a window: left, right, below, above
    Ref<UIImage> m_DetailPanel, m_DetailHeadBase, m_DetailHeadIcon;
    Ref<SceneObject> m_DetailEffectFX, m_DetailFX;
    Ref<UILabel> m_DetailText;
    Ref<UIRect> m_MiniDetailPanel;
    Ref<UILabel> m_MiniDetailText;
    Ref<UIRect> m_TutorFXPrefab;
    Ref<UIRect> m_WindowFXPrefab; // round what can be pressed itself; none: the same
    std::vector<TutorDetailPanelLayout> m_DetailLayoutArray;

    DESCRIBED(UITutorSystem, Component)
};
