#include "engine/audio/sound_source.h"
#include "engine/ui/label.h"
#include "engine/ui/toggle.h"
#include "game/account/alone.h"
#include "game/account/follow.h"
#include "game/account/inventory_net.h"
#include "game/net/commands/upgrade_commands.h"
#include "game/net/sending.h"
#include "game/tables/units/unit_info.h"
#include "game/ui/framework/popup_panel.h"
#include "game/ui/framework/record_picture.h"
#include "game/ui/framework/row_list.h"
#include "game/ui/framework/ui_fade_panel.h"
#include "texts/PopupText.h"

// The example that a new page is copied from: it lists the player's machines, follows the account, asks, and sends a
// command. Nobody but its layout names it, so it needs no header.

using NetUnit = std::shared_ptr<NetUnitInfo>;

// One machine, and what its next level costs.
class WorkshopRow : public Component {
public:
    void Show(const NetUnit& unit)
    {
        m_Unit = unit;
        m_Face->Show(unit->charInfo()->headIconRef);
        m_Name->setText(unit->charInfo()->DisplayName());
        m_Level->setText(std::to_string(unit->Level));
        m_Price->setText(std::to_string(unit->nextLevelCashCost()));
    }
    void OnLevelUpPress();

private:
    NetUnit m_Unit;
    Ref<RecordPicture> m_Face;
    Ref<UILabel> m_Name, m_Level, m_Price;

    DESCRIBED(WorkshopRow, Component)
};
DESCRIBE(WorkshopRow)
{
    FIELDS(m_Face, m_Name, m_Level, m_Price);
    OPERATIONS(OnLevelUpPress);
}

class Workshop : public Component {
public:
    void Refresh()
    {
        std::vector<NetUnit> units;
        for (const NetUnit& unit : account().unitGroup.GetNetObjectList())
            if (IsWanted(*unit)) units.push_back(unit);
        m_Units->Fill(units, &WorkshopRow::Show);
        m_Nothing->setOn(units.empty());
        m_Cash->setText(std::to_string(player().Cash));
    }
    void Close() { object().getAbove<UIFadePanel>()->FadeOutPanel(); }

    void AskLevelUp(const NetUnit& unit)
    {
        const int price = unit->nextLevelCashCost();
        if (unit->Level >= player().Level)
            popups().Confirm(say(PopupText::UP_TO_OWN_LEVEL, player().Level));
        else if (price > player().Cash)
            popups().ConfirmNotEnoughCash(say(PopupText::CASH_SHORT));
        else
            popups().ConfirmOk(say(PopupText::LEVEL_UP_TO, price, unit->charInfo()->DisplayName(), unit->Level + 1),
                               {this, [this, unit] { start(LevelUp(unit)); }});
    }

protected:
    void created() override { follow(this, &Workshop::Refresh, player(), account().unitGroup); }
    void enabled() override { Refresh(); }

private:
    bool IsWanted(const NetUnitInfo& unit) const
    {
        const CharInfo* info = unit.charInfo(); // none for a machine that only the server knows yet
        if (!info || !unit.isUnlocked()) return false;
        return m_Tabs[0]->isOn() || m_Tabs[size_t(info->defaultDamageElementType)]->isOn();
    }

    // The list shows the new level by itself: the account has changed.
    Task LevelUp(NetUnit unit)
    {
        Sending<CmdUpgradeUnit> up{{.Type = UpgradeUnitData::UpgradeType::Level,
                                    .CharInfoId = unit->CharInfoId,
                                    .FromValue = unit->Level,
                                    .ToValue = unit->Level + 1}};
        co_await up.send([&] { // without a server
            Alone::Pay(unit->nextLevelCashCost());
            Alone::Change(account().unitGroup, unit->CharInfoId, [](NetUnitInfo& changed) { ++changed.Level; });
        });
        if (!up.refused()) m_Done->play();
    }

    std::vector<Ref<UIToggle>> m_Tabs; // all, then one for each element
    Ref<RowList> m_Units;
    Ref<SceneObject> m_Nothing; // the text for an empty list
    Ref<UILabel> m_Cash;
    Ref<SoundSource> m_Done;

    DESCRIBED(Workshop, Component)
};
DESCRIBE(Workshop)
{
    FIELDS(m_Tabs, m_Units, m_Nothing, m_Cash, m_Done);
    OPERATIONS(Refresh, Close);
}

void WorkshopRow::OnLevelUpPress() { object().getAbove<Workshop>()->AskLevelUp(m_Unit); }
