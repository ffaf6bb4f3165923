/*
 * Loads the game's tables and makes their records available by id through static pointers, one for
 * each class of record. Starting the component begins a load; when that ends, the loaded tables
 * are indexed, the name lists are read and loadFinished is set. A count of uses decides when the
 * indexes are dropped. The static functions for names go through the one live instance and have a
 * plain answer when there is none.
 */
#include "game/tables/static_res_manager.h"

#include "engine/data/records.h"
#include "engine/device/device.h"
#include "engine/object/single.h"
#include "engine/scene/text_asset.h"
#include "game/tables/expedition_info.h"
#include "game/tables/gift_info.h"
#include "game/tables/guild_info.h"
#include "game/tables/item_info.h"
#include "game/tables/mission_info.h"
#include "game/tables/ships/ship_captain_info.h"
#include "game/tables/ships/ship_info.h"
#include "game/tables/stages/stage_info.h"
#include "game/tables/units/pilot_info.h"
#include "game/tables/units/unit_info.h"

#define DESCRIBE_TABLE_REFERENCE(Table, reference, records) DESCRIBE_COMPONENT_REFERENCE(DynLoadedInline##Table)
TABLES(DESCRIBE_TABLE_REFERENCE)

DESCRIBE(StaticResManager)
{
#define TABLE_FIELD(Table, reference, records) FIELD(reference, 0)
    // Makes each table reference a described field, which is what useTables walks through.
    TABLES(TABLE_FIELD)
    FIELDS(banwordInfoResRef, prenameInfoResRef, postnameInfoResRef);
}

StaticResManager* StaticResManager::s_Instance = nullptr;

// ---- the one instance

StaticResManager* StaticResManager::I() { return Single<StaticResManager>::once("StaticResManager"); }

void StaticResManager::created()
{
    // A second manager stops here and never becomes s_Instance, which is why destroyed() compares
    // before it clears the pointer.
    if (!Single<StaticResManager>::claim(this)) return;
    s_Instance = this;
    m_Random = Random(uint64_t(device().calendar().time_since_epoch().count()));
    object().setName("StaticResManager");
    World::current().survive(object());
}

void StaticResManager::destroyed()
{
    if (autoLoading) freeRes();
    autoLoading = false;
    if (s_Instance == this) s_Instance = nullptr;
    Single<StaticResManager>::release(this);
}

// ---- loading

std::vector<IStoreAssetPath*> StaticResManager::storeAssetPathChild()
{
#define PLACE_OF_TABLE(Table, reference, records) &reference,
    // Each expansion ends in a comma, so the sign after the macro takes the address of
    // banwordInfoResRef.
    return {TABLES(PLACE_OF_TABLE) & banwordInfoResRef, &prenameInfoResRef, &postnameInfoResRef};
}

void StaticResManager::ForceReloadResource()
{
    // An earlier load must stop first, or it could still set loadFinished while the new one is
    // running.
    stopAllTasks();
    if (autoLoading) freeRes();
    loadFinished = false;
    autoLoading = true;
    start(loadRes());
}

Task StaticResManager::loadRes()
{
    ++loadResRefCount;
    co_await multiLoadRes(storeAssetPathChild());
    // The list is still filled if someone else uses the tables: with a count of 2, a reload goes
    // down to 1 and up to 2 again, and the old indexes stay.
    if (m_ResourceList.empty()) {
        registerAll();
        loadNames();
    }
    co_await nextFrame();
    loadFinished = true;
}

void StaticResManager::addLoadResRefCount()
{
    // Counts another use without loading or indexing anything. Each such call needs its own
    // freeRes.
    ++loadResRefCount;
    multiAddLoadResRefCount(storeAssetPathChild());
}

void StaticResManager::freeRes()
{
    // A surplus call ends here, so the count can't become negative.
    if (loadResRefCount == 0) return;
    // The last use drops the indexes before the assets are given back. Their destructors also
    // reset the static pointers, so lookups then find nothing.
    if (--loadResRefCount == 0) m_ResourceList.clear();
    multiFreeRes(storeAssetPathChild());
}

// Besides the tables, the use of the manager itself is counted.
std::function<void()> StaticResManager::freeResLater()
{
    // The manager may be gone when this function is called. Its count no longer matters then, and
    // only the tables are freed.
    return [self = Ref<StaticResManager>(this), freeTables = MultiStoreAssetPath::freeResLater()] {
        self ? self->freeRes() : freeTables();
    };
}

void StaticResManager::useTables(const SceneObject& tables)
{
    for (const Field& field : type().fields()) {
        // Only fields whose type has a resRef inside can take a table; the others are skipped.
        const Field* held = field.kind->record ? field.kind->record().field("resRef") : nullptr;
        for (size_t i = 0; held && i < tables.childCount(); ++i)
            for (Component* table : tables.child(i)->components())
                if (&table->concreteType() == &held->kind->record())
                    held->kind->reference->set(held->in(field.in(this)), table);
    }
}

// A table that could not be loaded is not registered, so its records are not found.
template<class Table, class Record>
void StaticResManager::registerTable(const DynLoadedInlineImpl<Table>& reference,
                                     std::vector<Ref<Record>> Table::*records)
{
    if (!reference.isLoadResSuccess() || !reference.getResLoaded()) return;
    auto table = std::make_unique<InfoRes<Record>>();
    table->LoadFromList(reference.getResLoaded()->*records);
    // The static pointer only borrows the table. Moving the owner into the list leaves the object
    // at its address, so the pointer stays good until the list is cleared.
    s_Table<Record> = table.get();
    m_ResourceList.push_back(std::move(table));
}

void StaticResManager::registerAll()
{
#define REGISTER_TABLE(Table, reference, records) registerTable(reference, &Table::records);
    TABLES(REGISTER_TABLE)
}

StaticResManager::InfoResBase::~InfoResBase()
{
    // Tables filled from a list made no object of their own, so their records are left alone.
    if (m_Made) m_Made->destroy();
}

void StaticResManager::InfoResBase::readRows(const Json& json, const Type& type,
                                             const std::function<bool(Component&)>& take)
{
    const Json rows = json["infoList"];
    const std::optional<int> version = json["version"].as<int>();
    // Needs the row of column names, at least one record and a version; otherwise the table stays
    // as it was.
    if (rows.size() < 2 || !version) return;
    m_VersionNumber = *version;
    if (!m_Made) m_Made = &SceneObject::makeTemplate(std::string(type.name()));

    std::vector<const Field*> columns;
    // A column whose name is no field keeps its place as null, so that the later columns still
    // match their cells.
    for (const Json& name : rows[0]) columns.push_back(type.field(name.text()));
    for (size_t row = 1; row < rows.size(); ++row) {
        Component& record = m_Made->add(type);
        // A short row leaves the remaining fields at their defaults, and surplus cells are
        // ignored.
        for (size_t column = 0; column < columns.size() && column < rows[row].size(); ++column)
            if (columns[column]) setField(*columns[column], &record, rows[row][column].text());
        // Comes after the cells are set, because the id is one of them. Records with id 0 or an id
        // already taken are destroyed.
        if (!take(record)) record.destroy();
    }
}

// ---- names

void StaticResManager::loadNames()
{
    if (const TextAsset* file = banwordInfoResRef.getResLoaded()) m_Names.LoadBanNameList(file->text());
    if (const TextAsset* file = prenameInfoResRef.getResLoaded()) m_Names.LoadPreNameList(file->text());
    if (const TextAsset* file = postnameInfoResRef.getResLoaded()) m_Names.LoadPostNameList(file->text());
}

bool StaticResManager::IsBanWord(std::string_view checkStr)
{
    // Asks s_Instance and not I(), so a check creates no manager. Without one, no word counts as
    // banned.
    return s_Instance && s_Instance->m_Names.IsBanWord(checkStr);
}

std::string StaticResManager::ReplaceBanWord(std::string_view checkStr, char16_t replaceChar)
{
    return s_Instance ? s_Instance->m_Names.ReplaceBanWord(checkStr, replaceChar) : std::string(checkStr);
}

std::string StaticResManager::GetRandomName()
{
    if (!s_Instance) return {};
    return s_Instance->m_Names.GetRandomName(s_Instance->m_Random);
}
