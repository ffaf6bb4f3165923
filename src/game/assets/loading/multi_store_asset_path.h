#pragma once
#include "game/assets/loading/store_asset_path.h"

#include <vector>

// Loads several things as one. A class with loadable parts derives from this and lists them; other code uses the static
// operations. Null parts are skipped.
class MultiStoreAssetPath : public IStoreAssetPath {
public:
    using Members = std::vector<IStoreAssetPath*>;

    // Starts all loads in the same frame, then waits for each.
    static Task multiLoadRes(Members members);
    static void multiFreeRes(const Members& members);
    static std::function<void()> multiFreeResLater(const Members& members);
    static void multiAddLoadResRefCount(const Members& members);
    static bool multiIsLoadResSuccess(const Members& members);
    static bool multiIsLoadResFinish(const Members& members);
    static bool multiIsLoadResInProgress(const Members& members);
    static void multiCollectLoadResProgress(const Members& members, ReportProgressResult& result);

    // The parts, in the order in which they load.
    virtual Members loadResMembers() = 0;

    Task loadRes() override { return multiLoadRes(loadResMembers()); }
    void freeRes() override { multiFreeRes(loadResMembers()); }
    std::function<void()> freeResLater() override { return multiFreeResLater(loadResMembers()); }
    void addLoadResRefCount() override { multiAddLoadResRefCount(loadResMembers()); }
    bool isLoadResSuccess() const override { return multiIsLoadResSuccess(members()); }
    bool isLoadResFinish() const override { return multiIsLoadResFinish(members()); }
    bool isLoadResInProgress() const override { return multiIsLoadResInProgress(members()); }
    void collectLoadResProgress(ReportProgressResult& result) const override
    {
        multiCollectLoadResProgress(members(), result);
    }

protected:
    // The objects of a list of references; null for missing ones.
    template<class List>
    static Members membersOf(const List& references)
    {
        Members members;
        for (const auto& reference : references) members.push_back(reference.get());
        return members;
    }

private:
    // loadResMembers() is not const, because parts are also loaded through it.
    Members members() const { return const_cast<MultiStoreAssetPath*>(this)->loadResMembers(); }
};
