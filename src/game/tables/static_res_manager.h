#pragma once
#include "engine/data/ordered_map.h"
#include "engine/object/component.h"
#include "game/assets/loading/multi_store_asset_path.h"
#include "game/assets/references/dyn_loaded_inline_text_asset.h"
#include "game/core/names/name_lists.h"
#include "game/tables/indexed_info.h"
#include "game/tables/table_references.h"

class Json;

// Everything about the game that is the same for all players: units, stages, items, missions and so on.
//
//     if (CharInfo* unit = StaticResManager::GetInfoByID<CharInfo>(1003)) ...
//     for (const Ref<StageInfo>& stage : StaticResManager::GetInfoList<StageInfo>()) ...
//
// A scene brings this component with references to the tables. It loads them and survives changes of the scene. Before
// you use the tables, wait until `loadFinished` is true.
class StaticResManager : public Component, public MultiStoreAssetPath {
public:
    // Created on first use, but only once: after it was destroyed this is none until a scene brings another one.
    static StaticResManager* I();

    // None when the table or the record is missing.
    template<class T>
    static T* GetInfoByID(int infoId)
    {
        return s_Table<T> ? s_Table<T>->GetTInfoByID(infoId) : nullptr;
    }
    // All records, in the order of the table. Don't keep the reference: loading the tables again changes the list.
    template<class T>
    static const std::vector<Ref<T>>& GetInfoList()
    {
        static const std::vector<Ref<T>> NOTHING;
        return s_Table<T> ? s_Table<T>->GetTInfoArray() : NOTHING;
    }

    static bool IsBanWord(std::string_view checkStr);
    static std::string ReplaceBanWord(std::string_view checkStr, char16_t replaceChar);
    static std::string GetRandomName();

    void ForceReloadResource();
    // Uses the tables of this template, if the game runs without bundles.
    void useTables(const SceneObject& tables);

    // The last load has ended, also if it failed: see isLoadResSuccess().
    bool loadFinished = false;
    // From the first load until the end of this component.
    bool autoLoading = false;

    std::vector<IStoreAssetPath*> storeAssetPathChild();
    Members loadResMembers() override { return storeAssetPathChild(); }
    Task loadRes() override;
    void freeRes() override;
    std::function<void()> freeResLater() override;
    void addLoadResRefCount() override;

    // ---- one registered table
    class InfoResBase {
    public:
        virtual ~InfoResBase();
        virtual IIndexedInfo* GetInfoByID(int id) const = 0;
        virtual std::vector<IIndexedInfo*> GetInfoArray() const = 0;

        int m_VersionNumber = 0; // 0 for a table that came as records

    protected:
        // Makes a record of each row, and destroys it again if `take` answers false.
        void readRows(const Json& json, const Type& type, const std::function<bool(Component&)>& take);
        Ref<SceneObject> m_Made; // holds the records made from JSON
    };

    template<class T>
    class InfoRes : public InfoResBase {
    public:
        ~InfoRes() override
        {
            if (s_Table<T> == this) s_Table<T> = nullptr;
        }
        T* GetTInfoByID(int id) const
        {
            const Ref<T>* info = m_InfoList.find(id);
            return info ? info->get() : nullptr;
        }
        const std::vector<Ref<T>>& GetTInfoArray() const { return m_InfoList.values(); }
        IIndexedInfo* GetInfoByID(int id) const override { return GetTInfoByID(id); }
        std::vector<IIndexedInfo*> GetInfoArray() const override
        {
            std::vector<IIndexedInfo*> infos;
            for (const Ref<T>& info : GetTInfoArray()) infos.push_back(info.get());
            return infos;
        }
        // If two records have the same id, the first one counts.
        void LoadFromList(const std::vector<Ref<T>>& records)
        {
            m_VersionNumber = 0;
            for (const Ref<T>& record : records)
                if (record) m_InfoList.add(record->InfoId(), record);
        }
        // {"version": 3, "infoList": [["itemInfoId", "maxQty"], ["3001", "99"]]}
        void LoadFromJson(const Json& json)
        {
            readRows(json, T::type(), [this](Component& made) {
                T& record = static_cast<T&>(made);
                return record.InfoId() != 0 && m_InfoList.add(record.InfoId(), &record);
            });
        }

    private:
        OrderedMap<int, Ref<T>> m_InfoList;
    };

protected:
    void created() override;
    void started() override { ForceReloadResource(); }
    void destroyed() override;

private:
    // The table of each class of records. Static, because battles look up records very often.
    template<class T>
    static inline const InfoRes<T>* s_Table = nullptr;

    template<class Table, class Record>
    void registerTable(const DynLoadedInlineImpl<Table>& reference, std::vector<Ref<Record>> Table::*records);
    void registerAll();
    void loadNames();

#define HOLD_TABLE(Table, reference, records) DynLoadedInline##Table reference;
    TABLES(HOLD_TABLE)
#undef HOLD_TABLE
    DynLoadedInlineTextAsset banwordInfoResRef;
    DynLoadedInlineTextAsset prenameInfoResRef;
    DynLoadedInlineTextAsset postnameInfoResRef;

    std::vector<std::unique_ptr<InfoResBase>> m_ResourceList;
    int loadResRefCount = 0;
    NameLists m_Names;
    Random m_Random; // for random nicknames

    static StaticResManager* s_Instance;

    DESCRIBED(StaticResManager, Component)
};
