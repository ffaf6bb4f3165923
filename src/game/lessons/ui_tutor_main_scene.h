#pragma once
#include "engine/object/scene_object.h"
#include "game/lessons/hub_lesson.h"
#include "game/ui/framework/tutor_mode.h"

class SoundClip;
class UIFadePanel;
class UIIndexPanel;
class UIMainScene;

// Teaches new players in the hub, one short lesson at a time. Whenever the home screen opens, it starts the first
// lesson that is due for this account; a few screens start lessons of their own. It is hidden between lessons. By file:
//
//     hub_rules.cpp             what is due when
//     hub_lesson.h, lesson_words.h     how a lesson is written; the lessons stand in *_lessons.cpp
//     ui_tutor_main_scene.cpp   how it is given
//
// If something that a lesson waits for does not appear within 20 seconds, the lesson ends and is offered again later.
class UITutorMainScene : public UITutorSystem {
public:
    static constexpr int KorrinCharId = 1115, MelivaPilotId = 2162; // both have lessons of their own

    void CheckNeedTutorial();
    void PvpCheckNeedTutorial();
    void ExpeditionCheckNeedTutorial();

    // In the order in which they are to be given.
    static std::vector<std::string> DueLessons();
    // Starts a lesson by name; false when a screen or control that it needs is missing. With `isFromHome` false it
    // continues on the screen where the last lesson has ended.
    bool Begin(const std::string& lesson, bool isFromHome = true);

    // ---- for lessons
    SceneObject* at(const std::string& path) const; // below /Hub; none when it is not there
    template<class T>
    T& get(const std::string& path) const
    {
        return *at(path)->get<T>();
    }
    bool IsActive(const std::string& path) const;
    bool IsShown(const std::string& screen) const; // and can be used
    int chosen = 0;                                // id of the machine or pilot that the lesson is about
    bool isFromLobby = false;                      // started on the home screen, not by the lesson before it
    void PlayBossSound();
    void NoteNextUnlock(); // the player is told what opens next

protected:
    void created() override;
    void shown() override;
    void hidden() override;

private:
    static constexpr double LESSON_WAIT_LIMIT = 20; // seconds of real time; popups and requests under way do not count

    // ---- what is due
    bool IsThere(const HubLesson& lesson) const;
    void Rest();
    Task TellNews();
    static int OpenGift();
    void ShowTimedGiftPanel();
    void ShowLvUnlockPopUp(int Level);

    // ---- how it is given
    Task Give(const HubLesson& lesson);
    // Waits until a screen has opened and nothing covers it. The player may leave and come back meanwhile.
    Task WaitForBeginning(std::string screen, bool isLesson = true);
    Task Do(const LessonStep& step);
    Task Press(const LessonStep& step);
    Task PressInstead(const LessonStep& step, Ref<UIRect> control);
    Task Find(const LessonStep& step);
    Task Learn(TutorFlag lesson);
    Task Expect(std::function<bool()> holds);
    Ref<SceneObject> ControlOf(const LessonStep& step) const;
    UIFadePanel* screen(const std::string& name) const;
    bool IsUndisturbed() const; // no popup, no news, no new skill
    bool IsCalm() const;
    void PutBack();
    void PutFoundBack();

    bool m_IsOver = false; // the present lesson ends before its last step
    std::string m_GoTo;    // the place to jump to; empty: the next step
    Ref<SceneObject> m_Found;
    size_t m_FoundPlace = 0; // where it stood in its list
    std::vector<Ref<SceneObject>> m_HiddenParts;

    // ---- authored
    Ref<SceneObject> m_Hub;
    Ref<UIMainScene> m_MainScene;
    Ref<UIIndexPanel> m_IndexFunctionPanel;
    Ref<SceneObject> m_TopCanvasBlocking;
    Ref<SoundClip> m_BossSound;
    Ref<SceneObject> timedGiftPanel;

    DESCRIBED(UITutorMainScene, UITutorSystem)
};
