/*
 * Opens bundles over several frames and keeps track of those that are open. The bytes come from
 * the caller, a local file, the cache or the network; they are decoded in the background, and
 * poll() then makes the entries bit by bit until take() can hand over the bundle. s_Open lists the
 * contents of open bundles, so that no two have the same name, and s_Openings the openings under
 * way.
 */
#include "engine/scene/bundle.h"

#include "engine/device/device.h"
#include "engine/device/files.h"
#include "engine/device/reset.h"
#include "engine/net/address.h"
#include "engine/scene/pack_contents.h"

// Does not own them: close() removes each before its contents are released or destroyed.
static std::vector<PackContents*> s_Open;

static bool isOpen(std::string_view name)
{
    return std::any_of(s_Open.begin(), s_Open.end(), [&](const PackContents* open) { return open->name() == name; });
}

// ---- bundles

Bundle::Bundle(std::unique_ptr<PackContents> contents) : m_Name(contents->name()), m_Contents(std::move(contents))
{
    s_Open.push_back(m_Contents.get());
}

// Takes the contents in any case: if the name is in use, they are destroyed on return.
std::unique_ptr<Bundle> Bundle::claim(std::unique_ptr<PackContents> contents)
{
    if (::isOpen(contents->name())) return nullptr;
    return std::unique_ptr<Bundle>(new Bundle(std::move(contents)));
}

Bundle::~Bundle() { close(Loaded::KEEP); }

// Either way the name becomes free and m_Contents is empty, so a second call does nothing; the
// destructor can follow an explicit DESTROY. With KEEP the contents live on without the bundle,
// marked as kept.
void Bundle::close(Loaded loaded)
{
    if (!m_Contents) return;
    std::erase(s_Open, m_Contents.get());
    if (loaded == Loaded::KEEP)
        m_Contents.release()->isKept = true;
    else
        m_Contents.reset();
}

Referable* Bundle::find(std::string_view assetName, const Type* kind) const
{
    if (!m_Contents) return nullptr;
    // Several entries can share a name, such as a picture and a material; the first whose main
    // object is of the kind is returned. Without a kind the first that has a main object will do.
    for (size_t number : m_Contents->findName(assetName)) {
        Referable* main = m_Contents->main(number);
        if (main && (!kind || main->concreteType().isA(*kind))) return main;
    }
    return nullptr;
}

std::vector<Ref<Referable>> Bundle::findWithParts(std::string_view assetName) const
{
    std::vector<Ref<Referable>> all;
    if (!m_Contents) return all;
    for (size_t number : m_Contents->findName(assetName))
        for (Referable* part : m_Contents->parts(number)) all.emplace_back(part);
    return all;
}

std::vector<Referable*> Bundle::allOf(const Type* kind) const
{
    std::vector<Referable*> all;
    // A closed bundle ends the loop at once. Inner entries are left out before main() is called
    // for them.
    for (size_t i = 0; m_Contents && i < m_Contents->size(); ++i) {
        Referable* main = m_Contents->entry(i).isInner ? nullptr : m_Contents->main(i);
        if (main && (!kind || main->concreteType().isA(*kind))) all.push_back(main);
    }
    return all;
}

std::vector<std::string> Bundle::scenePaths() const
{
    std::vector<std::string> paths;
    for (size_t i = 0; m_Contents && i < m_Contents->size(); ++i)
        if (m_Contents->entry(i).kind == PackWriter::SCENE) paths.emplace_back(m_Contents->entry(i).path);
    return paths;
}

// ---- openings

struct BundleOpening::State {
    struct Decoded {
        bool isMissing = false; // there was nothing to read
        std::string error;
        size_t size = 0;
        std::shared_ptr<const Pack> pack;
        std::vector<AssetKind::Finish> assets;
    };

    std::string address;
    std::optional<BundleVersion> version;
    std::unique_ptr<Transfer> transfer;
    Background<Decoded> decoding;
    bool isFromCache = false;
    std::unique_ptr<PackContents> contents;
    // Where the next step goes on making entries.
    size_t nextEntry = 0;

    bool done = false;
    std::string error;
    size_t received = 0;
    float progress = 0;
    std::unique_ptr<Bundle> bundle;

    ~State()
    {
        // A bundle that nobody took goes together with all it loaded. After take() the pointer is
        // empty and nothing happens here.
        if (bundle) bundle->close(Bundle::Loaded::DESTROY);
    }
    void begin();
    void fetch();
    static Decoded decoded(std::shared_ptr<const std::string> bytes, const std::optional<BundleVersion>& version);
    void decode(std::shared_ptr<const std::string> bytes, bool isNew);
    void step(const std::function<bool()>& hasTime);
    void fail(std::string why)
    {
        error = std::move(why);
        done = true;
    }
};

// All that are under way, in order.
static std::vector<std::weak_ptr<BundleOpening::State>> s_Openings;

static const OnReset s_CloseAll([] {
    s_Openings.clear();
    PackContents::freeKept();
});

BundleOpening::BundleOpening(std::string bytes) : m_State(std::make_shared<State>())
{
    s_Openings.push_back(m_State);
    // Not new, so these bytes are not stored in the cache; without a version their CRC is not
    // checked either.
    m_State->decode(std::make_shared<const std::string>(std::move(bytes)), false);
}

BundleOpening::BundleOpening(std::string address, std::optional<BundleVersion> version)
    : m_State(std::make_shared<State>())
{
    s_Openings.push_back(m_State);
    m_State->address = std::move(address);
    m_State->version = std::move(version);
    m_State->begin();
}

// What lies on this device is read and decoded in one go: a frame may be long while a battle loads.
void BundleOpening::State::begin()
{
    const bool isLocal = schemeOf(address) == "file";
    // The cache is asked by version, so without one only the network is left.
    if (!isLocal && !version) return fetch();
    isFromCache = !isLocal;
    // Holds copies of all it needs and never touches this state, which may be gone before the work
    // ends.
    auto read = [isLocal, path = isLocal ? pathOfFile(address) : "", version = version,
                 cache = BundleCache::ofDevice()] { return isLocal ? readFile(path) : cache.read(*version); };
    decoding = Background<Decoded>([read, version = version] {
        std::optional<std::string> bytes = read();
        if (!bytes) return Decoded{.isMissing = true};
        return decoded(std::make_shared<const std::string>(std::move(*bytes)), version);
    });
}

void BundleOpening::State::fetch()
{
    constexpr double LONGEST_SILENCE = 30; // seconds
    transfer = std::make_unique<Transfer>(
        Request{.address = address, .silenceLimit = LONGEST_SILENCE, .sizeLimit = size_t(1) << 30});
}

BundleOpening::State::Decoded BundleOpening::State::decoded(std::shared_ptr<const std::string> bytes,
                                                            const std::optional<BundleVersion>& version)
{
    Decoded decoded{.size = bytes->size()};
    // A version without a CRC accepts any bytes. On a mismatch the pack stays empty, which step()
    // takes for a damaged copy if the bytes came from the cache.
    if (version && version->crc && crc32(*bytes) != version->crc) {
        decoded.error = "CRC mismatch";
        return decoded;
    }
    // Passed twice: as the text to read and as its owner, so that the bytes can live as long as
    // the pack.
    decoded.pack = Pack::read(*bytes, bytes);
    if (decoded.pack) decoded.assets = PackContents::decodeAll(*decoded.pack);
    return decoded;
}

void BundleOpening::State::decode(std::shared_ptr<const std::string> bytes, bool isNew)
{
    received = bytes->size();
    progress = 1;
    auto work = [bytes, isNew, version = version, cache = isNew ? BundleCache::ofDevice() : BundleCache("")] {
        Decoded result = decoded(bytes, version);
        // Stored only after the pack could be read, so a broken download does not get into the
        // cache.
        if (result.pack && version && isNew) cache.store(*version, *bytes);
        return result;
    };
    decoding = Background<Decoded>(std::move(work));
}

// Goes through transfer, decoding and making of entries, and returns wherever it has to wait.
// Finished decoding leads straight on to the entries in the same call.
void BundleOpening::State::step(const std::function<bool()>& hasTime)
{
    if (transfer) {
        received = transfer->received();
        progress = transfer->progress();
        if (!transfer->done()) return;
        // Moved out first, so that later steps pass over this part.
        std::shared_ptr<Transfer> ended = std::move(transfer);
        if (ended->failed()) return fail(ended->error());
        // This pointer leads to the body but shares ownership of the whole transfer, which
        // therefore lives until decoding is through with it.
        decode({ended, &ended->body()}, true); // copying it would take a frame
    }
    if (decoding && decoding.done()) {
        Decoded decoded = std::move(decoding.result());
        decoding = {};
        received = decoded.size;
        progress = decoded.isMissing ? 0 : 1;
        // A cached copy that is missing or damaged is replaced from the network. The flag is
        // cleared here, so this happens once at most; it is only set when there is a version.
        if (!decoded.pack && std::exchange(isFromCache, false)) {
            if (!decoded.isMissing) BundleCache::ofDevice().remove(*version); // damaged on this device
            return fetch();
        }
        if (decoded.isMissing) return fail("There is no such file");
        if (!decoded.error.empty()) return fail(decoded.error);
        // Ends without an error text and without a bundle, also when one of this name is already
        // open.
        if (!decoded.pack || isOpen(decoded.pack->name())) {
            done = true;
            return;
        }
        contents = std::make_unique<PackContents>(std::move(decoded.pack));
        contents->take(std::move(decoded.assets));
    }
    if (!contents) return;
    while (nextEntry < contents->size()) {
        // Called for its effect: the entry is made now. Time is checked only afterwards, so each
        // step gets at least one entry further, however short the time.
        contents->main(nextEntry++);
        if (!hasTime()) return;
    }
    // The name is checked again in claim(), as another opening may have finished with it during
    // the frames in between; then the bundle stays empty.
    if (!contents->isBroken()) bundle = Bundle::claim(std::move(contents));
    contents.reset();
    done = true;
}

void BundleOpening::poll(double seconds)
{
    // One deadline for all: the earlier openings use the time first, and the later ones still
    // advance by one entry each.
    const double end = device().secondsSinceStart() + seconds;
    auto hasTime = [&] { return device().secondsSinceStart() < end; };
    // Goes over a copy, since a step that begins another opening would change the list.
    for (const auto& opening : std::vector(s_Openings))
        if (std::shared_ptr<State> state = opening.lock(); state && !state->done) state->step(hasTime);
    std::erase_if(s_Openings, [](const auto& opening) { return opening.expired() || opening.lock()->done; });
}

bool BundleOpening::done() const { return !m_State || m_State->done; }

const std::string& BundleOpening::error() const
{
    static const std::string none;
    return m_State ? m_State->error : none;
}

size_t BundleOpening::received() const { return m_State ? m_State->received : 0; }

float BundleOpening::progress() const { return m_State ? m_State->progress : 0; }

// Gives the bundle away once; before the end, after a failure and on a second call there is none.
std::unique_ptr<Bundle> BundleOpening::take() { return m_State ? std::move(m_State->bundle) : nullptr; }
