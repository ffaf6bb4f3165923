#pragma once
#include "engine/object/component.h"

class UILabel;
struct ResourceData;

// One cell in a list of rewards: what it is and how much, with marks for what is new or came in luck.
class UIResourceItemSlot : public Component {
public:
    // A picture for each kind of money; everything else shows the one of its kind.
    struct KindIcon {
        std::string kind;
        Ref<SceneObject> icon;
        DESCRIBED(KindIcon)
    };

    void SetInfoByResource(const ResourceData& targetData, bool isNewGain, bool isCritX2, bool isCritX3);

private:
    std::vector<KindIcon> m_KindIcons;
    Ref<SceneObject> m_OtherIcon;
    Ref<SceneObject> m_IsNew, m_CritX2Icon, m_CritX3Icon;
    Ref<UILabel> m_ItemDesc;

    DESCRIBED(UIResourceItemSlot, Component)
};
