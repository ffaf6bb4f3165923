#pragma once
#include "engine/math/vector.h"
#include "engine/object/component.h"

class Sprite;
class StageInfo;
class UIImage;
class UILabel;
class UIRect;

// A stage on the map of its chapter, and the road from there to the next one. Without a stage it only marks a place.
class UIStageBtn : public Component {
public:
    StageInfo* stageInfo() const;
    void setStageInfo(StageInfo* stage) { m_StageInfo = stage; } // seen with the next refresh
    bool isAllowToPlay() const;
    void RefreshDisplay();

    void SetBtnImage(const Ref<Sprite>& sprite);
    void SetNextStagePos(float x, float y, bool isLast);
    Vector3 getDirection() const; // of the road, as angles
    void SetBtnEvent(std::shared_ptr<Event<>> event);
    // Chooses the stage for the next battle.
    void OnButtonClicked();

private:
    void LockStage(bool isLocked);
    void ShowWon(bool isWon);
    void ShowNumbers();
    void ShowTimedEventDropIcon();

    Ref<StageInfo> m_StageInfo;
    Ref<UILabel> m_StageNumber, m_StageNumber_Hard;
    std::vector<Ref<UIImage>> m_StarIcons;
    Ref<Sprite> m_EmptyStar, m_NormalStar;
    Ref<UIImage> m_StageImage;
    Ref<SceneObject> m_LockIcon, m_ClearIcon, m_SelectedIcon;
    std::vector<Ref<SceneObject>> m_EventIcons; // EXP +50 %, EXP x2, cash +50 %, cash x2, drops x2
    Ref<SceneObject> m_TimedEventDropIcon;
    Ref<UIRect> m_NextMapRoad;
    Vector2 m_NextPos{0, 0};
    bool m_isLastStage = false;
    bool m_isLock = false;
    std::shared_ptr<Event<>> OpenStageDetailEvent;

    DESCRIBED(UIStageBtn, Component)
};
