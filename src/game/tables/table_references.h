#pragma once
#include "game/assets/references/dyn_loaded_inline_res.h"

// One kind of reference for each table.
#define TABLES(use)                                                                                                    \
    use(CharInfoRes) use(ChapterInfoRes) use(StageInfoRes) use(PilotInfoRes) use(ItemInfoRes) use(VIPInfoRes)          \
    use(CharUnionInfoRes) use(MainMissionInfoRes) use(DailyMissionInfoRes) use(NewbieDailyMissionInfoRes)              \
    use(GuildSupplyInfoRes) use(GuildLevelInfoRes) use(GuildBattleFrontInfoRes) use(NewbieGiftInfoRes)                 \
    use(DepositGiftInfoRes) use(TimedGiftInfoRes) use(ExpeditionInfoRes) use(PermanentLoginInfoRes) use(ShipInfoRes)   \
    use(ShipCaptainInfoRes) use(InviteCodeInfoRes)

#define DECLARE_TABLE_REFERENCE(Table)                                                                                 \
    class Table;                                                                                                       \
    COMPONENT_REFERENCE(DynLoadedInline##Table, Table)
TABLES(DECLARE_TABLE_REFERENCE)
#undef DECLARE_TABLE_REFERENCE
