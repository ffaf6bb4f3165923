#pragma once
#include "engine/object/component.h"

class CharBaseInfo;
class DynLoadedInlineTexture2D;
class Material;
class PilotInfo;
class UIButton;
class UICharRareStarBar;
class RecordPicture;

// A small unit or pilot, grey while the player does not own it. Without stars to show a count is -1.
class UITarvexIcon : public Component {
public:
    void SetupBtn(CharBaseInfo* charInfo, bool OwnedTarvex, int starCount, int maxStarCount);
    void SetupBtn(PilotInfo* pilotInfo, bool OwnedPilot, int starCount, int maxStarCount);

    bool OwnedTarvex() const { return m_OwnedTarvex; }
    bool OwnedPilot() const { return m_OwnedPilot; }
    CharBaseInfo* ShownCharInfo() const;
    PilotInfo* ShownPilotInfo() const;

    Ref<UIButton> m_IconBtn; // for the handlers of screens

private:
    void Show(const DynLoadedInlineTexture2D* head, bool isOwned, bool showsStars, int stars, int maxStars);

    Ref<RecordPicture> m_FaceIcon;
    Ref<SceneObject> m_GrayMask;
    Ref<Material> m_GrayMat;
    Ref<UICharRareStarBar> m_StarBar;
    bool m_OwnedTarvex = false;
    bool m_OwnedPilot = false;
    Ref<CharBaseInfo> m_CharInfo;
    Ref<PilotInfo> m_PilotInfo;

    DESCRIBED(UITarvexIcon, Component)
};
