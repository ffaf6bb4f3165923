/*
 * Puts small bundles on three simulated places, loads them as the game would, and checks where
 * they came from, what they hold, why they failed and when they close again. A test fills files
 * with tables and bundles, calls begin() so that a manager reads the tables, then uses load() or
 * steps single frames and looks at status, error and the number of open packs. A load counts as
 * one use and needs its own free. Manager, cache and open packs outlast a single load, so the
 * loops clear what they need before a round.
 */
#include "bundle_places.h"

#include "engine/scene/pack_contents.h"
#include "engine/scene/text_asset.h"

using Names = std::vector<std::string>;
class BundleLoads : public BundlePlaces {
protected:
    // Gives an empty string when the bundle is not loaded or lacks the asset, so that a comparison
    // fails instead of crashing on null.
    static std::string textIn(const std::string& bundle, std::string_view asset)
    {
        const Bundle* opened = Bundles::GetLoadedResult(bundle);
        const Ref<TextAsset> text = opened ? opened->find<TextAsset>(asset) : nullptr;
        return text ? std::string(text->text()) : "";
    }
};

TEST_F(BundleLoads, ComeFromTheFirstPlaceWithTheRightVersionAndOnlyOnce)
{
    const LocatedBundle old = textBundle("b", "old"), b = textBundle("b", "new"), a = textBundle("a", "a", {"b"});
    // The program's b has the right name but other content than the master lists, so it is not
    // even asked for: the requests below start with content/b.bytes. The content server has the
    // right b but no a, which is left to the master.
    files[PROGRAM] = filesOfLocation({textBundle("b", "old")});
    files[CONTENT] = filesOfLocation({b});
    files[MASTER] = filesOfLocation({b, a});
    std::string addresses;
    begin();
    for (const Request& request : phone->server.requests()) addresses += request.address + " ";
    // The master's table is asked for first, then the others in the order of their places. The 7
    // is the version that initialize() hands over.
    EXPECT_EQ(addresses, "http://master/ABManifest.csv?v=7 http://program/ABManifest.csv?v=7 "
                         "http://content/ABManifest.csv?v=7 ");

    EXPECT_EQ(load("a"), LoadState::SUCCESS);
    // The dependency is asked for before the bundle that needs it.
    EXPECT_EQ(takeAsked(), (Names{"content/b.bytes", "master/a.bytes"}));
    EXPECT_EQ(textIn("b", "b"), "new");
    EXPECT_EQ(Bundles::GetWWWUrl("b"), "http://content/b.bytes");
    EXPECT_EQ(Bundles::GetLoadedBytes("b"), int64_t(b.bytes.size()));
    EXPECT_EQ(Bundles::GetDirectDependencies("a"), Names{"b"});

    // The new engine runs on the same phone, which has kept both bundles, so neither is downloaded
    // again. The tables are outside this check, because answer() does not note them.
    restart();
    EXPECT_EQ(load("a"), LoadState::SUCCESS);
    EXPECT_EQ(takeAsked(), Names{});
}

TEST_F(BundleLoads, PassOverPlacesThatFail)
{
    const LocatedBundle a = textBundle("a", "a"), b = textBundle("b", "b"), c = textBundle("c", "c");
    for (auto& place : files) place = filesOfLocation({a, b, c});
    // The program's table stays whole, so its bundles are candidates and fail in three ways: a has
    // a flipped bit, b is missing and c is cut in half.
    files[PROGRAM]["a.bytes"][a.bytes.size() / 2] ^= 1;
    files[PROGRAM].erase("b.bytes");
    files[PROGRAM]["c.bytes"].resize(c.bytes.size() / 2);
    // One flipped bit in the header spoils the table, and with it the whole place, although the
    // bundles there are good. That leaves the master for all three.
    files[CONTENT]["ABManifest.csv"][3] ^= 1;
    begin();
    for (const char* name : {"a", "b", "c"}) {
        EXPECT_EQ(load(name), LoadState::SUCCESS) << name;
        EXPECT_EQ(Bundles::GetWWWUrl(name), "http://master/" + std::string(name) + ".bytes");
    }
    EXPECT_EQ(Bundles::GetFileInfoTableStatus(CONTENT), LoadState::FAIL);
}

TEST_F(BundleLoads, TellWhyTheyFailed)
{
    LocatedBundle good = textBundle("good", "x"), odd = textBundle("odd", "x"),
                  needsOdd = textBundle("needsOdd", "x", {"odd"});
    LocatedBundle gone = textBundle("gone", "x"), noHash = textBundle("noHash", "x");
    // The bytes no longer fit their table row. With a crc32 of 0 they are still expected to get as
    // far as being opened, since the error looked for below is about opening and not about a
    // checksum.
    odd.bytes = "no bundle at all";
    odd.info.crc32 = 0;
    noHash.info.assetBundleHash = {};
    files[MASTER] = filesOfLocation({good, odd, needsOdd, gone, noHash});
    // The table still lists this bundle, so it fails with a 404 and not as unknown.
    files[MASTER].erase("gone.bytes");
    begin();
    // needsOdd is fine itself and reports the error of its dependency.
    const std::pair<const char*, const char*> cases[] = {
        {"unknown", "not found in file info table"},
        {"odd", "not an asset bundle or already loaded"},
        {"needsOdd", "not an asset bundle or already loaded"},
        {"gone", "HTTP status 404"},
        {"noHash", "hash is bad"},
    };
    for (const auto& [name, error] : cases) {
        EXPECT_EQ(load(name), LoadState::FAIL);
        EXPECT_EQ(Bundles::GetLoadError(name), error);
        bool told = false; // at once, and nothing is tried again
        // A finished failure leaves nothing to wait for, hence the false and the callback within
        // the call. It counts as a use all the same, so two frees follow: one for load() and one
        // for this call.
        EXPECT_FALSE(Bundles::LoadAssetBundle(name, [&] { told = true; }));
        EXPECT_TRUE(told);
        Bundles::FreeAssetBundle(name);
        Bundles::FreeAssetBundle(name);
        EXPECT_EQ(Bundles::GetLoadStatus(name), LoadState::FAIL);
    }
    // Both uses of odd are already given back, so one more free goes below zero. That is reported
    // as an error and does not throw.
    expectError("free asset bundle to negative ref count abName=odd");
    Bundles::FreeAssetBundle("odd");
    EXPECT_EQ(PackContents::open().size(), 0u);
    LoadRecBase& bundle = AssetBundleManager::live()->bundle("good");
    // This record was never asked to load and holds no result, so it cannot end in success.
    EXPECT_THROW(bundle.EndLoadingStateSuccess(), std::logic_error); // with what?
    bundle.EndLoadingStateCancel();

    Bundles::Initialize({}, 0, 0); // no place at all
    EXPECT_EQ(load("good"), LoadState::FAIL);
}

TEST_F(BundleLoads, WaitForThePlayerWhenNothingArrives)
{
    int asks = 0;
    // The first failure comes in a later frame, so that whoever wants to hear of it can still subscribe.
    files[MASTER].erase("ABManifest.csv");
    // Only starts the manager and steps no frame, which leaves time to subscribe before the
    // failure is told.
    EXPECT_TRUE(initialize());
    Bundles::addRetryResponser([&] { ++asks; });
    run();
    EXPECT_EQ(asks, 1);
    // A master that fails does not make the table fail: it stays LOADING until ResumeRetry() is
    // called.
    EXPECT_EQ(Bundles::GetFileInfoTableStatus(), LoadState::LOADING);
    files[MASTER] = filesOfLocation({textBundle("a", "a"), textBundle("b", "b")});
    Bundles::ResumeRetry();
    run();
    EXPECT_EQ(Bundles::GetFileInfoTableStatus(), LoadState::SUCCESS);

    // The table has already been read, so a and b are still known, but each of them now gets a 404
    // and asks for itself: two questions.
    const auto whole = std::exchange(files[MASTER], {});
    asks = 0;
    Bundles::LoadAssetBundle("a");
    Bundles::LoadAssetBundle("b");
    run();
    EXPECT_EQ(asks, 2);
    Bundles::FreeAssetBundle("b"); // given up while it waits
    files[MASTER] = whole;
    Bundles::ResumeRetry();
    // A second call in the same frame must not disturb the retry that the first one began.
    Bundles::ResumeRetry();
    run();
    EXPECT_EQ(textIn("a", "a"), "a");
    EXPECT_EQ(Bundles::GetLoadStatus("b"), LoadState::INIT);
}

TEST_F(BundleLoads, AreSharedAndGivenUpWithTheirLastUser)
{
    // A diamond: top needs left and right, and both of them need shared.
    const LocatedBundle all[] = {textBundle("shared", "x"), textBundle("left", "x", {"shared"}),
                                 textBundle("right", "x", {"shared"}), textBundle("top", "x", {"left", "right"})};
    files[MASTER] = filesOfLocation({std::begin(all), std::end(all)});
    begin();
    // At whichever frame it is given up, nothing stays open and the next load begins anew.
    for (int frames = 0; frames < 14; ++frames) {
        // Slow answers and an empty cache keep the load going through the longest round of 13
        // frames. If it ended sooner, the status would no longer be LOADING after the first free.
        slowness = 2;
        BundleCache::clear();
        int told = 0;
        Bundles::LoadAssetBundle("top", [&] { ++told; });
        run(frames);
        // Joining a load that is under way adds a second use. The first free therefore changes
        // nothing, the second gives the load up, and neither callback may be called.
        EXPECT_TRUE(Bundles::LoadAssetBundle("top", [&] { ++told; }));
        Bundles::FreeAssetBundle("top");
        EXPECT_EQ(Bundles::GetLoadStatus("top"), LoadState::LOADING);
        Bundles::FreeAssetBundle("top");
        // Gives answers that are still on their way time to arrive; they must not open anything
        // any more.
        run(3);
        EXPECT_EQ(told, 0);
        EXPECT_EQ(PackContents::open().size(), 0u) << frames;
    }
    EXPECT_EQ(load("top"), LoadState::SUCCESS);
    // right now has two users, top and this test, so it outlives top and keeps shared with it.
    EXPECT_EQ(load("right"), LoadState::SUCCESS);
    Bundles::FreeAssetBundle("top");
    // Both had listed it; the one that is left still has it.
    EXPECT_EQ(Bundles::GetLoadStatus("left"), LoadState::INIT);
    EXPECT_EQ(Bundles::GetLoadStatus("shared"), LoadState::SUCCESS);
    // Adds a use without a load: the count goes from 1 to 2, the first free brings it back to 1,
    // and the second closes right and then shared.
    Bundles::AddLoadRefCount("right");
    Bundles::FreeAssetBundle("right");
    EXPECT_EQ(Bundles::GetLoadStatus("shared"), LoadState::SUCCESS);
    Bundles::FreeAssetBundle("right");
    EXPECT_EQ(PackContents::open().size(), 0u);
}

TEST_F(BundleLoads, HaveAllTheyNeedAlsoWhenWhoeverAskedFirstGivesUp)
{
    // shared is needed by both left and right, and slow gives right something more to wait for.
    const LocatedBundle all[] = {textBundle("shared", "x"), textBundle("slow", "x"),
                                 textBundle("left", "x", {"shared"}), textBundle("right", "x", {"slow", "shared"}),
                                 textBundle("top", "x", {"left", "right"})};
    files[MASTER] = filesOfLocation({std::begin(all), std::end(all)});
    begin();
    for (int frames = 0; frames < 20; ++frames) {
        slowness = 2;
        BundleCache::clear();
        Bundles::LoadAssetBundle("top");
        run(frames);
        // The new use has to come before top is freed. The other way round, right would lose its
        // last user and simply begin anew, which is not what is tested here.
        Bundles::LoadAssetBundle("right");
        Bundles::FreeAssetBundle("top");
        run();
        EXPECT_EQ(Bundles::GetLoadStatus("right"), LoadState::SUCCESS);
        // Depending on the frame, left may have been the one that asked for shared. It goes with
        // top, yet shared must still arrive for right.
        EXPECT_EQ(Bundles::GetLoadStatus("shared"), LoadState::SUCCESS) << frames;
        Bundles::FreeAssetBundle("right");
    }
}

TEST_F(BundleLoads, EndWithTheirManagerAndBeginWithTheNext)
{
    files[MASTER] = filesOfLocation({textBundle("a", "a"), textBundle("b", "b")});
    begin();
    // Leaves a remembered failure in this manager, which the next one must not inherit.
    EXPECT_EQ(load("missing"), LoadState::FAIL);
    load("a");
    const Ref<TextAsset> held = Bundles::GetLoadedResult("a")->find<TextAsset>("a");
    SceneObject& gone = SceneObject::make("Gone");
    std::string order;
    expectError("first");
    // Clean-ups run in reverse order of registration, so this one comes last. The manager still
    // works at that point: b can be freed and its status read.
    Bundles::addCleanUp(nullptr, [&] {
        order += "3";
        Bundles::FreeAssetBundle("b");
        EXPECT_EQ(Bundles::GetLoadStatus("b"), LoadState::INIT);
    });
    Bundles::addCleanUp(nullptr, [&] { order += "2"; });
    // Runs before the two above and throws. The error is reported and the others still get their
    // turn, which gives "23".
    Bundles::addCleanUp(nullptr, [] { throw std::runtime_error("first"); });
    // Belongs to a component whose object is destroyed before the manager, so it is skipped.
    Bundles::addCleanUp(&gone.add<Witness>(), [&] { order += "never"; });
    load("b");
    gone.destroy();
    run(1);
    destroyManager();
    // The destruction takes effect with a frame, so the clean-ups have run only after this.
    run(1);
    EXPECT_EQ(order, "23");
    EXPECT_EQ(held->text(), "a"); // somebody still uses it
    EXPECT_EQ(Bundles::GetLoadStatus("a"), LoadState::INIT);
    EXPECT_EQ(Bundles::GetLoadError("a"), "AssetBundleManager not initialized");
    EXPECT_THROW(Bundles::LoadAssetBundle("a"), std::logic_error);
    // Without a manager, loading throws but freeing does nothing, so late users can still let go.
    Bundles::FreeAssetBundle("a");

    files[MASTER] = filesOfLocation({textBundle("missing", "x")});
    begin();
    EXPECT_EQ(load("missing"), LoadState::SUCCESS);
    // A longer list on a live manager: its places are there, too.
    EXPECT_FALSE(Bundles::Initialize({"http://a/", "http://b/", "http://c/", "http://master/"}, 3, 0));
    Bundles::LoadFileInfoTable();
    run();
    EXPECT_EQ(Bundles::GetFileInfoTableStatus(3), LoadState::SUCCESS);
}

TEST_F(BundleLoads, EnclosedOnesAreTestedBeforeTheyOpen)
{
    const LocatedBundle whole = textBundle("staticdata", "tables"), texts = textBundle("prefab/textres", "texts");
    const std::string open = textBundle("other", "tables").bytes;
    // Opens the outer bundle by hand and takes out the enclosed bytes as the text of its asset.
    // The envelope is closed again, or it would count among the open packs below.
    const std::string payload = [&] {
        BundleOpening opening(whole.bytes);
        run(3);
        const std::unique_ptr<Bundle> envelope = opening.take();
        const std::string found(envelope->find<TextAsset>("staticdata")->text());
        envelope->close(Bundle::Loaded::DESTROY);
        return found;
    }();
    // Wraps any bytes in a new envelope. Checksum and hash are computed anew for the changed
    // bundle, so that the download accepts it and the failure comes from the enclosed part.
    auto enveloped = [&](const std::string& bytes) {
        Content content("");
        content.put("staticdata.bytes", bytes);
        content.put("bundles.yaml", "staticdata: [staticdata.bytes]\n");
        Packer packer(content);
        packer.pack();
        LocatedBundle bundle = whole;
        bundle.bytes = packer.bytes("staticdata");
        bundle.info.crc32 = crc32(bundle.bytes);
        bundle.info.assetBundleHash = md5(bundle.bytes);
        return bundle;
    };
    auto changedAt = [&](size_t place) {
        std::string changed = payload;
        changed[place] ^= 1;
        return enveloped(changed);
    };
    const std::pair<LocatedBundle, std::string> cases[] = {
        {whole, ""},
        {changedAt(3), "decrypt enclosed asset bundle fail"},                  // signature
        {changedAt(payload.size() / 2), "decrypt enclosed asset bundle fail"}, // cipher text
        {enveloped(payload.substr(1)), "decrypt enclosed asset bundle fail"},
        {enveloped(""), "decrypt enclosed asset bundle fail"},
        {[&] {
             // An ordinary bundle under the name staticdata: it opens, but has no asset of that
             // name inside.
             LocatedBundle plain = whole;
             plain.bytes = bundleOf("plain", {{"x.txt", "x"}}).bytes;
             plain.info.crc32 = 0;
             return plain;
         }(),
         "cannot find enclosed asset bundle"},
    };
    expectError("decrypting staticdata verify fail");
    expectError("decrypting staticdata exception:\n");
    for (const auto& [bundle, error] : cases) {
        // Manager and cache both remember the bundle of the round before, so both have to go.
        destroyManager();
        run(1);
        BundleCache::clear();
        files[MASTER] = filesOfLocation({bundle, texts});
        begin();
        EXPECT_EQ(load("staticdata"), error.empty() ? LoadState::SUCCESS : LoadState::FAIL);
        EXPECT_EQ(Bundles::GetLoadError("staticdata"), error);
        // On success one pack is open, not two: the envelope is not kept beside what it enclosed.
        // After a failure neither is left.
        EXPECT_EQ(PackContents::open().size(), error.empty() ? 1u : 0u);
    }
    // The failed staticdata of the last round does not hinder other bundles of the same manager.
    EXPECT_EQ(load("prefab/textres"), LoadState::SUCCESS);
    EXPECT_EQ(textIn("prefab/textres", "textres"), "texts");
}

TEST_F(BundleLoads, AssetPathsAreFoundInTheManifests)
{
    files[MASTER] =
        filesOfLocation({bundleOf("a", {{"x/One.txt", ""}, {"x/Two words.txt", ""}}), textBundle("b", "b")});
    files[MASTER]["b.manifest"] = "Assets:\n- Assets/b.txt\n- Assets/x/One.txt\nDependencies: []\n";
    // The list of assets ends at the first line that does not belong to it. The entry after the
    // second heading must therefore not be found.
    files[MASTER]["a.manifest"] += "\n  note\nAssets: []\n- Assets/never\n";
    begin();
    // Before the table is loaded, a lookup gives an empty name and no error.
    EXPECT_EQ(Bundles::AssetPathToBundleName("Assets/b.txt"), "");
    Bundles::LoadAssetPathTable();
    run();
    EXPECT_EQ(Bundles::GetAssetPathTableStatus(), LoadState::SUCCESS);
    EXPECT_EQ(Bundles::AssetPathToBundleName("Assets/b.txt"), "b");
    EXPECT_EQ(Bundles::AssetPathToBundleName("Assets/x/One.txt"), "a"); // the first bundle of the table
    EXPECT_EQ(Bundles::AssetPathToBundleName("Assets/x/Two words.txt"), "a");
    EXPECT_EQ(Bundles::AssetPathToBundleName("Assets/never"), "");
    // Upper and lower case count.
    EXPECT_EQ(Bundles::AssetPathToBundleName("assets/b.txt"), "");
    Bundles::FreeAssetPathTable();
    EXPECT_EQ(Bundles::AssetPathToBundleName("Assets/b.txt"), "");
}
