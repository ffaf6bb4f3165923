#pragma once
#include "engine/object/component.h"

class UIButton;
class UICharRareImage;
class UILabel;
class RecordPicture;

// A player, with the face that he has chosen: any unit, item, pilot or captain. Levels below 0 are not shown.
class UIPlayerFaceIcon : public Component {
public:
    void SetupBtn(int iconId, bool isSelect, int vipLevel, const std::string& serverName = {},
                  const std::string& playerName = {}, const std::string& guildName = {}, int playerLevel = -1);
    int FaceIconId() const { return m_FaceIconId; }

    Ref<UIButton> m_IconBtn; // for the handlers of screens

private:
    Ref<RecordPicture> m_FaceIcon;
    Ref<SceneObject> m_SelectIcon;
    Ref<UICharRareImage> m_VipFrame;
    Ref<SceneObject> m_VipTag; // for players with a VIP level
    Ref<UILabel> m_VipText;
    Ref<UILabel> m_ServerName, m_PlayerName, m_GuildName;
    Ref<UILabel> m_LevelText;
    Ref<SceneObject> m_LevelObject;
    int m_FaceIconId = 0;

    DESCRIBED(UIPlayerFaceIcon, Component)
};
