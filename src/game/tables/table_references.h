/*
 * Keeps the list of tables in one place, as a macro that applies another macro to each entry. The
 * registry expands it with different macros to declare its members, describe them as fields,
 * collect them for loading and index their records, so a new entry reaches all these steps
 * together. The order of the entries is the order of those members and of the indexing. This
 * header itself expands the list once, to declare the reference types that the registry's members
 * need.
 */
#pragma once
#include "game/assets/references/dyn_loaded_inline_res.h"

// All tables that the registry knows: the table, the registry's reference to it, and its list of records.
// docs/content.md tells how to add one.
// clang-format off
#define TABLES(use)                                                                      \
    use(CharInfoRes,               charInfoResRef,               charInfoArray)          \
    use(ChapterInfoRes,            chapterInfoResRef,            chapterInfoArray)       \
    use(StageInfoRes,              stageInfoResRef,              stageInfoArray)         \
    use(PilotInfoRes,              pilotInfoResRef,              pilotInfoArray)         \
    use(ItemInfoRes,               itemInfoResRef,               itemInfoArray)          \
    use(VIPInfoRes,                vipInfoResRef,                vipInfoArray)           \
    use(CharUnionInfoRes,          charUnionInfoResRef,          unionInfoArray)         \
    use(MainMissionInfoRes,        mainMissionInfoResRef,        mainMissionInfoArray)   \
    use(DailyMissionInfoRes,       dailyMissionInfoResRef,       missionInfoArray)       \
    use(NewbieDailyMissionInfoRes, newbieDailyMissionInfoResRef, newbieMissionInfoArray) \
    use(GuildSupplyInfoRes,        guildSupplyInfoResRef,        guildSupplyInfoArray)   \
    use(GuildLevelInfoRes,         guildLevelInfoResRef,         infoArray)              \
    use(GuildBattleFrontInfoRes,   guildBattleFrontInfoResRef,   infoArray)              \
    use(NewbieGiftInfoRes,         newbieGiftInfoResRef,         infoArray)              \
    use(DepositGiftInfoRes,        depositGiftInfoResRef,        infoArray)              \
    use(TimedGiftInfoRes,          timedGiftInfoResRef,          infoArray)              \
    use(ExpeditionInfoRes,         expeditionInfoResRef,         infoArray)              \
    use(PermanentLoginInfoRes,     permanentLoginInfoResRef,     infoArray)              \
    use(ShipInfoRes,               shipInfoResRef,               shipInfoArray)          \
    use(ShipCaptainInfoRes,        shipCaptainInfoResRef,        shipCaptainInfoArray)   \
    use(InviteCodeInfoRes,         inviteCodeInfoResRef,         infoArray)
// clang-format on

// Declares the type of reference for each table.
#define DECLARE_TABLE_REFERENCE(Table, reference, records)                                                             \
    class Table;                                                                                                       \
    COMPONENT_REFERENCE(DynLoadedInline##Table, Table)
// For the first entry this declares class CharInfoRes and the reference type
// DynLoadedInlineCharInfoRes; the other two arguments are not used here. Forward declarations keep
// the headers of the tables out of this one. Only the helper macro is undefined afterwards, since
// the registry still needs TABLES.
TABLES(DECLARE_TABLE_REFERENCE)
#undef DECLARE_TABLE_REFERENCE
