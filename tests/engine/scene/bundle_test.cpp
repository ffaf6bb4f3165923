/*
 * Checks the way from authored files through the Packer to bundles, and from their bytes back to
 * live objects. Packs fills a Content, pack() turns it into bytes, and the fixture's open() runs
 * frames until a BundleOpening is done. The shop bundle refers to pictures in art/ui, so art/ui is
 * opened first wherever those references have to hold. The later tests cover closing and
 * unloading, downloads with their cache, mistakes found while packing, repeatable output,
 * Resources, and damaged bytes.
 */
#include "authored_types.h"
#include "engine/device/files.h"
#include "engine/device/log.h"
#include "engine/device/memory_device.h"
#include "engine/math/layer_mask.h"
#include "engine/math/random.h"
#include "engine/net/address.h"
#include "engine/object/layers.h"
#include "engine/scene/bundle.h"
#include "engine/scene/pack_writer.h"
#include "engine/scene/packer.h"
#include "engine/scene/resources.h"
#include "engine/scene/text_asset.h"

namespace {
constexpr char SHOP[] = R"(with:
  Shop:
    title: Bargains
    rowTemplate: parts/Row
    light: Hall/Lamp
    rows:
      - {title: first, finishes: [PAINTED, 2], buy: Row}
      - {price: 7, buy: none}
    groups: [&cheap {costs: [1, 2]}, *cheap]
    corner: [1, 2.5, -3]
    onGo: Pick
    outside: none
children:
  - name: Hall
    layer: UI
    place: {at: [1, 2, 3]}
    children: [{name: Lamp, active: false, with: {Lamp: {picture: ui/arrow}}}]
  - use: parts/Row
    as: 'knobs[]'
    onClick: [Pick(2), Pick(two), Show(Hall/Lamp), Hall.setOn(false)]
)";

// Two bundles, of which one needs the other, and the pack that comes with the program.
struct Packs {
    Content content{""};
    std::unique_ptr<Packer> packer;
    std::vector<PackedBundle> made;

    Packs()
    {
        // Hall names the layer UI, so the layer names are read before the files.
        readLayers();
        content.put("screens/Shop.yaml", SHOP);
        content.put("parts/Row.yaml", "with: {Knob: }\nchildren: [{name: Label, with: {Lamp: }}]\n");
        content.put("ui/arrow.yaml", "asset: Picture\ncolor: [0, 1, 0]\nframe: ui/frame\n");
        content.put("ui/frame.yaml", "asset: Picture\n");
        // The three bytes at the front are the UTF-8 byte order mark, which has to survive
        // packing.
        content.put("words/hello.txt", "\xef\xbb\xbfhello");
        content.put("scenes/Hub.yaml",
                    "roots:\n  - use: screens/Shop\n  - {name: Sun, with: {Lamp: {picture: ui/arrow}}}\n");
        content.put("Resources/ui/Box.yaml", "with: {Lamp: {picture: ui/frame}}\n");
        // An entry may name a folder or a single file. Resources stands in no entry, as it goes
        // into a pack of its own.
        content.put("bundles.yaml", "shop: [screens, scenes, words/hello]\nart/ui: [ui]\n");
    }
    void pack()
    {
        packer = std::make_unique<Packer>(content);
        made = packer->pack();
        for (const Problem& problem : content.problems()) ADD_FAILURE() << problem.full();
    }
    const std::string& bytes(const std::string& name) { return packer->bytes(name); }
};
}

class Bundles : public ObjectTest {
protected:
    Packs packs;

    // Gives null for bytes that are refused. Even then the opening has to be done within five
    // frames, which is checked on each call.
    std::unique_ptr<Bundle> open(std::string bytes)
    {
        BundleOpening opening(std::move(bytes));
        for (int i = 0; i < 5 && !opening.done(); ++i) frame();
        EXPECT_TRUE(opening.done());
        return opening.take();
    }
};

TEST_F(Bundles, AScreenGoesFromTextToBundleToObjectAsItWasWritten)
{
    packs.pack();
    std::unique_ptr<Bundle> art = open(packs.bytes("art/ui"));
    std::unique_ptr<Bundle> shopBundle = open(packs.bytes("shop"));
    ASSERT_TRUE(art && shopBundle);
    EXPECT_EQ(takeDiary(), "");

    Ref<SceneObject> source = shopBundle->find<SceneObject>("Shop");
    EXPECT_EQ(source, shopBundle->find<SceneObject>("Shop"));
    EXPECT_EQ(source->get<Shop>()->groups[0], source->get<Shop>()->groups[1]);
    EXPECT_EQ(source->get<Shop>()->rowTemplate->name(), "Row");
    EXPECT_FALSE(shopBundle->find("Row")); // only for those that refer to it
    EXPECT_EQ(shopBundle->find<TextAsset>("hello")->text(), "\xef\xbb\xbfhello");

    SceneObject& object = SceneObject::copy(*source);
    Shop& shop = *object.get<Shop>();
    EXPECT_EQ(shop.title, "Bargains");
    EXPECT_EQ(shop.corner, Vector3(1, 2.5, -3));
    EXPECT_EQ(shop.rows[0].finishes, (std::vector{Finish::PAINTED, Finish::TRIMMED}));
    EXPECT_EQ(shop.rows[1].price, 7);
    Lamp& lamp = *object.findBelow("Lamp")->get<Lamp>();
    EXPECT_EQ(shop.light.get(), &lamp);
    EXPECT_EQ(lamp.power, 3);
    EXPECT_EQ(lamp.picture, art->find<Picture>("arrow"));
    EXPECT_EQ(lamp.picture->frame, art->find<Picture>("frame"));
    EXPECT_FALSE(object.findBelow("Lamp")->isOn());
    EXPECT_EQ(object.findBelow("Lamp")->layer(), layerOf("UI"));
    EXPECT_EQ(object.findBelow("Hall")->localPosition(), Vector3(1, 2, 3));
    shop.knobs[0]->onClick();
    EXPECT_EQ(takeDiary(), "pick2 pick two show Lamp");
    (*shop.onGo)(4);
    EXPECT_EQ(takeDiary(), "pick4");

    EXPECT_EQ(shopBundle->scenePaths(), std::vector<std::string>{"Assets/scenes/Hub.yaml"});
    engine.scenes().open("Hub");
    frame();
    EXPECT_EQ(engine.world().find("Sun")->get<Lamp>()->picture, art->find<Picture>("arrow"));
}

TEST_F(Bundles, AClosedBundleTakesItsAssetsAlongOrLeavesThemToTheirLastUser)
{
    packs.pack();
    std::unique_ptr<Bundle> art = open(packs.bytes("art/ui"));
    Ref<Picture> held = art->find<Picture>("arrow");
    Ref<Picture> frameOfIt = held->frame;
    EXPECT_FALSE(open(packs.bytes("art/ui"))); // never a second one of a name

    // KEEP frees the name of the bundle but leaves its assets to whoever holds them. The unused
    // ones go with unloadUnused() and the frame after it.
    art->close(Bundle::Loaded::KEEP);
    Resources::unloadUnused();
    frame();
    EXPECT_TRUE(held && frameOfIt);
    std::unique_ptr<Bundle> again = open(packs.bytes("art/ui"));
    EXPECT_NE(again->find<Picture>("arrow"), held);

    // A plain pointer doesn't count as a user. Once frameOfIt is cleared, just held->frame refers
    // to the picture, and that has to be enough to keep it.
    const Picture* watched = frameOfIt.get();
    frameOfIt = nullptr;
    Resources::unloadUnused();
    frame();
    EXPECT_EQ(held->frame.get(), watched);
    Ref<Picture> other = again->find<Picture>("frame");
    // What refers into a closed bundle stays none, and the log tells what and where.
    LogReader log;
    std::unique_ptr<Bundle> shop = open(packs.bytes("shop"));
    EXPECT_TRUE(shop->find<SceneObject>("Shop")->getFirstBelow<Lamp>()->picture);
    SceneObject& live = SceneObject::copy(*shop->find<SceneObject>("Shop"));
    shop->close(Bundle::Loaded::DESTROY);
    EXPECT_FALSE(log.saw("stays none"));
    // DESTROY takes the assets even from those who hold them, so other becomes null. held came
    // from the first opening of art/ui and stays.
    again->close(Bundle::Loaded::DESTROY);
    EXPECT_TRUE(held);
    EXPECT_FALSE(other);
    // A live copy stays; its references to destroyed assets are null.
    frame();
    EXPECT_FALSE(live.get<Shop>()->rowTemplate);
    EXPECT_FALSE(live.findBelow("Lamp")->get<Lamp>()->picture);
    shop = open(packs.bytes("shop"));
    EXPECT_FALSE(shop->find<SceneObject>("Shop")->getFirstBelow<Lamp>()->picture);
    EXPECT_TRUE(log.saw("Shop/Hall/Lamp (Lamp).picture stays none: art/ui is closed"));
}

TEST_F(Bundles, TenRoundsOfUseLeaveNothingBehind)
{
    packs.pack();
    // The packer's Content may hold pictures of its own, so the count is compared with this and
    // not with 0.
    const int before = Picture::alive;
    for (int round = 0; round < 10; ++round) {
        std::unique_ptr<Bundle> art = open(packs.bytes("art/ui"));
        std::unique_ptr<Bundle> shop = open(packs.bytes("shop"));
        SceneObject& object = SceneObject::copy(*shop->find<SceneObject>("Shop"));
        shop->close(Bundle::Loaded::KEEP);
        art->close(Bundle::Loaded::KEEP);
        Resources::unloadUnused();
        frame();
        // Both bundles are closed by now. The live object alone keeps the picture, and the picture
        // its frame.
        EXPECT_TRUE(object.findBelow("Lamp")->get<Lamp>()->picture->frame);
        object.destroy();
        frame();
        auto unloading = Resources::unloadUnused();
        EXPECT_FALSE(unloading.done());
        frame();
        EXPECT_TRUE(unloading.done());
        EXPECT_EQ(Picture::alive, before);
    }
}

TEST_F(Bundles, ADownloadIsKeptUnderItsContentAndBrokenOnesLeaveNothing)
{
    packs.pack();
    MemoryDevice memory;
    const PackedBundle& art = *std::find_if(packs.made.begin(), packs.made.end(),
                                            [](const PackedBundle& made) { return made.name == "art/ui"; });
    const BundleVersion version{art.name, art.hash, art.crc};
    std::string served = packs.bytes(art.name);
    // The reply is built from served at the time of the request, so changing the string later
    // changes what the server sends.
    memory.server.serve([&](const Request&) { return StandInTransport::Reply{.body = served, .polls = 2}; });
    // If the frames run out first, the opening is destroyed unfinished, which serves as the
    // cancelling below. A bundle that nobody keeps from the result goes at the end of its
    // statement and frees the name for the next fetch.
    auto fetch = [&](const BundleVersion& wanted, int frames) {
        BundleOpening opening("http://files/art", wanted);
        for (int i = 0; i < frames && !opening.done(); ++i) {
            memory.poll();
            BundleOpening::poll(1);
        }
        return std::pair(opening.error(), opening.take());
    };
    served.resize(served.size() / 2);
    EXPECT_EQ(fetch(version, 20).first, "CRC mismatch");
    served = packs.bytes(art.name);
    // An opening that is cancelled, in whichever frame, doesn't block the next one.
    for (int frames = 0; frames < 8; ++frames) {
        // Without this the bundle would come from the cache and there would be no download to
        // cancel.
        BundleCache::clear();
        fetch(version, frames);
        EXPECT_TRUE(fetch(version, 20).second) << frames;
    }
    // The last fetch in the loop has filled the cache, so the next one must add no request.
    const size_t requests = memory.server.requests().size();
    EXPECT_TRUE(fetch(version, 20).second);
    EXPECT_EQ(memory.server.requests().size(), requests);

    // A damaged file in the cache is fetched again, a new content takes the place of the old one.
    const std::string folder = memory.userFolder + "/bundles/";
    const std::string file = folder + "art%2Fui." + art.hash.text();
    // For each CRC the first fetch notices the damage and asks the server, and the second finds
    // the mended file. That makes one request per round, two together.
    for (const uint32_t crc : {art.crc, 0u}) {
        writeFile(file, "damaged");
        EXPECT_TRUE(fetch({art.name, art.hash, crc}, 20).second);
        EXPECT_TRUE(fetch({art.name, art.hash, crc}, 20).second);
    }
    EXPECT_EQ(memory.server.requests().size(), requests + 2);
    // The same bundle name with another hash: the file of the old content has to go, whatever this
    // fetch gives.
    fetch({art.name, md5("newer"), 0}, 20);
    EXPECT_FALSE(readFile(file));

    writeFile(folder + "a file", served);
    BundleOpening local(fileAddress(folder + "a file"), {});
    for (int i = 0; i < 9; ++i) memory.poll(), BundleOpening::poll(1);
    EXPECT_TRUE(local.take());
}

TEST_F(Bundles, ThePackerRefusesWhatWouldFailLater)
{
    struct Case {
        const char* file;
        const char* text;
        const char* problem;
    };
    // Each case adds or replaces one file. In the second, Back in art/ui needs the Shop, while the
    // Shop's lamp needs ui/arrow, and the message names the line of that reference. In the last,
    // a/b and a-b would be stored under one file name.
    const Case cases[] = {
        {"screens/more/Shop.yaml", "with: {Lamp: }\n",
         "screens/more/Shop.yaml:1: the bundle \"shop\" has another template of this name: screens/Shop.yaml"},
        {"ui/Back.yaml", "with:\n  Shop:\n    rowTemplate: screens/Shop\n    light: none\n    onGo: none\n",
         "screens/Shop.yaml:17: with this reference to ui/arrow the bundles need each other in a circle: art/ui, shop, "
         "art/ui"},
        {"words/odd.xyz", "", "words/odd.xyz:1: nobody knows what to do with a file of this ending"},
        {"bundles.yaml", "shop: [screens]\na/b: [ui]\na-b: [words]\nc:\n  - nowhere\n",
         "bundles.yaml:3: \"a-b\" and \"a/b\" give the same file"},
    };
    for (const Case& mistake : cases) {
        Packs packs;
        // The whole folder words is packed here, so that words/odd.xyz is reached.
        packs.content.put("bundles.yaml", "shop: [screens, scenes, words]\nart/ui: [ui]\n");
        packs.content.put(mistake.file, mistake.text);
        Packer(packs.content).pack();
        ASSERT_FALSE(packs.content.problems().empty()) << mistake.problem;
        EXPECT_EQ(packs.content.problems().front().full(), mistake.problem);
    }
}

TEST_F(Bundles, TheSameContentGivesTheSameBytes)
{
    Packs again;
    packs.pack();
    // Reading ahead and sharing loaded files change the way to the content, but the hashes must
    // not depend on it.
    again.content.readAhead();
    again.pack();
    Content sharing(&again.content);
    const std::vector<PackedBundle> third = Packer(sharing).pack();
    ASSERT_EQ(packs.made.size(), 3u);
    for (size_t i = 0; i < packs.made.size(); ++i) {
        EXPECT_EQ(packs.made[i].hash, again.made[i].hash);
        EXPECT_EQ(packs.made[i].hash, third[i].hash);
    }
    const PackedBundle& shop = packs.made.back();
    EXPECT_EQ(shop.dependencies, std::vector<std::string>{"art/ui"});
    EXPECT_EQ(shop.assets.front(), "Assets/screens/Shop.yaml");
}

TEST_F(Bundles, ResourcesAreOneObjectAsLongAsAnybodyHoldsThem)
{
    packs.pack();
    const std::string file = device().userFolder + "/resources";
    writeFile(file, packs.bytes(Packer::RESOURCES));
    ASSERT_TRUE(Resources::open(file));
    // Box in Resources refers to the frame in art/ui, so this has to be open before Box is loaded.
    std::unique_ptr<Bundle> art = open(packs.bytes("art/ui"));
    Ref<Lamp> lamp = Resources::load<Lamp>("ui/Box");
    EXPECT_EQ(lamp->picture, art->find<Picture>("frame"));
    EXPECT_FALSE(Resources::load("ui/Bax"));
    Resources::unloadUnused();
    frame();
    EXPECT_EQ(lamp, Resources::load<Lamp>("ui/Box"));
    // A new object could land at the old address, so the number of the instance is compared.
    const uint32_t instance = lamp->instance();
    lamp = nullptr;
    Resources::unloadUnused();
    frame();
    EXPECT_NE(Resources::load<Lamp>("ui/Box").instance(), instance);
}

TEST_F(Bundles, DamagedAndForeignBytesAreNoBundle)
{
    packs.pack();
    const std::string whole = packs.bytes("shop");
    std::unique_ptr<Bundle> art = open(packs.bytes("art/ui"));
    ::Random random(7);
    for (int round = 0; round < 300; ++round) {
        std::string damaged = whole;
        // Odd rounds cut the end off, even ones change one byte. The XOR value starts at 1, as 0
        // would change nothing.
        if (round % 2)
            damaged.resize(size_t(random.whole(0, int(whole.size()))));
        else
            damaged[size_t(random.whole(0, int(whole.size())))] ^= char(random.whole(1, 256));
        EXPECT_FALSE(open(std::move(damaged)));
    }
    // The same with a valid checksum: damaged data must never be read past its end.
    testing::internal::CaptureStderr(); // each warns of what it misses
    for (int round = 0; round < 1000; ++round) {
        std::string damaged = whole;
        // The first 16 bytes are left alone, since the sum stands in bytes 8 to 15 and covers what
        // follows them.
        for (int i = 0; i < 3; ++i) damaged[size_t(random.whole(16, int(whole.size())))] = char(random.whole(0, 256));
        if (round % 2) { // a part stands where another one should
            // end is the last place where a piece of this length still fits.
            const int length = random.whole(1, 60), end = int(whole.size()) - length;
            std::copy_n(&whole[size_t(random.whole(16, end))], length, &damaged[size_t(random.whole(16, end))]);
        }
        // With a matching sum the damage gets past the first check and reaches the code that reads
        // the contents.
        const uint64_t sum = packSum(std::string_view(damaged).substr(16));
        std::memcpy(&damaged[8], &sum, sizeof(sum));
        open(std::move(damaged));
    }
    testing::internal::GetCapturedStderr();
}

TEST_F(Bundles, ADamagedSceneLeavesTheOpenOneAlone)
{
    PackWriter writer("torn", [](const Referable&) { return std::optional<PackLink>(); });
    writer.addFile("Assets/scenes/Torn.yaml", PackWriter::SCENE, "?");
    // finish() gives a valid pack, so the bundle opens and the damage shows when the scene is
    // read.
    std::unique_ptr<Bundle> torn = open(writer.finish());
    SceneObject::make("Hub");
    expectError("scene is damaged");
    SceneRequest request = engine.scenes().open("Torn");
    frame();
    EXPECT_TRUE(request.failed());
    // The damage has to be noticed before the open world is cleared away.
    EXPECT_TRUE(engine.world().find("Hub"));
}
