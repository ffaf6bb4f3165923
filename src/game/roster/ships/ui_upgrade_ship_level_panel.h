#pragma once
#include "game/roster/ships/ui_ship_panel.h"

#include <array>

class LongPressBtnFunction;
class UILabel;
class UIShardBar;
class UIUpgradeItem;

// Ships learn from logbooks. While a finger rests on a kind of them they are read one by one, and the card shows the
// level that comes of it; the server hears of all at once when the finger is lifted.
class UIUpgradeShipLevelPanel : public Component, public IShipTab {
public:
    void ShowShip(const NetShip& ship, UIShipCardPanel& card) override;
    void ExecuteUpgradeToMaxLevel();

protected:
    void created() override;
    void disabled() override { m_Held = NONE; } // what was not sent is not spent

private:
    static constexpr size_t NONE = size_t(-1);
    using Chips = std::array<int, 4>; // of each kind

    void StartAddItem(size_t kind);
    void AddExpItem(size_t kind);
    void EndAddItem(size_t kind);
    void SpendWhatWasRead();
    Chips ChipsToTheTop() const;
    Task Spend(Chips chips, bool showsFlash);
    void ShowExp();
    void ShowChips();

    NetShip m_CurAttrib;
    NetShip m_DummyShip; // the same with what is being read
    Ref<UIShipCardPanel> m_CardPanel;
    size_t m_Held = NONE; // the kind under the finger
    int m_Fed = 0;        // of it, and not spent yet
    int m_Left = 0;       // of it to be read

    Ref<UIShardBar> m_ExpBar;
    Ref<UILabel> m_SkillName, m_SkillInfo, m_SkillEffectName;
    std::vector<Ref<UIUpgradeItem>> m_ItemSlot; // of each kind of logbook
    std::vector<Ref<LongPressBtnFunction>> m_Hands;
    Ref<SceneObject> m_LevelUpRedPoint, m_LevelUpGroup, m_LevelMaxObj;

    DESCRIBED(UIUpgradeShipLevelPanel, Component)
};
