#pragma once
#include "engine/math/vector.h"
#include "engine/object/component.h"

class Animator;
class PilotInfo;
class SoundSource;
class UICardGraphicImage;
class UILabel;
class Unit;
class UnitSpawned;

// Announces a boss: the battle stops, a camera shows the boss from close by, and its pilot may say something.
class UIBossWarning : public Component {
public:
    static constexpr double READY_SECONDS = 1;    // of game time, before the close-up
    static constexpr double DIALOG_SECONDS = 2.5; // for what the pilot says

    void OnBossAppear(UnitSpawned* bossSpawned); // a second boss that appears meanwhile is not announced
    Task PlayAnimationCheck(Ref<UnitSpawned> bossSpawned, bool showBossCamera);
    static bool isAnimationPlaying(const Animator* animator);

    Event<UnitSpawned*> finishEvent; // gets none when the boss no longer exists

protected:
    void created() override;
    void disabled() override;

private:
    void AnnounceNext();
    struct Speech {
        Ref<PilotInfo> pilot;
        std::string line;
    };
    static Speech findSpeech(const UnitSpawned& boss);
    void ShowPilot(const Speech& speech);
    void BeginCloseUp(SceneObject& boss);
    void HideThoseBefore(const SceneObject& boss, const Vector3& toEye);
    void EndCloseUp();

    Ref<SceneObject> m_BossCameraPrefab;
    Ref<SceneObject> m_pilotDialogPanelRoot;
    Ref<UICardGraphicImage> m_PilotImage;
    Ref<UILabel> m_PilotName, m_PilotLine;
    Ref<SceneObject> m_PilotDialogFrame;
    Ref<SoundSource> m_AudioSource;
    Ref<Animator> m_Animation;

    Ref<UnitSpawned> m_Next;         // appeared during another close-up or cut-in
    Ref<SceneObject> m_CloseUp;      // the camera of the close-up
    Ref<SceneObject> m_BattleCamera; // hidden during the close-up
    std::vector<Ref<Unit>> m_Hidden; // during the close-up

    DESCRIBED(UIBossWarning, Component)
};
