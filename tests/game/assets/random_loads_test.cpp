// Thousands of random steps, compared with a simple count of uses: a bundle is open exactly as long as something uses
// it.
#include "bundle_places.h"

#include "engine/math/random.h"
#include "engine/scene/pack_contents.h"
#include "engine/scene/text_asset.h"
#include "game/assets/references/dyn_loaded_inline_text_asset.h"
#include "game/assets/references/dyn_loaded_res.h"

// The set drops duplicates and sorts the names, so the text can be compared with needed(), which
// goes by ascending number. Both orders agree while the numbers have one digit: "b10" would sort
// before "b2".
static std::string openPacks()
{
    std::set<std::string> names;
    for (const PackContents* open : PackContents::open()) names.insert(open->name());
    std::string all;
    for (const std::string& name : names) all += name + " ";
    return all;
}

class RandomLoads : public BundlePlaces {
protected:
    ::Random random{2026};
    // Gives 0 to count - 1, so it can serve as an index. Used as a condition, choose(3) is true
    // two times out of three.
    int choose(int count) { return random.whole(0, count); }

    // Each bundle needs some of those before it.
    static constexpr int COUNT = 9;
    std::vector<std::set<int>> needs; // including indirect ones
    static std::string nameOf(int bundle) { return "b" + std::to_string(bundle); }
    // Dependencies point to lower numbers alone, so there can be no circle, and needs[other] is
    // complete by the time it is merged. If b2 names b1 and b1 names b0, the bundle b2 lists just
    // b1, but needs[2] becomes {0, 1}.
    void makeGraph()
    {
        std::vector<LocatedBundle> bundles;
        needs.assign(COUNT, {});
        for (int i = 0; i < COUNT; ++i) {
            std::vector<std::string> dependencies;
            for (int other = 0; other < i; ++other) {
                if (choose(3)) continue;
                dependencies.push_back(nameOf(other));
                needs[i].insert(other);
                needs[i].insert(needs[other].begin(), needs[other].end());
            }
            bundles.push_back(bundleOf(
                nameOf(i), {{nameOf(i) + ".txt", nameOf(i)}, {nameOf(i) + "Tree.yaml", "tag: tree\n"}}, dependencies));
        }
        // The list is replaced as a whole. Callers do this before begin(), while no manager is
        // running.
        files[MASTER] = filesOfLocation(bundles);
    }
    // The model to compare with: each bundle in use and whatever it needs, even indirectly, named
    // once however many uses there are.
    std::string needed(const std::vector<int>& uses) const
    {
        std::set<int> all;
        for (int i = 0; i < COUNT; ++i) {
            if (uses[i] == 0) continue;
            all.insert(i);
            all.insert(needs[i].begin(), needs[i].end());
        }
        std::string text;
        for (int bundle : all) text += nameOf(bundle) + " ";
        return text;
    }
};

TEST_F(RandomLoads, OfBundlesThatNeedEachOther)
{
    makeGraph();
    begin();
    std::vector<int> uses(COUNT);
    for (int round = 0; round < 8000; ++round) {
        slowness = 1 + choose(3);
        const int bundle = choose(COUNT);
        const std::string name = nameOf(bundle);
        // Of twelve draws three load, one adds a use, two let time pass and six free. Frees of an
        // unused bundle are skipped, which keeps the counts from growing without end or falling
        // below zero.
        switch (choose(12)) {
        case 0:
        case 1:
        case 2:
            Bundles::LoadAssetBundle(name);
            ++uses[bundle];
            break;
        case 3:
            if (uses[bundle] == 0) break;
            Bundles::AddLoadRefCount(name);
            ++uses[bundle];
            break;
        case 4: run(40); break;
        case 5: run(choose(6)); break;
        default:
            if (uses[bundle] == 0) break;
            Bundles::FreeAssetBundle(name);
            --uses[bundle];
        }
        // Checked after each step without waiting for loads to settle. A used bundle may still be
        // loading, but one that reports SUCCESS must have all its dependencies loaded already.
        for (int i = 0; i < COUNT; ++i) {
            const LoadState state = Bundles::GetLoadStatus(nameOf(i));
            if (uses[i] > 0) {
                ASSERT_TRUE(state == LoadState::LOADING || state == LoadState::SUCCESS) << round;
            }
            if (state != LoadState::SUCCESS) continue;
            for (int other : needs[i]) ASSERT_EQ(Bundles::GetLoadStatus(nameOf(other)), LoadState::SUCCESS) << round;
        }
        // About one round in forty goes on to the full comparison, and run(60) first gives pending
        // loads the time to finish.
        if (choose(40)) continue;
        run(60);
        ASSERT_EQ(openPacks(), needed(uses)) << round;
        if (choose(8)) continue;
        // The manager goes while uses are still counted. That must close all packs, and the counts
        // start again from zero with a new graph, since the old uses died with the manager.
        destroyManager();
        run(1);
        ASSERT_EQ(openPacks(), "") << round;
        uses.assign(COUNT, 0);
        makeGraph();
        begin();
    }
    // Frees exactly the uses that are left. There is no run() before the check, so the last free
    // has to close the packs at once.
    for (int i = 0; i < COUNT; ++i)
        while (uses[i]-- > 0) Bundles::FreeAssetBundle(nameOf(i));
    EXPECT_EQ(openPacks(), "");
}

// References to the same bundles: several name one asset, some are wrong, some leave their bundle to be looked up, and
// some have parents.
TEST_F(RandomLoads, OfReferencesThroughRestarts)
{
    makeGraph();
    begin();
    // The pointers reference and path lead to the same object through two of its base classes. The
    // inline references are owned here; for components inlined is null, because their scene object
    // owns them.
    struct Named {
        std::unique_ptr<IStoreAssetPath> inlined;
        IStoreAssetPath* reference;
        const AssetPath* path;
        std::set<int> bundles; // the bundles that it keeps open
        int key;               // references of one key share their load
        int uses = 0;
        bool isSpent = false; // it has failed and was freed, so it is not tried again
    };
    std::vector<Named> all;
    // Fills in the path and returns the bundle together with all that it needs, which is what a
    // load of this reference should keep open.
    auto name = [&](AssetPath& path, int bundle, bool named) {
        path.assetPath = "Assets/" + nameOf(bundle) + ".txt";
        path.assetBundleName = named ? nameOf(bundle) : "";
        std::set<int> bundles = needs[bundle];
        bundles.insert(bundle);
        return bundles;
    };
    // Twelve references share nine assets, so keys 0 to 2 occur twice. Numbers 0 and 9 both mean
    // b0, but just the odd one names its bundle; the two must still share one load.
    for (int i = 0; i < 12; ++i) {
        auto made = std::make_unique<DynLoadedInlineTextAsset>();
        const std::set<int> bundles = name(*made, i % COUNT, i % 2);
        made->assetFileID = i % COUNT;
        // Both pointers are taken before the owner is moved into the list. The object itself stays
        // where it is, so they remain valid when the vector grows.
        IStoreAssetPath* reference = made.get();
        const AssetPath* path = made.get();
        all.push_back({std::move(made), reference, path, bundles, i % COUNT});
    }
    SceneObject& holder = SceneObject::make("Holder");
    World::current().survive(holder);
    for (int i = 0; i < 5; ++i) {
        auto& made = holder.add<DynLoadedTransform>();
        made.dynLoadMethod = DynLoadMethod::LOAD_ASSET_BUNDLE;
        std::set<int> bundles = name(made, choose(COUNT), true);
        // The first is a text and no template: its load fails.
        if (i > 0) made.assetPath = "Assets/" + made.assetBundleName + "Tree.yaml";
        // The fourth has the third as its parent, and the fifth has the fourth. The parent's set
        // already includes its own parents, so the fifth ends up with the bundles of all three.
        if (i > 2) {
            made.dependentParents = {static_cast<DynLoadedTransform*>(all.back().reference)};
            bundles.insert(all.back().bundles.begin(), all.back().bundles.end());
        }
        made.assetFileID = 100 + i;
        all.push_back({nullptr, &made, &made, bundles, 100 + i});
    }
    auto usesOf = [&](int key) {
        int sum = 0;
        for (const Named& one : all) sum += one.key == key ? one.uses : 0;
        return sum;
    };
    // A failed load still holds its bundles until it is freed. Once spent it can be given uses
    // again, but these open nothing, so it is left out.
    auto needed = [&] {
        std::set<int> open;
        for (const Named& one : all)
            if (usesOf(one.key) > 0 && !one.isSpent) open.insert(one.bundles.begin(), one.bundles.end());
        std::string text;
        for (int bundle : open) text += nameOf(bundle) + " ";
        return text;
    };

    // Keys 102, 103 and 104 form the chain of parents. A use of 104 therefore also loads 103 and
    // 102, although their own counts may be zero.
    auto isParentOfUsed = [&](const Named& parent) {
        return std::any_of(all.begin(), all.end(), [&](const Named& one) {
            return one.key > 102 && one.uses > 0 && one.key > parent.key && parent.key > 101;
        });
    };

    expectError("cannot find assetNameInBundle=");
    testing::internal::CaptureStderr(); // each of these failures is logged
    SceneObject& screen = SceneObject::make("Screen");
    Witness& user = screen.add<Witness>();
    World::current().survive(screen);
    for (int round = 0; round < 4000; ++round) {
        slowness = 1 + choose(3);
        Named& one = all[size_t(choose(int(all.size())))];
        const int action = choose(9);
        if (action < 3) {
            user.start(one.reference->loadRes());
            ++one.uses;
        } else if (action == 3 && usesOf(one.key) > 0) {
            one.reference->addLoadResRefCount();
            ++one.uses;
        } else if (action == 4) {
            run(choose(8));
        } else if (one.uses > 0) {
            one.reference->freeRes();
            --one.uses;
            // Key 100 is the one that fails. It is spent when its last use goes after the load had
            // finished; freed earlier, it may be tried again.
            one.isSpent |= one.uses == 0 && one.key == 100 && one.reference->isLoadResFinish();
        }
        if (choose(40)) continue;
        run(60);
        ASSERT_EQ(openPacks(), needed()) << round;
        for (const Named& other : all) {
            // Being loaded as a parent counts as being used. The inline references are in no
            // chain, so for them the uses of their key decide.
            const bool isUsed = usesOf(other.key) > 0 || (!other.inlined && isParentOfUsed(other));
            ASSERT_FALSE(other.reference->isLoadResInProgress());
            ASSERT_EQ(other.reference->isLoadResSuccess(), isUsed && other.key != 100) << round;
            if (other.inlined && isUsed) {
                const auto& text = static_cast<const DynLoadedInlineTextAsset&>(*other.reference);
                // Each text is the name of its own bundle, so a mix-up shows: "b4" must belong to
                // the path "Assets/b4.txt".
                ASSERT_EQ("Assets/" + std::string(text.getResLoaded()->text()) + ".txt", other.path->assetPath);
            }
        }
        if (choose(8)) continue;
        if (choose(2)) run(choose(4)); // also while some still load
        destroyManager();
        run(1);
        ASSERT_EQ(openPacks(), "") << round;
        // This clears the spent mark along with the count, because a new manager tries the failing
        // reference again.
        for (Named& other : all) other.uses = other.isSpent = 0;
        begin();
    }
    for (Named& one : all)
        while (one.uses-- > 0) one.reference->freeRes();
    EXPECT_EQ(openPacks(), "");
    testing::internal::GetCapturedStderr();
}
