#pragma once
#include "engine/event/event.h"
#include "engine/object/component.h"
#include "game/core/text/say.h"
#include "game/ui/framework/fading_popup.h"

class RowList;
class StageInfo;
class UIImage;
class UIInvItemSlot;
class UILabel;
struct ResourceData;

// A place where something can be found.
struct DropSource {
    enum class Kind { Stage, DrawEgg, NormalShop, StarWarShop, PvpShop, Coop };
    Kind kind = Kind::Stage;
    StageInfo* stage = nullptr;
    bool isLocked = false;
};

// Where shards or an item can be found: a running event first, then stages of the story, then shops and the like.
std::vector<DropSource> dropSourcesOf(const ResourceData& wanted);

// Leads to one place.
class UIDropShardMissionBtn : public Component {
public:
    void SetButton(const DropSource& source);
    void OnPress();

private:
    DropSource m_Source;
    Ref<UILabel> m_ButtonText;
    Ref<UIImage> m_ButtonImage;

    DESCRIBED(UIDropShardMissionBtn, Component)
};

// Buttons to all these places. A layout says where each kind of them is.
class DropSourceList : public Component {
public:
    // With `isForNewcomer` it also says when only other places than stages have it.
    void Show(const ResourceData& wanted, bool isForNewcomer = false);
    // A locked place tells why it is locked.
    void Go(const DropSource& source);
    void OpenScreen(const std::string& way); // see UIMiddlePanel::GoTo

    Event<> gone; // raised before another screen opens

private:
    Ref<RowList> m_Buttons;
    Ref<SceneObject> m_NoStage;            // the text for "no stage has it"
    Ref<SceneObject> m_NotEachDay;         // the text for "not every day"
    Ref<SceneObject> m_NoStageDropGroup;   // the text for "nobody has it"
    Event<> m_OnGoStage, m_OnGoEventStage; // the stage is in state().battleStageInfo
    Event<> m_OnGoDrawEggStage, m_OnGoNormalShop, m_OnGoStarWarShop, m_OnGoPvpShop, m_OnGoCoop;

    DESCRIBED(DropSourceList, Component)
};

// Tells where something that is missing can be found.
class UIDropInfoPopup : public FadingPopup {
public:
    static void Open(const ResourceData& wanted, int count, int needed);
    // Says first what is missing; the button opens the popup.
    static void Ask(TextName<> why, const ResourceData& wanted, int count, int needed);

private:
    void Show(const ResourceData& wanted, int count, int needed);

    Ref<UILabel> m_ItemName, m_ItemCount;
    Ref<UIInvItemSlot> m_ItemIcon;
    Ref<DropSourceList> m_Sources;

    DESCRIBED(UIDropInfoPopup, FadingPopup)
};
