#pragma once
#include "engine/object/component.h"

class RecordPicture;
class UIButton;

// The emblem of a guild, the head of a machine on a pennant: `emblem->SetupBtn(guild.IconId, false)`.
class UIGuildIcon : public Component {
public:
    void SetupBtn(int iconId, bool isSelect);
    int FaceIconId() const { return m_FaceIconId; }

    Ref<UIButton> m_IconBtn; // for the handlers of screens

private:
    Ref<RecordPicture> m_FaceIcon;
    Ref<SceneObject> m_EmptyHeadIcon; // for a guild whose machine this game does not know
    Ref<SceneObject> m_SelectIcon;
    int m_FaceIconId = 0;

    DESCRIBED(UIGuildIcon, Component)
};
