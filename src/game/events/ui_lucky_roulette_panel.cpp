/*
 * Runs the lucky wheel: checks for a ticket, obtains a result, turns the light to the winning
 * sector and then shows the prize. A press goes through Play to Draw, which turns the server's
 * answer into a sector with SectorOf and waits for LuckyDrawCoroutine before it opens the popup.
 * The wheel's data may be absent, so each use of it is guarded. The ticket count is refreshed when
 * the item group changes.
 */
#include "engine/math/random.h"
#include "engine/math/rotation.h"
#include "engine/object/scene_object.h"
#include "engine/time/clocks.h"
#include "game/account/events/activity_records.h"
#include "game/account/follow.h"
#include "game/account/inventory_net.h"
#include "game/account/runtime_data_manager.h"
#include "game/events/prize_game.h"
#include "game/net/commands/activity_shop_commands.h"
#include "game/net/sending.h"
#include "game/prizes/event_time.h"
#include "game/ui/framework/input_block.h"
#include "game/ui/framework/popup_panel.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/ui_inv_item_slot.h"
#include "texts/PopupText.h"

// A wheel of eight sectors, counted anticlockwise from the top. Each spin takes a ticket.
class UILuckyRoulettePanel : public PrizeGame {
public:
    void OnStartDrawBtnPress()
    {
        if (IsPlaying() || !state().LuckyRouletteData) return;
        if (account().GetItemQty(state().LuckyRouletteData->ReqLuckyTicketItemId) < 1)
            popups().Confirm(say(PopupText::LUCKY_TICKETS_SHORT));
        else
            Play(Draw());
    }

protected:
    void created() override { follow(this, &UILuckyRoulettePanel::UpdateItemCount, account().itemGroup); }
    void enabled() override
    {
        for (const Ref<SceneObject>& part : {m_RouletteLight, m_CriX2Icon, m_CriX3Icon}) part->setOn(false);
        if (state().LuckyRouletteData) SetupPanel(*state().LuckyRouletteData);
    }

private:
    static constexpr float SECTOR = 45, TURN = 360;

    void SetupPanel(const LuckyRouletteData& wheel)
    {
        ShowEvent(eventSpanText(wheel.StartTime, wheel.EndTime), wheel.Image);
        if (!wheel.Title.empty()) write(m_EventTimeTitleText, wheel.Title);
        if (!wheel.Msg.empty()) write(m_InfoText, wheel.Msg);
        for (size_t i = 0; i < m_ItemSlot.size(); ++i) {
            // Slots without a prize are hidden, and prizes beyond the last slot aren't shown.
            const bool hasPrize = i < wheel.PrizeDatas.size();
            if (hasPrize) m_ItemSlot[i]->SetItemInfo(&wheel.PrizeDatas[i], true);
            show(m_ItemSlot[i], hasPrize);
        }
        UpdateItemCount();
    }
    void UpdateItemCount()
    {
        if (state().LuckyRouletteData) ShowTicket(state().LuckyRouletteData->ReqLuckyTicketItemId);
    }

    // Prizes 0 to 5 lie clockwise from the top; the two best ones fill sectors 1 and 2.
    static int SectorOf(const StartLuckRouletteResult& won)
    {
        // Levels 2 and 3 go to sectors 1 and 2 whatever their id; only level 1 is looked up in the
        // prize list.
        if (won.PrizeLevel == 2 || won.PrizeLevel == 3) return won.PrizeLevel - 1;
        if (won.PrizeLevel != 1 || !state().LuckyRouletteData) return 0;
        const auto& prizes = state().LuckyRouletteData->PrizeDatas;
        // Places run clockwise but sectors anticlockwise, hence 8 - place: place 1 is sector 7 and
        // place 5 is sector 3. Place 0 would give 8, which the remainder turns into 0.
        const auto place = std::ranges::find(prizes, won.PrizeId, &LuckyRoulettePrizeData::Id) - prizes.begin();
        return place < 6 ? int(8 - place) % 8 : 0;
    }

    Task Draw()
    {
        // Without online mode the spin is only for show: sector and multiplier are random, and no
        // prize popup follows.
        if (!GameConfig::EnableOnlineMode) {
            const int sector = chance().whole(0, 8);
            co_await LuckyDrawCoroutine(sector, chance().whole(1, 4));
            co_return;
        }
        Sending<CmdActivityStartLuckyRoulette> draw;
        co_await draw.send();
        if (draw.refused()) co_return;
        co_await LuckyDrawCoroutine(SectorOf(draw.result()), draw.result().PrizeMultiplier);
        popups().ConfirmBuyResources(draw.result().Resources);
    }

    void TurnLight(float angle)
    {
        // Rounds to the nearest sector, so the change falls midway between two: 22 degrees is
        // still 0, 23 is already 1. The number isn't wrapped and reaches 48 over six turns. Tick
        // runs once per change, not once per frame.
        const int sector = int(angle / SECTOR + 0.5f);
        if (std::exchange(m_LitSector, sector) != sector) Tick();
        m_RouletteLight->setLocalRotation(rotationFromAngles(0, 0, -angle));
    }

    // Six fast turns, then on to the sector.
    Task LuckyDrawCoroutine(int targetSlot, int multiplier)
    {
        // Held until the coroutine ends, the closing pause included.
        const InputBlock blocked;
        m_RouletteLight->setOn(true);
        m_CriX2Icon->setOn(multiplier == 2);
        m_CriX3Icon->setOn(multiplier == 3);
        float angle = 0;
        for (float time = 0; angle < 6 * TURN; co_await nextFrame()) {
            TurnLight(angle);
            const float step = float(clocks().step());
            // Speed is in degrees per second: 720 for the first second, then falling evenly over
            // three seconds to 180. At 2.5 seconds it is 720 - 540 * 0.5 = 450.
            angle += step * (720 - 540 * std::clamp((time - 1) / 3, 0.0f, 1.0f));
            time += step;
        }
        // The angle grows clockwise, so sector 2 lies at 360 - 90 = 270. Sector 0 gives 360, one
        // more whole turn.
        const float stop = TURN - SECTOR * float(targetSlot);
        // Taking off six turns keeps what the last step ran over, so the light doesn't jump. It
        // slows from 180 to 80 for the last 90 degrees.
        for (angle -= 6 * TURN; angle < stop; co_await nextFrame()) {
            TurnLight(angle);
            angle += float(clocks().step()) * (stop - angle > 90 ? 180 : 80);
        }
        // The last step may pass the target; this puts the light exactly on it.
        TurnLight(stop);
        co_await seconds(1.5);
        for (const Ref<SceneObject>& part : {m_RouletteLight, m_CriX2Icon, m_CriX3Icon}) part->setOn(false);
    }

    int m_LitSector = 0;

    Ref<SceneObject> m_RouletteLight, m_CriX2Icon, m_CriX3Icon;
    Ref<UILabel> m_EventTimeTitleText, m_InfoText;
    std::vector<Ref<UIInvItemSlot>> m_ItemSlot;

    DESCRIBED(UILuckyRoulettePanel, PrizeGame)
};
DESCRIBE(UILuckyRoulettePanel)
{
    FIELDS(m_RouletteLight, m_CriX2Icon, m_CriX3Icon, m_EventTimeTitleText, m_InfoText, m_ItemSlot);
    OPERATIONS(OnStartDrawBtnPress);
}
