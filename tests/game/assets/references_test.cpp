/*
 * Follows references from the names they carry to the loaded asset and back to a closed bundle.
 * The fixture turns bundle mode on, offers the bundles "things" and "more" and starts the manager;
 * named() builds a reference, and load() runs its loading task on the screen's component. Each
 * load counts as a use until freeRes() gives it back, and the status of the bundle shows whether
 * any use is left. Later tests cover what is built on this: loads in groups, release at the end of
 * a frame, pictures, list slots, resources of the program, collections and shaders.
 */
#include "bundle_places.h"

#include "engine/device/files.h"
#include "engine/math/random.h"
#include "engine/render/mesh_renderer.h"
#include "engine/scene/text_asset.h"
#include "game/assets/bundles/asset_collection.h"
#include "game/assets/bundles/replace_shader_from_asset_bundle.h"
#include "game/assets/bundles/report_progress.h"
#include "game/assets/loading/asset_use.h"
#include "game/assets/loading/async_load_manager.h"
#include "game/assets/loading/multi_store_asset_path.h"
#include "game/assets/loading/store_asset_path_util.h"
#include "game/assets/references/dyn_loaded_inline_object.h"
#include "game/assets/references/dyn_loaded_inline_text_asset.h"
#include "game/assets/references/dyn_loaded_res.h"
#include "game/assets/references/dyn_loaded_res_freer.h"
#include "game/assets/references/resources_loaded_res.h"
#include "game/core/config/game_config.h"
#include "game/ui/framework/record_picture.h"

namespace {
COMPONENT_REFERENCE(WitnessReference, Witness)
DESCRIBE_COMPONENT_REFERENCE(WitnessReference)

class References : public BundlePlaces {
protected:
    // Runs the loading tasks of the tests. Other tests hang their components or slots on its
    // object.
    Witness* screen = nullptr;

    References()
    {
        GameConfig::EnableAssetBundleMode = true;
        // One bundle holds a tree, a text, a picture and a scene, so references of quite different
        // kinds count as uses of the same bundle.
        const LocatedBundle things =
            bundleOf("things", {{"Heron.yaml", "children: [{name: Wing, with: {Witness: }}, {name: Tail}]\n"},
                                {"hello.txt", "hello"},
                                {"Face.png", writePng(Image(3, 2))},
                                {"scenes/Lake.yaml", "roots: [{name: Water}]\n"}});
        files[MASTER] = filesOfLocation({things, textBundle("more", "more")});
        begin();
        screen = &SceneObject::make("Screen").add<Witness>();
    }
    template<class T>
    static T named(const std::string& path, const std::string& assetName = {}, const std::string& bundle = "things")
    {
        T reference;
        reference.assetPath = "Assets/" + path;
        reference.assetName = assetName;
        reference.assetBundleName = bundle;
        // The number is made from the path and the name inside it, so "Wing" and "Tail" of one
        // file get numbers of their own. References with equal numbers share a load.
        reference.assetFileID = Packer::fileNumber(reference.assetPath, assetName);
        return reference;
    }
    // Leaves the use counted. The caller owes one freeRes() for each call, after a failed load
    // too.
    void load(IStoreAssetPath& reference)
    {
        screen->start(reference.loadRes());
        run(10);
    }
};
}

TEST_F(References, TakeWhatTheyNameOutOfABundle)
{
    auto text = named<DynLoadedInlineTextAsset>("hello.txt");
    // Naming an asset loads nothing; before loadRes() there is neither a result nor a finished
    // state.
    EXPECT_FALSE(text.isLoadResFinish() || text.getResLoaded());
    load(text);
    EXPECT_EQ(text.getResLoaded()->text(), "hello");
    auto wing = named<WitnessReference>("Heron.yaml", "Wing"), heron = named<WitnessReference>("Heron.yaml");
    auto tail = named<DynLoadedInlineGameObject>("Heron.yaml", "Tail");
    load(wing);
    load(heron);
    load(tail);
    EXPECT_EQ(wing.getResLoaded()->object().name(), "Wing");
    EXPECT_EQ(tail.getResLoaded()->name(), "Tail");
    // The root has no such component: that is a success with nothing in it.
    EXPECT_TRUE(heron.isLoadResSuccess());
    EXPECT_FALSE(heron.getResLoaded());

    // Two ways to fail: the bundle is there but has no such part, or the bundle itself is unknown.
    expectError("cannot find assetNameInBundle=Heron, assetName=Beak type=DynLoadedInlineGameObject in things");
    expectError("Download Asset bundle nowhere failed: not found in file info table");
    auto beak = named<DynLoadedInlineGameObject>("Heron.yaml", "Beak");
    auto lost = named<DynLoadedInlineTextAsset>("lost.txt", "", "nowhere");
    for (IStoreAssetPath* wrong : {static_cast<IStoreAssetPath*>(&beak), static_cast<IStoreAssetPath*>(&lost)}) {
        load(*wrong);
        EXPECT_TRUE(wrong->isLoadResFinish() && !wrong->isLoadResSuccess());
        wrong->freeRes();
    }
    // The bundle goes back to INIT after the last of the four is freed, and the reference then no
    // longer gives out its text.
    for (IStoreAssetPath* one : std::initializer_list<IStoreAssetPath*>{&text, &wing, &heron, &tail}) one->freeRes();
    EXPECT_EQ(Bundles::GetLoadStatus("things"), LoadState::INIT);
    EXPECT_FALSE(text.getResLoaded());
}

TEST_F(References, WithTheObjectItselfOrWithoutANameHaveNothingToLoad)
{
    // One reference is entirely empty, the other names a file but has its object already in the
    // field. Both count as loaded from the start.
    DynLoadedInlineGameObject nothing, direct = named<DynLoadedInlineGameObject>("Heron.yaml");
    direct.resRef = &screen->object();
    for (IStoreAssetPath* reference : {&nothing, &direct}) {
        EXPECT_TRUE(reference->isLoadResFinish() && reference->isLoadResSuccess());
        load(*reference);
        reference->freeRes();
        // This is one more free than there were loads. With nothing loaded there is no count that
        // it could push below zero.
        reference->freeRes();
        EXPECT_FALSE(reference->isLoadResInProgress());
    }
    EXPECT_FALSE(nothing.getResLoaded());
    EXPECT_EQ(direct.getResLoaded(), &screen->object());
    screen->object().destroy(); // what was put into the field is gone: now it loads
    run(1);
    EXPECT_FALSE(direct.isLoadResFinish());
}

TEST_F(References, BringTheBundleOfAScene)
{
    auto& lake = screen->object().add<DynLoadedScene>();
    lake.assetPath = "Assets/scenes/Lake.yaml";
    lake.assetName = "Lake";
    lake.assetBundleName = "things";
    lake.dynLoadMethod = DynLoadMethod::LOAD_ASSET_BUNDLE;
    // The component that opens the scene sits on the screen, and LoadSceneAsync() clears away what
    // was there before. Without this the screen would go, too.
    World::current().survive(screen->object());
    load(lake);
    ASSERT_TRUE(lake.isLoadResSuccess());
    // Shore tells the two ways of opening apart: it stays beside an added scene and is gone after
    // LoadSceneAsync().
    SceneObject::make("Shore");
    lake.LoadSceneAdditive();
    run(2);
    EXPECT_TRUE(World::current().find("Water") && World::current().find("Shore"));
    lake.LoadSceneAsync();
    run(5);
    EXPECT_TRUE(World::current().find("Water") && !World::current().find("Shore"));

    auto other = named<DynLoadedInlineScene>("scenes/lake.yaml", "Lake"); // names are compared exactly
    load(other);
    EXPECT_TRUE(other.isLoadResFinish() && !other.isLoadResSuccess());
}

TEST_F(References, WithParentsWaitForThemAndFailWithThem)
{
    auto add = [&](const std::string& path) -> DynLoadedTransform& {
        auto& made = screen->object().add<DynLoadedTransform>();
        // Assigns just the AssetPath part of the component, so it gets the names while the rest of
        // it stays as it was made.
        static_cast<AssetPath&>(made) = named<DynLoadedInlineGameObject>(path);
        made.dynLoadMethod = DynLoadMethod::LOAD_ASSET_BUNDLE;
        return made;
    };
    DynLoadedTransform &wrong = add("hello.txt"), &heron = add("Heron.yaml"), &child = add("Heron.yaml");
    // The child names the same file as heron and would have the same number. One of its own gives
    // it a load of its own, which can fail while that of heron succeeds.
    child.assetFileID = 2;
    child.dependentParents = {&heron, &wrong};
    wrong.dependentParents = {&child}; // a circle, which must not hang the game
    EXPECT_TRUE(child.isDependOn(heron) && child.isDependOn(wrong) && !heron.isDependOn(child));
    expectError("cannot find assetNameInBundle=hello");
    // Loading the child also loads its parents. Heron.yaml is fine, but hello.txt is a text and no
    // object, so wrong fails and the child fails with it.
    load(child);
    EXPECT_TRUE(child.isLoadResFinish() && !child.isLoadResSuccess());
    EXPECT_TRUE(heron.isLoadResSuccess()); // still held by the child
    // The child alone was loaded, so this one free has to give back its parents and the bundle as
    // well.
    child.freeRes();
    EXPECT_FALSE(heron.isLoadResSuccess());
    EXPECT_EQ(Bundles::GetLoadStatus("things"), LoadState::INIT);
}

TEST_F(References, FailWithoutAManagerAndLoadOnceItIsThere)
{
    destroyManager();
    run(1);
    auto text = named<DynLoadedInlineTextAsset>("hello.txt");
    expectError("Download Asset bundle things failed: AssetBundleManager not initialized");
    // Without a manager the load ends with an error instead of waiting for one to appear.
    load(text);
    EXPECT_TRUE(text.isLoadResFinish() && !text.isLoadResSuccess());
    // The failed use is given back first; after begin() the same reference then loads as if for
    // the first time.
    text.freeRes();
    begin();
    load(text);
    EXPECT_TRUE(text.isLoadResSuccess());
    text.freeRes();
    expectError(" freeRes to negative refCount");
    // One free too many. If the count stayed at -1, the next load would merely bring it to 0 and
    // the asset would count as unused.
    text.freeRes();
    load(text); // and the next use counts from 0
    EXPECT_TRUE(text.isLoadResSuccess());
    text.freeRes();
    EXPECT_FALSE(text.isLoadResSuccess());
}

TEST_F(References, LoadTogetherAndTellTheirProgress)
{
    // Slow loads and an empty cache make sure that the load is still under way after run(5), when
    // the progress is looked at.
    slowness = 5;
    BundleCache::clear();
    auto hello = named<DynLoadedInlineTextAsset>("hello.txt"),
         more = named<DynLoadedInlineTextAsset>("more.txt", "", "more");
    auto heron = named<DynLoadedInlineGameObject>("Heron.yaml");
    // An empty entry is allowed in a group: it adds no file and does not keep the group from
    // succeeding.
    const MultiStoreAssetPath::Members all{&hello, nullptr, &more, &heron};
    ReportProgressResult progress;
    MultiStoreAssetPath::multiCollectLoadResProgress(all, progress);
    // Three references but two files, since hello and heron both come from "things". Counting it
    // twice would make the total size wrong.
    EXPECT_EQ(progress.fileCount(), 2);
    const int64_t size =
        Bundles::GetAssetBundleFileInfo("things")->fileLength + Bundles::GetAssetBundleFileInfo("more")->fileLength;
    EXPECT_EQ(progress.totalFileSize(), size);
    EXPECT_EQ(progress.progressRate(), 0);
    const TaskHandle loading = screen->start(MultiStoreAssetPath::multiLoadRes(all));
    run(5);
    EXPECT_TRUE(MultiStoreAssetPath::multiIsLoadResInProgress(all) && !MultiStoreAssetPath::multiIsLoadResFinish(all));
    EXPECT_GT(progress.progressRate(), 0.3);
    EXPECT_LT(progress.progressRate(), 1);
    run(20);
    EXPECT_TRUE(loading.done() && MultiStoreAssetPath::multiIsLoadResSuccess(all));
    EXPECT_EQ(progress.fileFinishedCount(), 2);
    MultiStoreAssetPath::multiFreeRes(all);
    EXPECT_EQ(Bundles::GetLoadStatus("things"), LoadState::INIT);
    // With no files at all the rate is 1: nothing to load means finished, and there is no division
    // by zero.
    EXPECT_EQ(ReportProgressResult().progressRate(), 1);
}

TEST_F(References, AreGivenBackAtTheEndOfTheFrameNewestFirst)
{
    // Stands in for a real load: it writes its name into the diary when it is freed, so the order
    // of the frees can be read there.
    struct Counted : MultiStoreAssetPath {
        explicit Counted(std::string name) : name(std::move(name)) {}
        Members loadResMembers() override { return {}; }
        void freeRes() override { note(name); }
        std::function<void()> freeResLater() override
        {
            // The function keeps a bare pointer to this object, which therefore has to live until
            // the freer has called it.
            return [this] { freeRes(); };
        }
        std::string name;
    } a("a"), b("b"), c("c");
    EXPECT_FALSE(DynLoadedResFreer::getExistingInstance());
    DynLoadedResFreer* freer = DynLoadedResFreer::getInstance();
    run(1);
    takeDiary();
    for (Counted* one : {&a, &b, &a, &c}) freer->Add(one);
    // Takes out the later of the two entries of a. What is left is a, b, c, given back as "c b a";
    // without the first one it would have been "c a b".
    EXPECT_TRUE(freer->Remove(&a));
    run(1);
    EXPECT_EQ(takeDiary(), "c b a");
    // The frame has emptied the list, so nothing is left to remove.
    EXPECT_FALSE(freer->Remove(&a));
    freer->Add(&b);
    // When the freer is destroyed it still gives back what it holds, or the load of b would never
    // be freed.
    freer->object().destroy();
    run(1);
    EXPECT_EQ(takeDiary(), "b");
}

TEST_F(References, AreUsedUntilTheUseGoes)
{
    slowness = 5;
    auto hello = named<DynLoadedInlineTextAsset>("hello.txt"),
         more = named<DynLoadedInlineTextAsset>("more.txt", "", "more");
    auto status = [] { return std::pair(Bundles::GetLoadStatus("things"), Bundles::GetLoadStatus("more")); };
    {
        // The use begins its load when it is made and gives it back when it goes; the test calls
        // neither loadRes() nor freeRes().
        AssetUse use(hello);
        EXPECT_FALSE(use.done());
        screen->object().setOn(false); // the load goes on
        run(20);
        EXPECT_TRUE(use.done() && hello.isLoadResSuccess());
        // Assignment gives up the old use and begins the new one. Both show at once, with no run()
        // in between.
        use = AssetUse(more);
        EXPECT_EQ(status(), std::pair(LoadState::INIT, LoadState::LOADING));
        // Moving hands the use over without counting it again, while same is a second use of the
        // same reference. Clearing the moved-from object must free nothing, so the load goes on.
        AssetUse taken = std::move(use), same(more);
        use = AssetUse();
        run(2);
        EXPECT_EQ(status().second, LoadState::LOADING);
    }
    EXPECT_EQ(status(), std::pair(LoadState::INIT, LoadState::INIT)) << "it went in the middle of its load";
}

TEST_F(References, ToPicturesAreHeldWhileTheyCanBeSeen)
{
    auto& picture = screen->object().add<RecordPicture>();
    auto status = [] { return Bundles::GetLoadStatus("things"); };
    picture.Show(named<DynLoadedInlineTexture2D>("Face.png"));
    // Switching the object off gives the picture back, and switching it on again loads it anew.
    // The last round leaves it shown for the step below.
    for (bool isOn : {true, false, true}) {
        screen->object().setOn(isOn);
        run(10);
        EXPECT_EQ(bool(picture.texture()), isOn);
        EXPECT_EQ(status(), isOn ? LoadState::SUCCESS : LoadState::INIT);
    }
    // Showing an empty reference takes the old picture away and frees its bundle at once, although
    // the object is still on.
    picture.Show(DynLoadedInlineTexture2D());
    EXPECT_FALSE(picture.texture());
    EXPECT_EQ(status(), LoadState::INIT);
}

// A large card keeps its picture at hand, but not one that is still on its way.
TEST_F(References, ToPicturesOfCardsAreHeldOnceTheyAreThere)
{
    Content content;
    content.put("Card.yaml", "with: {RecordPicture: {keep: true}}");
    auto& card = *content.make("Card").get<RecordPicture>();
    const auto status = [] { return Bundles::GetLoadStatus("things"); };
    card.Show(named<DynLoadedInlineTexture2D>("Face.png"));
    // Lets the load begin, so that switching the card off meets it half done. That use is dropped
    // in spite of keep.
    run(1);
    card.object().setOn(false); // before the picture has loaded
    run(10);
    EXPECT_EQ(status(), LoadState::INIT);
    card.object().setOn(true);
    run(10);
    // This time the picture has arrived, so it stays while the card is off. Destroying the card is
    // what frees it.
    card.object().setOn(false);
    run(10);
    EXPECT_TRUE(card.texture());
    card.object().destroy();
    run(1);
    EXPECT_EQ(status(), LoadState::INIT);
}

// Slots of a list are used for other pictures before the first ones have arrived.
TEST_F(References, SlotsOfAListNeverShowAWrongThing)
{
    // There are more things than slots, and each thing holds its own number as text, so what a
    // slot shows can be compared directly with what it wants.
    constexpr int SLOTS = 6, THINGS = 8;
    std::vector<LocatedBundle> bundles;
    for (int i = 0; i < THINGS; ++i) bundles.push_back(textBundle("t" + std::to_string(i), std::to_string(i)));
    // The manager has already begun with the fixture's bundles. It has to be started again to work
    // with the new list.
    destroyManager();
    run(1);
    files[MASTER] = filesOfLocation(bundles);
    begin();
    // Filled completely before the first load, because the loads are given pointers to its
    // elements and growth would move them.
    std::vector<DynLoadedInlineTextAsset> things;
    for (const LocatedBundle& bundle : bundles)
        things.push_back(
            named<DynLoadedInlineTextAsset>(bundle.info.assetBundleName + ".txt", "", bundle.info.assetBundleName));

    // In both numbers -1 stands for nothing: nothing asked for, or nothing shown.
    struct Slot {
        Witness* element;
        int wanted = -1;
        int shown = -1;
    } slots[SLOTS];
    for (Slot& slot : slots) slot.element = &SceneObject::make("Slot", &screen->object()).add<Witness>();
    ::Random random(7);
    int flickers = 0;
    for (int round = 0; round < 3000; ++round) {
        slowness = random.whole(1, 6);
        if (random.whole(0, 20) == 0) BundleCache::clear();
        Slot& slot = slots[random.whole(0, SLOTS)];
        const int thing = random.whole(-1, THINGS);
        // Must be worked out before AsyncLoad(), which may already change what the slot shows.
        const bool isThere = thing >= 0 && thing == slot.shown;
        slot.wanted = thing;
        // A new request with the same element and key replaces the one before it. If the old load
        // still reported its end, the slot would show a thing it no longer wants. A null reference
        // just empties the slot.
        StoreAssetPathUtil::AsyncLoad(
            *slot.element, "text", thing < 0 ? nullptr : &things[size_t(thing)],
            [&slot, &things, thing] {
                if (things[size_t(thing)].isLoadResSuccess())
                    slot.shown = std::stoi(std::string(things[size_t(thing)].getResLoaded()->text()));
            },
            {}, [&slot] { slot.shown = -1; });
        flickers += isThere && slot.shown != thing; // what it showed already is shown at once
        run(random.whole(0, 4));
        // Looks at all slots, not just the one that changed: each is either empty or right, and
        // none holds on to an earlier thing.
        for (const Slot& each : slots) ASSERT_TRUE(each.shown == -1 || each.shown == each.wanted) << round;
    }
    EXPECT_EQ(flickers, 0);
    run(30);
    for (const Slot& slot : slots) EXPECT_EQ(slot.shown, slot.wanted);
    // In the middle of a load.
    StoreAssetPathUtil::AsyncLoad(*slots[0].element, "text", &things[0], {});
    // The slots are children of the screen and go with it. Their finished loads and the one just
    // begun must all be given back.
    screen->object().destroy();
    run(2);
    for (const LocatedBundle& bundle : bundles)
        EXPECT_EQ(Bundles::GetLoadStatus(bundle.info.assetBundleName), LoadState::INIT);
}

TEST_F(References, OfTheProgramAreLookedForOnce)
{
    Content content("");
    content.put("Resources/UI.old/Icon.yaml", "with: {Witness: }\n");
    content.put("Resources/words/hello.txt", "hi");
    Packer packer(content);
    packer.pack();
    writeFile(phone->userFolder + "/pack", packer.bytes(Packer::RESOURCES));
    ASSERT_TRUE(Resources::open(phone->userFolder + "/pack"));

    ResourcesLoadedInlineGameObject icon, elsewhere, empty;
    // The beginning differs in case from the stored path and is still found. The dot in the
    // folder's name must not be taken for the start of the file's ending.
    icon.assetPath = "assets/resources/UI.old/Icon.yaml";
    elsewhere.assetPath = "Assets/UI.old/Icon.yaml";
    EXPECT_FALSE(icon.isLoadResFinish());
    // The same path asked for as a picture fails. That failure must not be remembered for the path
    // alone, or the icon would be lost as well.
    ResourcesLoadedInlineTexture2D sameOfOtherKind;
    sameOfOtherKind.assetPath = icon.assetPath;
    load(sameOfOtherKind);
    EXPECT_FALSE(sameOfOtherKind.isLoadResSuccess());
    // The icon never went through load(): asking for the result is enough to look it up, and from
    // then on it counts as loaded.
    EXPECT_EQ(icon.getResLoaded()->name(), "Icon");
    // This path does not lead through Resources/, so the load finishes without success.
    load(elsewhere);
    EXPECT_TRUE(icon.isLoadResSuccess() && empty.isLoadResSuccess());
    EXPECT_TRUE(elsewhere.isLoadResFinish() && !elsewhere.isLoadResSuccess());

    // Without bundles the other references find the same things there, too.
    GameConfig::EnableAssetBundleMode = false;
    auto hello = named<DynLoadedInlineTextAsset>("Resources/words/hello.txt");
    auto gone = named<DynLoadedInlineTextAsset>("Resources/words/gone.txt");
    load(hello);
    load(gone);
    EXPECT_EQ(hello.getResLoaded()->text(), "hi");
    EXPECT_TRUE(gone.isLoadResFinish() && !gone.isLoadResSuccess());
    hello.freeRes();
    // Once freed, the reference is back in the state before its load and no longer counts as
    // finished.
    EXPECT_FALSE(hello.isLoadResFinish());
}

TEST_F(References, OfACollectionAreFoundByGroupAndName)
{
    Content content("");
    content.put("a.txt", "1");
    content.put("b.txt", "2");
    content.put("All.yaml",
                "with: {AssetCollection: {groups: [{groupName: x, assets: [a]}, {groupName: x, assets: [b]}, "
                "{groupName: y, assets: [a, b]}]}}\n");
    const AssetCollection& all = *content.make("All").get<AssetCollection>();
    // Both x and y contain a, so the group has to be matched as well as the name. The search
    // returns a general asset, hence the cast.
    EXPECT_EQ(static_cast<TextAsset*>(all.searchAsset("y", "b"))->text(), "2");
    EXPECT_TRUE(all.searchAsset("x", "a"));
    EXPECT_FALSE(all.searchAsset("x", "b")); // only the first group of a name
    EXPECT_FALSE(all.searchAsset("z", "a"));
}

static Task openLake()
{
    co_await nextFrame();
    // The scene has to be opened before the routine below is awaited, since the routine is there
    // to treat what the new scene brought.
    Scenes::current().open("Lake", Scenes::Mode::ADD);
    co_await ReplaceShaderFromAssetBundle::DetectChangeSceneRoutine();
}

TEST_F(References, FromABundleAreDrawnWithTheShadersOfTheProgram)
{
    // A shader with a given name that is not the program's own object, as if it had come out of a
    // bundle. The checks compare pointers, because the names are equal before and after.
    auto foreign = [](const char* name) { return Ref<Shader>(new Shader(name, Shader::Blending::Opaque, "", {})); };
    SceneObject& root = SceneObject::make("Root");
    // Returns the material, so that the test can later see which shader it has been given.
    auto add = [&](SceneObject& object, const char* shader) {
        auto& renderer = object.add<MeshRenderer>();
        renderer.materials = {Ref<Material>(new Material(foreign(shader)))};
        return renderer.materials.front();
    };
    const Ref<Material> solid = add(root, "Solid"), below = add(SceneObject::make("Below", &root), "Glass");
    const Ref<Material> unknown = add(SceneObject::make("Other", &root), "Nobody's");
    // Added when the renderers are in place. The materials of the children are treated along with
    // that of the root.
    root.add<ReplaceShaderFromAssetBundle>();
    run(1);
    EXPECT_EQ(solid->shader(), Shader::find("Solid"));
    EXPECT_EQ(below->shader(), Shader::find("Glass"));
    // A name that the program does not know keeps its shader and is missing from the report.
    EXPECT_EQ(unknown->shader()->name(), "Nobody's");
    EXPECT_EQ(ReplaceShaderFromAssetBundle::shaderReplacmentReport(), (std::set<std::string>{"Glass", "Solid"}));

    Ref<Material> inScene;
    // The function runs when the scene is opened, not here. It sets inScene at that point, so the
    // material can be looked at after run(3) and not before.
    engine->scenes().provide("Lake", [&] {
        SceneObject& water = SceneObject::makeTemplate("Water");
        inScene = add(water, "Glass");
        return std::vector<SceneObject*>{&water};
    });
    screen->start(openLake());
    run(3);
    EXPECT_EQ(inScene->shader(), Shader::find("Glass"));
}
