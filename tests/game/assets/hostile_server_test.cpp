/*
 * Loads bundles over real sockets from a server that misbehaves in a chosen way, and checks that
 * the game ends up with the right content or waits for the player. A test sets the trouble of the
 * two places, restarts the manager and loads a, which needs b. The server answers in its own
 * threads, so what the test switches meanwhile is atomic. A round ends with everything freed and
 * the cache empty, so that the next one has to download again.
 */
#include "bundle_places.h"
#include "game/assets/bundles/bundle_address.h"
#include "loopback_server.h"

#include "engine/device/system_device.h"
#include "engine/scene/pack_contents.h"
#include "engine/scene/text_asset.h"

namespace {
// With real sockets, files and threads; its seconds are short, so that it soon loses patience.
class HastyPhone : public SystemDevice {
public:
    using SystemDevice::SystemDevice;
    // One real second counts as 100, so a time limit of 10 seconds is over after a tenth of a
    // second.
    double secondsSinceStart() const override { return SystemDevice::secondsSinceStart() * 100; }
};

// TROUBLES is the number of kinds and ends the loop over them.
enum Trouble { NONE, CUT, ERROR_PAGE, DAMAGED, OUTDATED, SILENT, TROUBLES };

// Two places, "/cdn/" and "/master/", each with its own trouble.
class HostileServer {
public:
    // Both sets have the same file names, so an outdated place differs only in content.
    HostileServer()
        : m_New(filesOfLocation({textBundle("b", "new"), textBundle("a", "new", {"b"})})),
          m_Old(filesOfLocation({textBundle("b", "old"), textBundle("a", "old", {"b"})}))
    {
    }
    // Frees the threads that hold back a silent answer. It has to happen before the members are
    // destroyed, as the server goes first among them.
    ~HostileServer() { m_Ends = true; }

    std::atomic<Trouble> cdn = NONE, master = NONE;
    std::atomic<bool> onlyBundles = false; // tables arrive well

    // The master comes second, which is the index 1 given to Initialize().
    std::vector<std::string> places() const { return {m_Server.address("/cdn/"), m_Server.address("/master/")}; }
    int requests() const { return m_Server.requests(); }

private:
    std::string answer(const LoopbackServer::Asked& asked)
    {
        const std::string path = asked.path(), name = path.substr(path.rfind('/') + 1);
        // Compares only the beginning, because a version may follow the name.
        const bool isTable = name.starts_with(GetFileInfoFileName());
        const std::string file = isTable ? GetFileInfoFileName() : name;
        // Read once for each request. A request that met SILENT stays unanswered until the server
        // ends, even if the trouble is over meanwhile, so only a new request can succeed.
        const Trouble trouble = isTable && onlyBundles ? NONE : path.starts_with("/cdn/") ? cdn.load() : master.load();
        // Table and bundles of an outdated place fit each other. With onlyBundles the table is the
        // new one and the old bundles contradict it.
        std::string body = (trouble == OUTDATED ? m_Old : m_New).at(file);
        if (trouble == DAMAGED) body[body.size() / 2] ^= 1;
        if (trouble == ERROR_PAGE) return LoopbackServer::page("<html>Closed</html>", "503 Closed");
        while (trouble == SILENT && !m_Ends) std::this_thread::sleep_for(std::chrono::milliseconds(5));
        const std::string page = LoopbackServer::page(body);
        // Leaves out the last half of the body but keeps the head: of 1000 bytes 500 arrive.
        return trouble == CUT ? page.substr(0, page.size() - body.size() / 2) : page;
    }

    // Declared before the server, whose threads read them: they exist before the first answer and
    // outlast the last one.
    const std::map<std::string, std::string> m_New, m_Old;
    std::atomic<bool> m_Ends = false;
    LoopbackServer m_Server{[this](const LoopbackServer::Asked& asked) { return answer(asked); }};
};

class HostileServers : public testing::Test {
protected:
    // The order matters here, too: the engine is destroyed first, then the phone it runs on, then
    // the folder, and the server last.
    HostileServer server;
    MemoryDevice folder; // only for its folder
    HastyPhone phone{{.userFolder = folder.userFolder + "/phone"}};
    Engine engine{phone};

    // Within some seconds of patience.
    template<class Condition>
    bool waitFor(Condition holds)
    {
        // Measures real time, not the hurried time of the phone.
        const auto begin = std::chrono::steady_clock::now();
        while (std::chrono::steady_clock::now() - begin < std::chrono::seconds(10)) {
            if (holds()) return true;
            engine.step(0.01);
            // Sockets and threads need real time between the frames.
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        return false;
    }
    // Expects that the caller has loaded a exactly once. The single free then closes b as well,
    // because only a was using it.
    void expectNew()
    {
        EXPECT_TRUE(waitFor([] { return Bundles::GetLoadStatus("a") == LoadState::SUCCESS; }));
        for (const char* name : {"a", "b"}) {
            const Bundle* bundle = Bundles::GetLoadedResult(name);
            EXPECT_EQ(bundle ? bundle->find<TextAsset>(name)->text() : "", "new");
        }
        Bundles::FreeAssetBundle("a");
        EXPECT_EQ(PackContents::open().size(), 0u);
        BundleCache::clear();
    }
    void restart()
    {
        if (Component* manager = Bundles::CoroutineHost()) manager->object().destroy();
        // The old manager needs a frame to go; before that, Initialize() would still meet it.
        engine.step(0.01);
        Bundles::Initialize(server.places(), 1, 0);
    }
};
}

TEST_F(HostileServers, OneBadPlaceHoldsNobodyUp)
{
    for (const bool onlyBundles : {false, true})
        for (int trouble = NONE; trouble < TROUBLES; ++trouble) {
            SCOPED_TRACE(trouble);
            // The master stays well, so any trouble of the first place must be made up for without
            // asking the player.
            server.cdn = Trouble(trouble);
            server.onlyBundles = onlyBundles;
            restart();
            // Asked for before the tables have arrived; the load has to wait for them by itself.
            Bundles::LoadAssetBundle("a");
            expectNew();
        }
}

TEST_F(HostileServers, TheGameWaitsUntilTheMasterIsWell)
{
    // OUTDATED is left out: if both places are old in tables and bundles, nothing contradicts the
    // old content.
    for (const bool onlyBundles : {false, true})
        for (const Trouble trouble : {CUT, ERROR_PAGE, DAMAGED, SILENT}) {
            SCOPED_TRACE(trouble);
            server.cdn = server.master = trouble;
            server.onlyBundles = onlyBundles;
            restart();
            int asks = 0;
            Bundles::addRetryResponser([&] { ++asks; });
            Bundles::LoadAssetBundle("a");
            // With no good place left the player is asked, and the load stays open instead of
            // failing.
            EXPECT_TRUE(waitFor([&] { return asks > 0; }));
            EXPECT_EQ(Bundles::GetLoadStatus("a"), LoadState::LOADING);
            // The servers must be well before the retry, or it would only run into the same
            // trouble.
            server.cdn = server.master = NONE;
            Bundles::ResumeRetry();
            expectNew();
        }
}
