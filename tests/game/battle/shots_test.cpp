#include "battlefield.h"

#include "game/battle/control/unit_player.h"
#include "game/battle/projectiles/bullet.h"

class Shots : public Battlefield {};

TEST_F(Shots, EveryMachineHurtsWithWhatItHolds)
{
    Bullet::CacheEnable();
    for (const Ref<CharInfo>& info : StaticResManager::GetInfoList<CharInfo>()) {
        Unit& unit = player(info->charInfoId, {0, 0, 0});
        Unit& other = enemy(2001, {0, 0, 5}, {.hpMax = 1000000});
        other.unitControllerComponent->setEnabled(false);
        auto* hands = unit.object().get<UnitPlayer>();
        hands->onAttackButtonPressed(true);
        const bool hurts = waitFor([&] { return other.attrib().CurHp() < 1000000; }, 5);
        EXPECT_TRUE(hurts) << info->charInfoId;
        unit.object().destroy();
        other.object().destroy();
        engine.run(0.1);
    }
}
