/*
 * Lays out one screen of widgets, row by row, each row under a line of text that quotes the calls
 * behind it, and keeps the result as a picture. Small lambdas place the captions, slots and faces;
 * those for slots and faces move a shared x to the right after each one, so the order of calls is
 * the order on the screen. Time then passes without drawing, and a single step draws what is kept.
 * The test itself only demands that loading the content raised no problems.
 */
#include "keep_picture.h"
#include "widgets_fixture.h"

#include "engine/render/camera.h"
#include "engine/render/drawing.h"
#include "engine/render/graphics.h"
#include "engine/ui/label.h"
#include "game/tables/item_info.h"
#include "game/tables/ships/ship_captain_info.h"
#include "game/tables/ships/ship_info.h"
#include "game/tables/units/pilot_info.h"
#include "game/tables/units/unit_info.h"
#include "game/ui/widgets/ui_char_element_type.h"
#include "game/ui/widgets/ui_char_rare_star_bar.h"
#include "game/ui/widgets/ui_face_icon.h"
#include "game/ui/widgets/ui_inv_item_slot.h"
#include "game/ui/widgets/ui_player_face_icon.h"
#include "game/ui/widgets/ui_resource_item_slot.h"
#include "game/ui/widgets/ui_tarvex_icon.h"
#include "game/ui/widgets/ui_tarvex_name_text.h"
#include "game/ui/widgets/ui_toggle_button.h"

namespace {
class WidgetPictures : public Widgets {
protected:
    // Has the size of the layout below, whose positions are pixels from the top left of 1280 x
    // 720.
    std::unique_ptr<Graphics> graphics = Graphics::offscreen(1280, 720);
};
}

// docs/widgets.png is this picture.
TEST_F(WidgetPictures, EachStandsBesideTheLineThatMakesIt)
{
    using enum ResourceDataEnum;
    SceneObject& eye = SceneObject::make("Eye");
    eye.setTag(Camera::MAIN_TAG);
    eye.add<Camera>();
    // y counts downwards from the top edge. Anchors and pivot lie in the top left corner, where up
    // is positive, hence the minus: y = 142 becomes -142.
    const auto line = [&](const std::string& words, float y) {
        SceneObject& object = SceneObject::make("Line", canvas);
        UILabel& label = object.add<UILabel>();
        label.rect().setAnchors({0, 1}, {0, 1});
        label.rect().setPivot({0, 1});
        label.rect().setAnchoredPosition({24, -y});
        label.rect().setSize({1240, 24});
        label.setSize(16);
        label.setText(words);
    };
    line("parts/ItemSlot: slot->SetItemInfo(&reward, true)    SetupCount(2, 5)    ShowVipOpen(20)    SetGetIcon(true, "
         "false)",
         8);
    float x = 24;
    // Fills a slot at the current x and moves on by 104. Twelve slots are made, so the last begins
    // at 24 + 11 * 104 = 1168 and still fits into the width. The slot is returned so that a call
    // can add a count, a lock or an icon.
    const auto slot = [&](ResourceDataEnum kind, int id, int qty) -> UIInvItemSlot& {
        ResourceData data = ResourceData::of(kind, id, qty);
        data.Level = 24;
        data.Star = 3;
        UIInvItemSlot& made = add<UIInvItemSlot>("parts/ItemSlot", {x, 36});
        // Characters, pilots and ships get the two middle flags the other way round from shards,
        // items and money.
        const bool isWhole = kind == CHAR || kind == PILOT || kind == SHIP;
        made.SetItemInfo(&data, !isWhole, isWhole, true);
        x += 104;
        return made;
    };
    slot(CASH, 0, 40000);
    slot(PIBOCOIN, 0, 50);
    slot(ENERGY, 0, 12);
    slot(ITEM, 3001, 12);
    slot(ITEM, 3005, 12).SetupCount(2, 5);
    slot(ITEM, 3040, 1).SetGetIcon(true, false);
    slot(CHAR, 1003, 1);
    slot(CHAR_SHARD, 1009, 80);
    slot(PILOT, StaticResManager::GetInfoList<PilotInfo>()[3]->pilotInfoId, 1);
    slot(SHIP, StaticResManager::GetInfoList<ShipInfo>()[1]->shipInfoId, 1);
    slot(CAP_SHARD, StaticResManager::GetInfoList<ShipCaptainInfo>()[0]->shipCaptainInfoId, 5);
    slot(GOLDCOIN, 0, 100).ShowVipOpen(20);

    line("parts/FaceIcon: face->SetUnitInfo(unit.get())    SetCharInfo(info, true)    SetPilotInfo(info, true)    "
         "setSelected(true)    setDead(true)",
         142);
    x = 28;
    // Starts at 28 and moves on by 124 after each face, so x is always the place of the next one.
    const auto face = [&]() -> UIFaceIcon& {
        UIFaceIcon& made = add<UIFaceIcon>("parts/FaceIcon", {x, 174});
        x += 124;
        return made;
    };
    InventoryNet& account = *InventoryNet::I();
    // The test of x ends the units at 400: at most three appear, at 28, 152 and 276. The seven
    // faces that follow then end with one at 1144. Without the limit, an account with many units
    // would push them off the picture.
    for (const auto& unit : account.unitGroup.GetNetObjectList())
        if (x < 400 && unit->isUnlocked()) face().SetUnitInfo(unit.get());
    face().SetCharInfo(StaticResManager::GetInfoByID<CharInfo>(1004), true);
    face().SetPilotInfo(StaticResManager::GetInfoList<PilotInfo>()[5].get(), true);
    // Needs an account with at least one ship, since front() of an empty list is undefined.
    face().SetShipInfo(account.shipGroup.GetNetObjectList().front().get());
    UIFaceIcon& chosen = face();
    chosen.SetCharInfo(StaticResManager::GetInfoByID<CharInfo>(1009), true);
    chosen.setSelected(true);
    UIFaceIcon& dead = face();
    dead.SetCharInfo(StaticResManager::GetInfoByID<CharInfo>(1007), true);
    dead.setDead(true);
    UIFaceIcon& away = face();
    away.SetCharInfo(StaticResManager::GetInfoByID<CharInfo>(1006), true);
    // The reason is set before setCanSelect(false), the same order as in the test of faces that
    // cannot be chosen.
    away.m_CantSeletType = SelectGridPanelType::Expedition;
    away.setCanSelect(false);
    face().SetupBtn(StaticResManager::GetInfoByID<CharInfo>(1008), false, 2, 5);

    line("parts/PlayerFace: face->SetupBtn(player.FaceIconId, false, player.VipLevel)    parts/SmallFace: "
         "icon->SetupBtn(info, isOwned, stars, maxStars)",
         304);
    add<UIPlayerFaceIcon>("parts/PlayerFace", {28, 336}).SetupBtn(1003, false, 0);
    add<UIPlayerFaceIcon>("parts/PlayerFace", {132, 336}).SetupBtn(3001, true, 12, "", "", "", 31);
    add<UITarvexIcon>("parts/SmallFace", {252, 344})
        .SetupBtn(StaticResManager::GetInfoByID<CharInfo>(1003), true, 3, 5);
    add<UITarvexIcon>("parts/SmallFace", {336, 344})
        .SetupBtn(StaticResManager::GetInfoByID<CharInfo>(1004), false, 0, 5);

    line("parts/StarBar: stars->setMaxRareStar(5), stars->setRareStar(3)    parts/Element: "
         "badge->SetByElementType(PAPER)    parts/Name: name->SetTarvexName(words, quality)",
         446);
    for (int stars : {3, 5, 7}) {
        UICharRareStarBar& bar = add<UICharRareStarBar>("parts/StarBar", {float(stars - 3) * 70 + 24, 484});
        // Three stars get a maximum of five, so that this bar has empty places too; the others are
        // full. The bars begin at 24, 164 and 304.
        bar.setMaxRareStar(stars == 3 ? 5 : stars);
        bar.setRareStar(stars);
    }
    // The badges stand at 464, 508 and 552, between the last bar and the first name.
    for (int element : {1, 2, 3})
        add<UICharElementType>("parts/Element", {float(element) * 44 + 420, 476})
            .SetByElementType(DamageElementType(element));
    x = 510;
    // x grows before it is used, so the names begin at 632 and not at 510, and the last at 1120.
    for (int quality : {2, 5, 9, 14, 20})
        add<UITarvexNameText>("parts/Name", {x += 122, 476}).SetTarvexName("纸鹭", quality);

    line("popups/RewardCell: cell->SetInfoByResource(reward, isNew, false, false)    parts/Tab: "
         "tab->InitToggleBtn(text, group, {this, &X::OnTab})",
         536);
    add<UIResourceItemSlot>("popups/RewardCell", {24, 568})
        .SetInfoByResource(ResourceData::of(ITEM, 3002, 20), true, false, false);
    add<UIResourceItemSlot>("popups/RewardCell", {328, 568})
        .SetInfoByResource(ResourceData::of(CASH, 0, 40000), false, true, false);
    UIToggleButton& tab = add<UIToggleButton>("parts/Tab", {660, 580});
    tab.InitToggleBtn("仓库", nullptr, {});
    tab.SetToggleOn(true);
    UIToggleButton& second = add<UIToggleButton>("parts/Tab", {830, 580});
    second.InitToggleBtn("机库", nullptr, {});
    second.ShowRedPoint(true);

    Drawing::setSwitchedOn(false);
    // A second passes with drawing switched off, so that whatever moves or loads over time can get
    // on without the cost of pictures. The step of zero seconds then draws once without moving
    // anything further. Drawing must be on again before that step, or there would be nothing to
    // keep.
    engine.run(1);
    Drawing::setSwitchedOn(true);
    engine.step(0);
    keepPicture("widgets");
    EXPECT_TRUE(content.problems().empty());
}
