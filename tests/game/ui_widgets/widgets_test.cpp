/*
 * Tests the widgets by what a player would see: most checks turn the tree below a widget into one
 * string of names, texts and sprites, and search or compare that string. The first tests fill
 * stars, names, slots and faces, often filling one widget again to catch leftovers. The later ones
 * press, hold and swipe, or let time run for boxes that open by themselves. The account comes from
 * the fixture and is shared through InventoryNet::I().
 */
#include "widgets_fixture.h"

#include "engine/text/format.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "game/tables/ships/ship_captain_info.h"
#include "game/tables/ships/ship_info.h"
#include "game/tables/units/pilot_info.h"
#include "game/tables/units/unit_info.h"
#include "game/ui/framework/popup_panel.h"
#include "game/ui/widgets/long_press_btn_function.h"
#include "game/ui/widgets/swipe_controller.h"
#include "game/ui/widgets/ui_char_rare_image.h"
#include "game/ui/widgets/ui_char_rare_star_bar.h"
#include "game/ui/widgets/ui_face_icon.h"
#include "game/ui/widgets/ui_inv_item_slot.h"
#include "game/ui/widgets/ui_resource_item_slot.h"
#include "game/ui/widgets/ui_tarvex_name_text.h"
#include "texts/UIText.h"

using enum ResourceDataEnum;

// The names of all that is shown below an object, with what is written there.
static std::string shownBelow(const SceneObject& object)
{
    // Goes depth first and leaves out a switched off child with everything below it; the object
    // itself is not named. A label gives "Quantity=4 ", a picture "Picture#" and the number of its
    // sprite, so two widgets with equal strings show the same sprites as well as the same words.
    std::string shown;
    for (SceneObject* child : object.children()) {
        if (!child->isOn()) continue;
        const UILabel* label = child->get<UILabel>();
        const UIImage* image = child->get<UIImage>();
        shown += child->name() + (label ? "=" + label->text() : "");
        if (image && image->sprite()) shown += "#" + std::to_string(image->sprite().instance());
        shown += " " + shownBelow(*child);
    }
    return shown;
}

TEST_F(Widgets, ARowOfStarsShowsWhatIsFilledInWhateverOrderItIsTold)
{
    struct {
        int value, maximum;
        const char* shown; // filled, empty, or one great star
    } const cases[] = {{5, 3, "***"}, {3, 5, "***--"}, {9, 7, "S"}, {0, 0, ""}, {-1, 2, "--"}};
    // A value beyond the maximum is cut (5 of 3 gives three filled), a negative one counts as none
    // (-1 of 2 gives two empty), and 9 of 7 becomes the single great star.
    for (const auto& [value, maximum, shown] : cases)
        for (bool valueFirst : {true, false}) {
            UICharRareStarBar& bar = add<UICharRareStarBar>("parts/StarBar");
            // Here the value arrives while the bar still has the maximum it was made with, and
            // once more afterwards. Both ways must end alike.
            if (valueFirst) bar.setRareStar(value);
            bar.setMaxRareStar(maximum);
            bar.setRareStar(value);
            std::string seen;
            const Asset* filled = content.asset("icons/starOn", kindOf<Ref<Sprite>>());
            // Stars that are switched off are passed over, so the string has just the places in
            // use. Filled and empty differ only by their sprite, which is compared by its address.
            for (SceneObject* star : bar.object().children())
                if (star->isOn())
                    seen += star->name() == "Super" ? 'S' : star->get<UIImage>()->sprite().get() == filled ? '*' : '-';
            EXPECT_EQ(seen, shown) << value << " of " << maximum;
        }
}

TEST_F(Widgets, NamesTellTheQuality)
{
    // The number behind the plus is not the quality itself, but starts again with the colours: 3
    // has none, 24 has +6 and 26 has +1.
    EXPECT_EQ(UITarvexNameText::ColoredTarvexName("A", 2), "<color=lime>A  +2</color>");
    EXPECT_EQ(UITarvexNameText::ColoredTarvexName("A", 3), "<color=cyan>A</color>");
    EXPECT_EQ(UITarvexNameText::ColoredTarvexName("A", 24), "<color=red>A  +6</color>");
    EXPECT_EQ(UITarvexNameText::ColoredTarvexName("A", 26, true), "<color=white>A  +1</color>");
}

TEST_F(Widgets, ARarityBeyondTheSetShowsTheLastEntry)
{
    const UICharRareImage& badges = *content.object("parts/RarityBadges")->get<UICharRareImage>();
    Ref<Sprite> none, lowest, highest, beyond;
    EXPECT_TRUE(badges.FindRareSprite(0, none));
    EXPECT_TRUE(badges.FindRareSprite(1, lowest));
    EXPECT_TRUE(badges.FindRareSprite(7, highest));
    // Beyond the last entry the answer is false, yet the sprite is still set. A caller that
    // ignores the answer shows the highest badge rather than nothing. Rarity 0 counts as found and
    // shares its sprite with 1.
    EXPECT_FALSE(badges.FindRareSprite(8, beyond));
    EXPECT_EQ(none, lowest);
    EXPECT_EQ(beyond, highest);
    EXPECT_NE(lowest, highest);
}

TEST_F(Widgets, ASlotShowsEachKindOfThingAndKeepsNothingOfTheLastOne)
{
    // The level against which ShowVipOpen is checked further down: 5 is open, 6 is shaded.
    InventoryNet::I()->playerInfo.VipLevel = 5;
    UIInvItemSlot& slot = add<UIInvItemSlot>("parts/ItemSlot");
    // Looks for a piece of the string, so a short name also matches inside a longer one.
    const auto shows = [&](std::string_view part) { return shownBelow(slot.object()).find(part) != std::string::npos; };
    const auto fill = [&](ResourceDataEnum kind, int id, int qty, int bonus = 0) {
        const ResourceData data = ResourceData::of(kind, id, qty);
        slot.SetItemInfo(&data, true, false, true, bonus);
    };
    fill(CASH, 0, 3, 150);
    // A bonus of 150 makes 3 * 150 / 100 = 4.5, and the check looks for 4. The slot stays the same
    // in all the fillings that follow, so each also shows that the last one's marks are gone.
    EXPECT_TRUE(shows("Cash") && shows("Quantity=4"));
    fill(ITEM, 3055, 2);
    EXPECT_TRUE(shows("Special") && shows("Picture") && !shows("Cash"));
    fill(ITEM, 3056, 2);
    EXPECT_FALSE(shows("Special"));

    // Rare shards glow: more when there are enough to wake their owner.
    for (const Ref<CharInfo>& unit : StaticResManager::GetInfoList<CharInfo>()) {
        // One shard short of the cost and exactly the cost are the two sides of the border. A unit
        // of rarity 4 has no Good at cost - 1 but Great at cost; one of rarity 5 has both in turn.
        const int cost = unit->GetShardUnlockCost();
        fill(CHAR_SHARD, unit->charInfoId, cost - 1);
        EXPECT_EQ(shows("Good"), unit->rare >= 5) << unit->charInfoId;
        fill(CHAR_SHARD, unit->charInfoId, cost);
        EXPECT_EQ(shows("Great"), unit->rare >= 4) << unit->charInfoId;
    }

    slot.SetupCount(2, 3);
    // Two of three is too few, so the count in hand turns red.
    EXPECT_TRUE(shows("Quantity=<color=red>2</color>/3"));
    slot.ShowVipOpen(5);
    EXPECT_TRUE(shows("Vip") && !shows("Shade"));
    slot.ShowVipOpen(6);
    EXPECT_TRUE(shows("Shade"));
    slot.SetItemInfo(static_cast<const ResourceData*>(nullptr), true);
    // shownBelow puts a space behind each entry, so "Quantity= " also fits an empty text. Emptying
    // the slot must take the Vip mark away as well.
    EXPECT_TRUE(shows("Quantity= ")) << shownBelow(slot.object());
    EXPECT_FALSE(shows("Vip"));
}

TEST_F(Widgets, AFaceThatIsFilledAgainLooksLikeAFreshOne)
{
    InventoryNet& account = *InventoryNet::I();
    // Covers faces made from the tables, from the account's own records, from no unit at all, and
    // from a star count of -1. The calls differ in what they set, which is how something of the
    // last one could remain.
    const std::vector<std::function<void(UIFaceIcon&)>> fills{
        [&](UIFaceIcon& face) { face.SetCharInfo(StaticResManager::GetInfoByID<CharInfo>(1003), true); },
        [&](UIFaceIcon& face) { face.SetPilotInfo(StaticResManager::GetInfoList<PilotInfo>()[2].get(), true); },
        [&](UIFaceIcon& face) { face.SetShipInfo(StaticResManager::GetInfoList<ShipInfo>()[1].get(), false); },
        [&](UIFaceIcon& face) {
            face.SetShipCaptainInfo(StaticResManager::GetInfoList<ShipCaptainInfo>()[1].get(), true);
        },
        [&](UIFaceIcon& face) { face.SetUnitInfo(account.unitGroup.GetNetObjectList()[0].get()); },
        [&](UIFaceIcon& face) { face.SetPilotInfo(account.pilotGroup.GetNetObjectList()[0].get(), true); },
        [&](UIFaceIcon& face) { face.SetShipInfo(account.shipGroup.GetNetObjectList()[0].get()); },
        [&](UIFaceIcon& face) { face.SetUnitInfo(nullptr); },
        [&](UIFaceIcon& face) { face.SetupBtn(StaticResManager::GetInfoByID<CharInfo>(1004), false, -1, 0); },
    };
    UIFaceIcon& used = add<UIFaceIcon>("parts/FaceIcon");
    for (int round = 0; round < 100; ++round) {
        // With nine fills, a step of 7 takes each once in nine rounds: 0, 7, 5, 3, 1, 8, 6, 4, 2.
        // round / 9 then shifts the start, so the next nine begin at 1.
        const auto& fill = fills[size_t(round * 7 + round / 9) % fills.size()];
        UIFaceIcon& fresh = add<UIFaceIcon>("parts/FaceIcon");
        fill(used);
        fill(fresh);
        // Only the used face has a past; the fresh one is made anew in each round and is the
        // measure. ASSERT stops at the first difference, since later rounds would build on it.
        ASSERT_EQ(shownBelow(used.object()), shownBelow(fresh.object())) << round;
        fresh.object().destroy();
        frame();
    }
}

TEST_F(Widgets, AFaceThatCannotBeChosenSaysWhy)
{
    UIFaceIcon& face = add<UIFaceIcon>("parts/FaceIcon");
    const auto shows = [&](std::string_view part) { return shownBelow(face.object()).find(part) != std::string::npos; };
    face.SetCharInfo(StaticResManager::GetInfoByID<CharInfo>(1003), true);
    face.m_CantSeletType = SelectGridPanelType::Expedition;
    face.setCanSelect(false);
    EXPECT_TRUE(shows("CantSelect") && shows(say(UIText::ON_EXPEDITION)) && !shows("Wake"));
    face.m_CantSeletType = SelectGridPanelType::Challenge;
    // Called again after the reason has changed. The same face has to drop the first message as
    // well as show the second.
    face.setCanSelect(false);
    EXPECT_TRUE(shows("Wake") && !shows("CantSelect"));
}

// ---- fingers

TEST_F(Widgets, TheBubbleLivesAsLongAsTheFingerRestsAndOpensTowardsTheMiddle)
{
    // PopupPanel::Instance() is used right after this, so the host with its two popups must be
    // made first.
    content.put("Hub.yaml", "{use: popups/Host, set: {m_PopupPanelList: [popups/ConfirmPanel, popups/ItemInfoPopup]}}");
    content.make("Hub");
    PopupBase& bubble = *PopupPanel::Instance()->GetPopup("ItemInfoPopup");
    const ResourceData reward = ResourceData::of(ITEM, 3001, 5);
    // One slot near each corner. A bubble that always opened to the same side would leave the
    // screen at one of them.
    for (const Vector2& at : {Vector2(20, 20), Vector2(1160, 20), Vector2(20, 600), Vector2(1160, 600)}) {
        UIInvItemSlot& slot = add<UIInvItemSlot>("parts/ItemSlot", at);
        slot.object().setName("Slot");
        slot.m_UIType = ItemSlotUIType::Main;
        slot.SetItemInfo(&reward, true);
        const int finger = player.press("Slot");
        frame();
        ASSERT_TRUE(bubble.IsDisplay());
        EXPECT_TRUE(sees(reward.GetDisplayName()));
        const auto corners = UIRect::of(bubble.object())->worldCorners();
        // Corner 0 has the smallest x and y and corner 2 the largest, so these two suffice to keep
        // the bubble inside 1280 x 720.
        EXPECT_TRUE(corners[0].x >= 0 && corners[0].y >= 0 && corners[2].x <= 1280 && corners[2].y <= 720);
        if (at.y < 100) { // a list that is filled anew takes the slot away
            // The finger is still down here. The bubble must close at once, with no frame in
            // between, and stay closed when the finger lifts; for the two lower slots the lift
            // itself closes it.
            slot.object().setOn(false);
            EXPECT_FALSE(bubble.IsDisplay());
        }
        player.lift(finger);
        EXPECT_FALSE(bubble.IsDisplay());
        slot.object().destroy();
        frame();
    }
    // This slot is never filled, so the tap can only close the bubble, not open another.
    add<UIInvItemSlot>("parts/ItemSlot").object().setName("Silent");
    PopupPanel::Instance()->PopupItemInfo(reward, nullptr, ItemSlotUIType::Main, {100, 100});
    player.tap("Silent");
    EXPECT_FALSE(bubble.IsDisplay()) << "any cell closes it";
}

TEST_F(Widgets, ALongPressRepeatsItsStepUntilItIsEnded)
{
    SceneObject& cell = add<UIInvItemSlot>("parts/ItemSlot").object();
    cell.setName("Cell");
    LongPressBtnFunction& press = cell.add<LongPressBtnFunction>();
    int steps = 0, ends = 0;
    press.m_UIType = ItemSlotUIType::Main;
    press.isShowPopup = false;
    press.m_LongPressBtnCallBack = [&](const ResourceData&) { ++steps; };
    press.m_EndLongPressBtnCallBack = [&](const ResourceData&) { ++ends; };
    player.tap("Cell");
    // A press without an item makes no step, but its end is still reported.
    EXPECT_EQ(std::pair(steps, ends), std::pair(0, 1)) << "without anything in it";
    press.m_ItemData = ResourceData::of(ITEM, 3104, 1);
    // Seconds become frames at 60 each: 18, 33 and 48. The first quarter second after 0.3 adds one
    // step, the next adds two, so the steps come faster the longer the finger rests.
    for (const auto& [seconds, expected] : {std::pair(0.3, 1), {0.55, 2}, {0.8, 4}}) {
        steps = ends = 0;
        player.hold("Cell", int(seconds * 60));
        EXPECT_EQ(steps, expected) << seconds;
        EXPECT_EQ(ends, 1);
    }
    steps = ends = 0;
    const int finger = player.press("Cell");
    press.StopTheCoroutine();
    engine.run(1);
    // The one step came with the press, before the stop. A whole second more adds none, and
    // stopping does not count as an end.
    EXPECT_EQ(steps, 1);
    EXPECT_EQ(ends, 0);
    player.lift(finger);
}

TEST_F(Widgets, ASwipeCountsBeyondTenPixels)
{
    SwipeController& swipe = canvas->add<SwipeController>();
    std::string heard;
    swipe.OnLeftCallFunc.add([&] { heard += 'L'; });
    swipe.OnRightCallFunc.add([&] { heard += 'R'; });
    // Exactly 10 either way is no swipe, 10.5 goes right and -20 left. The 300 pixels upwards in
    // each drag change nothing.
    for (float way : {10.0f, 10.5f, -10.0f, -20.0f}) {
        PointerEvent event;
        event.position = {100, 100};
        swipe.OnBeginDrag(event);
        event.position = {100 + way, 400};
        swipe.OnEndDrag(event);
    }
    EXPECT_EQ(heard, "RL");
}

// ---- boxes

TEST_F(Widgets, ARewardComesOutOfItsBoxOnceAndOnlyForItsOwnFilling)
{
    UIResourceItemSlot& cell = add<UIResourceItemSlot>("popups/RewardCell");
    const auto shows = [&](std::string_view part) { return shownBelow(cell.object()).find(part) != std::string::npos; };
    const ResourceData item = ResourceData::of(ITEM, 3121, 1), shards = ResourceData::of(CHAR_SHARD, 1003, 5);
    // The last number is the time until the box opens. BoxOpener is not set yet, so even three
    // seconds leave it shut.
    cell.SetInfoByResource(item, false, false, false, true, false, 0.5f);
    engine.run(3);
    EXPECT_TRUE(shows("Silver") && !shows("ItemSlot")) << "nobody opens it outside a battle";
    // BoxOpener belongs to the class, not to this cell, and any component will do here.
    UIResourceItemSlot::BoxOpener = Ref<Component>(&canvas->add<SwipeController>());
    cell.SetInfoByResource(item, false, false, false, true, false, 0.5f);
    cell.SetInfoByResource(shards, false, false, false, true, false, 2);
    // At 1.5 seconds the first filling's 0.5 is long over, while the second's 2 is not. Another
    // 1.5 brings it to 3, and the box opens.
    engine.run(1.5);
    EXPECT_TRUE(shows("Gold") && !shows("ItemSlot")) << "the first filling's box must not open";
    engine.run(1.5);
    EXPECT_TRUE(shows("ItemSlot") && shows("Name=") && !shows("Gold"));
}
