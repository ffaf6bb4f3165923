/*
 * Holds the offers of the shops and the purchase records as plain public fields, without logic of
 * its own. Offers and purchases are separate lists, which a reader matches by id.
 */
#pragma once
#include <memory>
#include <vector>

struct ComboGiftData;
struct ComboGiftRecord;
struct DayShopData;
struct EventGiftData;
struct EventGiftItemData;
struct GuildShopData;
struct ItemmallData;
struct ItemmallGiftData;
struct ItemmallRecordData;
struct PvpShopData;
struct RankTitleShopData;
struct StarWarShopData;
struct StarWarShopInfo;

// What the shops offer, and what was bought.
class ShopState {
public:
    // Defined in the source file, since building and destroying the vectors needs the complete
    // records.
    ShopState();
    ~ShopState();
    static ShopState* I(); // the live one, see RuntimeDataManager

    std::vector<ItemmallData> ItemmallDataList;
    std::vector<ItemmallGiftData> ItemmallGiftDataList;
    std::vector<ItemmallRecordData> ItemmallRecordDataList;
    std::vector<DayShopData> DayShopDataList;
    std::vector<PvpShopData> PvpShopDataList;
    std::vector<RankTitleShopData> RankTitleShopDataList;
    std::vector<GuildShopData> GuildShopDataList;
    // The leading :: is needed because the field has the same name as its type and hides it inside
    // the class.
    std::shared_ptr<::StarWarShopInfo> StarWarShopInfo;
    std::vector<StarWarShopData> StarWarShopDataList;
    // Shared, unlike the other lists: whoever holds an entry keeps it alive when the list is
    // replaced.
    std::vector<std::shared_ptr<ComboGiftData>> ComboGiftDataList;
    std::vector<ComboGiftRecord> ComboGiftRecordList;
    std::vector<EventGiftData> EventGiftDataList;
    std::vector<EventGiftItemData> EventGiftItemDataList;
};
