#pragma once
#include "game/assets/loading/store_asset_path.h"

#include <vector>

// Loads many things as one. A class that consists of loadable parts derives from this and names them; anybody else uses
// the static operations. Parts that are missing (none) are passed over.
class MultiStoreAssetPath : public IStoreAssetPath {
public:
    using Members = std::vector<IStoreAssetPath*>;

    // Begins with all members in the same frame, then waits for one after the other.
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
    // All that a list of references holds; missing ones are none.
    template<class List>
    static Members membersOf(const List& references)
    {
        Members members;
        for (const auto& reference : references) members.push_back(reference.get());
        return members;
    }

private:
    // Asking changes nothing, but the parts are there to be loaded as well.
    Members members() const { return const_cast<MultiStoreAssetPath*>(this)->loadResMembers(); }
};
