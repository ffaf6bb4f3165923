#pragma once
#include "engine/math/vector.h"
#include "engine/object/component.h"

class ChapterInfo;
class ChapterPicture;
class Sprite;
class StageInfo;
class UILabel;
class UIStageBtn;

// The map of one chapter: a picture of its place, and its stages along a way through it.
class UIStageChapterPanel : public Component {
public:
    // Where the stages lie, from the middle of the map.
    struct StageIconPos {
        std::vector<Vector2> IconPos;
        DESCRIBED(StageIconPos)
    };

    // Without a chapter it shows the places of the first map, all empty.
    void SetByChapterInfo(const ChapterInfo* chapter, int hardMode);
    bool HasHardMode() const { return m_HasHardMode; }
    int ChapterNameId() const;                                                    // 0 without a chapter
    const std::vector<Ref<UIStageBtn>>& stages() const { return m_StageBtnList; } // some may be hidden

private:
    void SetupPanel(const std::vector<Vector2>& positions);
    void SwitchDisplayMode(int hardMode);
    UIStageBtn& StageAt(size_t place);

    Ref<UILabel> m_StageName, m_StageName_Hand;
    Ref<SceneObject> m_NormalTitle, m_HandTitle;
    Ref<UIStageBtn> m_StageBtnPrefab;
    std::vector<Ref<UIStageBtn>> m_StageBtnList;
    std::vector<Ref<Sprite>> m_MissionIcons; // by StageBtnIconType
    std::vector<StageIconPos> m_IconPos;
    Ref<ChapterPicture> m_Place;
    std::shared_ptr<Event<>> ShowStageDetailPanel;

    Ref<const ChapterInfo> m_ChapterInfo;
    bool m_HasHardMode = false;
    std::vector<Ref<StageInfo>> m_StageInfoList;

    DESCRIBED(UIStageChapterPanel, Component)
};
