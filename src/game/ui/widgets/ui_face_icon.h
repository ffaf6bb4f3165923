#pragma once
#include "engine/math/color.h"
#include "engine/ui/pointer.h"
#include "game/core/config/character_kinds.h"
#include "game/tables/units/unit_enums.h"

class CharInfo;
class DynLoadedInlineTexture2D;
class Material;
class PilotInfo;
class RecordPicture;
class ShipCaptainInfo;
class ShipInfo;
class StageInfo;
class UIButton;
class UICharElementType;
class UICharRareImage;
class UICharRareStarBar;
class UILabel;
class Wiggle;
struct NetPilotInfo;
struct NetShipCaptainInfo;
struct NetShipInfo;
struct NetUnitInfo;
struct PvpTeamUnitSlot;

// What a grid of faces is for.
enum class SelectGridPanelType { Normal, Resources, Expedition, EventBattle, ExpeditionAttack, Challenge };
ENUM_NAMES(SelectGridPanelType, Normal, Resources, Expedition, EventBattle, ExpeditionAttack, Challenge)

// The portrait of a unit, pilot, ship or captain in lists, grids and teams: as the tables have it, as the player has
// made it, or as an entry of the collection. A team slot can be dragged once a finger has rested on it.
class UIFaceIcon : public Component, public IPointerDown, public IPointerUp {
public:
    void Reset();

    // ---- what it is
    void SetCharInfo(const CharInfo* targetInfo, bool showStar);
    void SetPilotInfo(const PilotInfo* targetInfo, bool showStar);
    void SetShipInfo(const ShipInfo* targetInfo, bool showStar);
    void SetShipCaptainInfo(const ShipCaptainInfo* targetInfo, bool showStar);
    void SetStageInfo(const StageInfo* targetInfo); // an empty face
    // ---- what the player has made of it
    void SetUnitInfo(const NetUnitInfo* targetInfo);
    void SetPvpUnitInfo(const PvpTeamUnitSlot* targetInfo);
    void SetPilotInfo(const NetPilotInfo* targetInfo, bool isTeamList);
    void SetShipInfo(const NetShipInfo* targetInfo);
    void SetShipCaptainInfo(const NetShipCaptainInfo* targetInfo);
    // ---- an entry of the collection, grey until it is owned
    void SetupBtn(const CharInfo* charInfo, bool OwnedTarvex, int starCount, int maxStarCount);
    void SetupBtn(const PilotInfo* pilotInfo, bool OwnedPilot, int starCount, int maxStarCount);
    void SetupBtn(const ShipInfo* shipInfo, bool OwnedShip);

    // ---- marks; they stay until the next reset, the first two for longer
    bool IsSelected() const { return m_IsSelected; }
    void setSelected(bool isSelected);
    bool IsInParty() const { return m_IsInParty; }
    void setInParty(bool isInParty);
    bool IsDead() const { return m_IsDead; }
    void setDead(bool isDead);
    bool CanSelect() const { return m_CanSelect; }
    void setCanSelect(bool canSelect); // says why not, by the kind of its grid
    void SetPvpCoin(int BattlePoint);
    void SetPilotBuff(const std::string& gain);     // what he would add to a machine
    void ShowMask(bool isShow, bool showBlockMask); // grey, and dead to fingers
    void UpdateSelectedBtn(bool selectCur);         // here, or in another seat
    void SetFaceColor(const Color& color);          // grey for a machine that is down
    void Tint(const Color& color);                  // face and badge, over their own colours

    int GetCharInfoId() const { return m_CharInfoId; } // 0: empty
    CharacterPanelType m_isPilotItem = CharacterPanelType::Tarvex;
    DamageElementType m_DamageElementType = DamageElementType::NONE;
    SelectGridPanelType m_CantSeletType = SelectGridPanelType::Normal;
    bool isTeamIcon = false;
    bool m_CanDrag = false;
    bool m_OwnedTarvex = false, m_OwnedPilot = false, m_OwnedShip = false;
    Ref<UIButton> m_IconBtn; // for the handlers of screens
    Ref<SceneObject> m_RecommendIcon;

    void OnPointerDown(PointerEvent& event) override;
    void OnPointerUp(PointerEvent& event) override;

private:
    void SetCanDrag();
    bool Begin(CharacterPanelType kind, int id, const DynLoadedInlineTexture2D* head);
    void ShowUnit(const CharInfo* info, int id, int level, int quality, int star);
    void ShowStars(int value, int maximum);
    void ShowOwnedStars(int star, int maxStar);
    void ShowOwned(CharacterPanelType kind, bool isOwned);

    Ref<RecordPicture> m_FaceIcon;
    Ref<UICharElementType> m_ElementType;
    Ref<UICharRareImage> m_RareMask, m_PilotRareMask, m_RareIcon;
    Ref<UICharRareStarBar> m_RareStarBar;
    Ref<SceneObject> m_UnitLvBG;
    Ref<UILabel> m_UnitLv;
    Ref<SceneObject> m_SelectLight;
    Ref<UILabel> m_SelectLightText;
    Ref<SceneObject> m_InPartyObj;
    Ref<UILabel> m_PilotBuffText;
    Ref<SceneObject> m_Mask;
    Ref<Material> m_GrayMat;
    Ref<SceneObject> m_PvpCointObj;
    Ref<RecordPicture> m_PvpCoinIcon;
    Ref<UILabel> m_PvpCointText;
    Ref<SceneObject> m_CantSelectIcon;
    Ref<UILabel> m_CantSelectText;
    Ref<UIButton> m_ResetBtn;
    Ref<SceneObject> m_DeadIcon;
    Ref<Wiggle> m_Wiggle;
    int m_CharInfoId = 0;
    bool m_IsSelected = false, m_IsInParty = false, m_IsDead = false, m_CanSelect = true;

    DESCRIBED(UIFaceIcon, Component)
};
