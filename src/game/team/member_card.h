#pragma once
#include "engine/event/event.h"
#include "engine/object/scene_object.h"

class ClipPlayer;
class DynLoadedInlineTexture2DWithUVRect;
class RecordPicture;
class UICharRareImage;
class UICharRareStarBar;
class UILabel;
class UITarvexNameText;

// The large card of a member of the roster, with the flash of an improvement. Machines, pilots and ships each have
// their own kind, which fills in what it shows; a layout may leave out whatever it has no room for.
class MemberCard : public Component {
public:
    // Calls `ended` after the flash, or when the card is hidden before that. If the flash is restarted, all handlers
    // are called at its end. A card without a flash never calls it.
    virtual void PlayLevelUpAnimation(Callback<> ended = {});
    bool CanFlash() const { return m_LevelUpAnimation && isActiveAndEnabled(); }
    void ShowRareEffect(bool isShow); // the glow behind the rarest ones
    void ShowBattlePoint(int battlePoint);

protected:
    // ---- for the kinds
    void ShowPicture(const DynLoadedInlineTexture2DWithUVRect& picture); // stays while the card is hidden
    void ShowRare(int rare, int series);
    void ShowStars(int star, int maxStar);
    void ShowLevel(int level, std::string_view pattern = "Lv {0}");
    void ShowFrame(int band); // around the picture and behind the name

    void enabled() override { EndFlash(); }
    void disabled() override { EndFlash(); }
    void frame() override;

    Ref<UITarvexNameText> m_CharName;

private:
    void EndFlash();

    Ref<RecordPicture> m_CharCG;
    Ref<UILabel> m_CharLevel, m_BattlePoint;
    Ref<UICharRareStarBar> m_RareBar;
    Ref<UICharRareImage> m_BackgroundColor, m_NameBackgroundColor, m_RareImage;
    Ref<UILabel> m_SeriesName;
    Ref<SceneObject> m_CardSlot_Ur_Effect, m_CardSlot_Ssr_Effect;
    Ref<ClipPlayer> m_LevelUpAnimation; // begins whenever its object is shown
    std::vector<Callback<>> m_WhenFlashEnds;
    int m_Rare = 0;

    DESCRIBED(MemberCard, Component)
};
