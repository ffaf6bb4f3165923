#pragma once
#include "engine/object/component.h"
#include "game/assets/bundles/report_progress.h"

#include <memory>
#include <vector>

class EnemySpawnProgramme;
class IStoreAssetPath;
class SceneRequest;
class SceneUnloadTracker;
class Sprite;
class UIImage;
class UILabel;
class UIPicture;
class UISlider;

// Shown between the hub and a battle, both ways, and before the hub after the sign-in. RuntimeDataManager says where it
// leads: to the battle of `battleStageInfo`, or if that is null to the scene `battleEndLevelName`.
class UILoadingScene : public Component {
public:
    enum LOADING_BG_TYPE {
        BASIC1,
        BASIC2,
        NEWCOMER,
        LEVEL_12,
        SEVEN_DAY,
        DAILY,
        VIP_1,
        VIP_2,
        PILOT_RARE,
        TARVEX_RARE,
        DEPOSIT_GIFT
    };

    void SetProgressDisplayF(float progress);
    void SetProgressDisplay(int percent) { SetProgressDisplayF(float(percent) / 100); }

protected:
    void started() override;

private:
    void showTip();
    void showBackground();
    void showCapturedRoom();
    void showPhase(const std::string& text); // empty: none

    Task UnloadResource();
    Task LoadPartyResources();
    Task BackToMainScenePreNetLoad();
    SceneRequest OpenNext(bool isBattle);
    Task CountUp(SceneRequest next);

    // ---- what a battle needs, in runs with bundles; see ui_loading_scene_battle.cpp
    Task LoadBattleResources();
    Task LoadEnemies(Ref<EnemySpawnProgramme> programme);
    Task LoadMembers(std::vector<IStoreAssetPath*> memberList);
    Task LoadOne(IStoreAssetPath* resource, bool showsRaw = false);
    void expect(const std::vector<IStoreAssetPath*>& group);
    void showStep(float rate);

    ReportProgressResult reportProgressSet; // the downloads of one group
    int64_t totalFileSize = 0;
    float stepStartProgress = 0, stepProgress = 0; // where on the bar the present step lies
    double updateProgressTime = 0;
    std::shared_ptr<SceneUnloadTracker> sceneUnloadTracker; // frees everything after the battle

    Ref<SceneObject> m_HintsPanel;
    Ref<UILabel> m_HintsText;
    Ref<UISlider> m_ProgressBar;
    Ref<UILabel> m_ProgressStageText;
    Ref<UILabel> m_ProgressText;
    float m_autoStartStageTime = 1; // 0: it loads nothing and stays
    Ref<UIImage> m_BackgroundImage;
    std::vector<Ref<Sprite>> m_BackgroundSprite; // by LOADING_BG_TYPE
    Ref<UILabel> m_VersionText;
    Ref<UIPicture> m_CaptureImage;

    DESCRIBED(UILoadingScene, Component)
};
