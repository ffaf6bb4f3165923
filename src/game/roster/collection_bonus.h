#pragma once
#include "engine/object/component.h"

class CharInfo;
class RowList;
class UICharRareStarBar;
class UILabel;
struct CharStarCollectBonus;

// What a machine gives the whole collection once it has so many stars; grey until then.
class UICollectionBonusSlot : public Component {
public:
    void SetCollectBonus(const CharStarCollectBonus& collectBonus, int curStar);

    static void Fill(RowList& slots, const CharInfo& unit, int curStar);

private:
    Ref<UICharRareStarBar> m_CollectBonusStars;
    Ref<UILabel> m_CollectBonusText;

    DESCRIBED(UICollectionBonusSlot, Component)
};

// The shards that fit every machine of an element.
class UIUniversalShardDisplay : public Component {
protected:
    void created() override;
    void enabled() override;

private:
    void Show();

    Ref<RowList> m_ItemList;

    DESCRIBED(UIUniversalShardDisplay, Component)
};
