/*
 * Makes the assets and templates of a pack when they are first asked for, and frees them when
 * nobody needs them any more. make() creates an entry and puts it on a work list shared by all
 * packs; fillNew() then fills the fields, and links followed on the way may add more entries, so
 * circles of references are no problem. follow() counts which entry refers to which, and
 * freeUnused() compares these counts with the holders of an item to find out what is used from
 * outside.
 */
#include "engine/scene/pack_contents.h"

#include <functional>
#include <set>

#include "engine/device/log.h"
#include "engine/time/frame_times.h"

// All contents that live, kept ones too. In order of opening, so that runs repeat.
static std::vector<PackContents*>& allContents()
{
    static auto& all = *new std::vector<PackContents*>; // still there when the last ones go at the end of the program
    return all;
}

std::vector<PackContents*> PackContents::open()
{
    std::vector<PackContents*> open;
    for (PackContents* contents : allContents())
        if (!contents->isKept) open.push_back(contents);
    return open;
}

// What was made and waits for its fields: they may refer to each other.
namespace {
struct Unfilled {
    PackContents* contents;
    size_t number;
};
std::vector<Unfilled> s_Unfilled;
// Set during the outermost make(); entries that are asked for meanwhile just join s_Unfilled.
bool s_IsFilling = false;
// Where links lead that were followed meanwhile; thousands of records name the same few things.
std::unordered_map<const PackLink*, Unfilled> s_Followed;
}

// m_Items has its full size from here on, so a reference to an item stays good while other entries
// are made. The keys of m_ByPath are views that m_Pack keeps alive. Of two entries with the same
// path the first one counts.
PackContents::PackContents(std::shared_ptr<const Pack> pack)
    : m_Pack(std::move(pack)), m_Items(m_Pack->entries().size())
{
    for (size_t i = 0; i < size(); ++i) m_ByPath.insert({entry(i).path, i});
    allContents().push_back(this);
}

PackContents::~PackContents()
{
    // This leaves the list after its items are gone, and then the others forget their counts for
    // it: a key left in their holds would be a dangling pointer for use().
    for (size_t i = 0; i < size(); ++i) free(i);
    std::erase(allContents(), this);
    for (PackContents* other : allContents())
        for (Item& item : other->m_Items)
            std::erase_if(item.holds, [this](const auto& held) { return held.first.first == this; });
}

static AssetKind::Finish decode(const Pack& pack, const Pack::Entry& entry)
{
    const AssetKind* kind = AssetKind::find(entry.kind);
    if (!kind) return nullptr;
    try {
        return kind->read({entry.bytes, pack.owner()});
    } catch (const std::exception& error) {
        Log::warning(std::string(entry.path) + ": " + error.what());
        return nullptr;
    }
}

std::vector<AssetKind::Finish> PackContents::decodeAll(const Pack& pack)
{
    std::vector<AssetKind::Finish> decoded;
    decoded.reserve(pack.entries().size());
    for (const Pack::Entry& entry : pack.entries()) decoded.push_back(decode(pack, entry));
    return decoded;
}

size_t PackContents::findPath(std::string_view path) const
{
    auto found = m_ByPath.find(path);
    return found == m_ByPath.end() ? size() : found->second;
}

static std::string_view nameOf(std::string_view path)
{
    // Without a slash rfind gives npos, and npos + 1 is 0, so nothing is cut off. The path
    // "walls/old.brick.png" becomes "old.brick"; without a dot the whole rest stays.
    path.remove_prefix(path.rfind('/') + 1);
    return path.substr(0, path.rfind('.'));
}

std::vector<size_t> PackContents::findName(std::string_view name)
{
    if (m_ByName.empty()) {
        for (size_t i = 0; i < size(); ++i)
            if (!entry(i).isInner) m_ByName.emplace_back(nameOf(entry(i).path), i);
        std::sort(m_ByName.begin(), m_ByName.end());
    }
    std::vector<size_t> found;
    // Number 0 makes this the smallest pair of that name, so the search stops at the first one and
    // the numbers come out ascending.
    for (auto at = std::lower_bound(m_ByName.begin(), m_ByName.end(), std::pair(name, size_t(0)));
         at != m_ByName.end() && at->first == name; ++at)
        found.push_back(at->second);
    return found;
}

// ---- making

// One asset that cannot be made is missing; the others are there.
static void guarded(const Pack::Entry& entry, const std::function<void()>& make)
{
    try {
        make();
    } catch (const std::exception& error) {
        Log::error(std::string(entry.path) + ": " + error.what());
    }
}

void PackContents::make(size_t number)
{
    if (m_Items[number].isMade) return;
    // The loop in fillNew() is running and will reach the new entry by itself. Filling it here
    // would nest one fill in another along each chain of references.
    if (s_IsFilling) return makeNew(number);
    const FrameTimes::Work work("loading of", entry(number).path);
    makeNew(number);
    s_IsFilling = true;
    fillNew();
    // The keys are addresses inside packs that may be closed later, so they are remembered for one
    // outermost call.
    s_Followed.clear();
    s_IsFilling = false;
}

void PackContents::fillNew()
{
    // The list grows while references are followed.
    for (size_t i = 0; i < s_Unfilled.size(); ++i) {
        // A copy, because an entry added during fill() may move the whole list.
        auto [contents, number] = s_Unfilled[i];
        auto targets = [contents, number](const PackLink& link, size_t object, size_t component) {
            return contents->follow(number, link, object, component);
        };
        Item& item = contents->m_Items[number];
        if (item.reader && !item.reader->fill(targets)) contents->m_IsBroken = true;
    }
    const std::vector<Unfilled> made = std::exchange(s_Unfilled, {});
    // What an asset refers to is ready before it: a state machine reads its clips.
    std::set<std::pair<PackContents*, size_t>> told;
    std::function<void(PackContents*, size_t)> tellLoaded = [&](PackContents* contents, size_t number) {
        Item& item = contents->m_Items[number];
        // Items of earlier runs had their turn then. The entry is in told before its references
        // are followed, which ends circles: when A and B hold each other and A comes first, B is
        // told before A.
        if (!item.isNew || !told.insert({contents, number}).second) return;
        for (const auto& [held, count] : item.holds) tellLoaded(held.first, held.second);
        if (contents->entry(number).kind == PackWriter::RECORD)
            for (const Ref<Asset>& asset : item.assets) guarded(contents->entry(number), [&] { asset->loaded(); });
    };
    for (auto [contents, number] : made) tellLoaded(contents, number);
    // Nothing else uses the new items yet, so all their present uses are by themselves or by each other.
    for (auto [contents, number] : made) contents->m_Items[number].innerUses = holders(contents->m_Items[number]);
    // References from other new items are taken out again, since freeUnused() counts them through
    // holds. Of 5 present uses with 3 by another new entry, 2 stay in innerUses. All counts must
    // be there before, hence the separate loop.
    for (auto [contents, number] : made)
        for (const auto& [held, count] : contents->m_Items[number].holds) {
            Item& target = held.first->m_Items[held.second];
            if (target.isNew) target.innerUses -= count;
        }
    for (auto [contents, number] : made) contents->m_Items[number].isNew = false;
}

void PackContents::makeNew(size_t number)
{
    Item& item = m_Items[number];
    // Set before anything is made, so that an entry that fails is not tried again for each
    // reference to it, until free() resets the item.
    item.isMade = item.isNew = true;
    const Pack::Entry& source = entry(number);
    if (source.kind == PackWriter::SCENE) return;
    if (source.kind == PackWriter::TEMPLATE || source.kind == PackWriter::RECORD) {
        // Stays in the item: fillNew() needs it for the fields, and follow() to find the objects
        // of a template by number.
        item.reader = std::make_unique<PackReader>(*m_Pack, source);
        if (source.kind == PackWriter::TEMPLATE)
            guarded(source, [&] { item.reader->makeTrees(); });
        else if (Ref<Asset> asset = item.reader->makeRecord())
            item.assets = {asset};
    } else if (const AssetKind* kind = AssetKind::find(source.kind)) {
        AssetKind::Finish finish =
            number < m_Decoded.size() ? std::exchange(m_Decoded[number], nullptr) : decode(*m_Pack, source);
        if (finish)
            guarded(source, [&] { item.assets = finish(); });
        else
            Log::warning("This is no " + kind->name + ": " + std::string(source.path));
    }
    for (const Ref<Asset>& asset : item.assets)
        if (asset->name().empty()) asset->setName(std::string(nameOf(source.path)));
    s_Unfilled.push_back({this, number});
}

// The reader is a local one and m_Items keeps nothing of the scene, so two calls give two separate
// sets of objects. If the filling fails, the trees exist already and are dropped before the throw.
std::vector<SceneObject*> PackContents::makeScene(size_t number)
{
    PackReader reader(*m_Pack, entry(number));
    const std::vector<SceneObject*>& roots = reader.makeTrees();
    auto targets = [&](const PackLink& link, size_t object, size_t component) {
        return follow(number, link, object, component);
    };
    if (reader.fill(targets)) return roots;
    for (SceneObject* root : roots) root->dropTemplate();
    throw std::runtime_error("This scene is damaged: " + std::string(entry(number).path));
}

Referable* PackContents::follow(size_t from, const PackLink& link, size_t object, size_t component)
{
    Unfilled place{link.pack.empty() ? this : nullptr, 0};
    if (const auto known = s_Followed.find(&link); known != s_Followed.end()) {
        place = known->second;
    } else {
        for (PackContents* other : allContents())
            if (!place.contents && !other->isKept && other->name() == link.pack) place.contents = other;
        if (place.contents) place.number = place.contents->findPath(link.path);
        // Links that lead nowhere are remembered too. Outside of a filling nothing would clear the
        // map afterwards, so nothing goes in.
        if (s_IsFilling) s_Followed.insert({&link, place});
    }
    auto [contents, number] = place;
    if (!contents || number == contents->size()) return nullptr;
    contents->make(number);
    Item& item = contents->m_Items[number];
    Referable* target = nullptr;
    if (item.assets.empty())
        target = item.reader ? item.reader->at(object, component) : nullptr;
    else if (link.part < item.assets.size())
        target = item.assets[link.part].get();
    // One count per reference: two fields with the same texture make 2. References within one
    // entry are left to innerUses, and those from scenes are not counted, so that freeUnused()
    // takes them for use from outside.
    if (target && entry(from).kind != PackWriter::SCENE && (contents != this || number != from))
        ++m_Items[from].holds[{contents, number}];
    return target;
}

std::vector<Referable*> PackContents::parts(size_t number)
{
    make(number);
    const Item& item = m_Items[number];
    std::vector<Referable*> parts;
    for (const Ref<Asset>& asset : item.assets) parts.push_back(asset.get());
    if (item.reader && item.assets.empty())
        for (SceneObject* object : inPackOrder(item.reader->roots())) {
            parts.push_back(object);
            for (Component* component : object->components()) parts.push_back(component);
        }
    return parts;
}

Referable* PackContents::main(size_t number)
{
    make(number);
    const Item& item = m_Items[number];
    if (!item.assets.empty()) return item.assets.front().get();
    return item.reader && !item.reader->roots().empty() ? item.reader->roots().front() : nullptr;
}

// ---- freeing

void PackContents::free(size_t number)
{
    // The slot is emptied before anything is destroyed, so whoever asks for the entry during that
    // finds it not made, and a later make() starts anew.
    Item item = std::move(m_Items[number]);
    m_Items[number] = {};
    if (item.reader)
        for (SceneObject* root : item.reader->roots()) root->dropTemplate();
    for (const Ref<Asset>& asset : item.assets)
        if (asset) asset->destroy();
}

static ptrdiff_t holdersOf(const SceneObject& object)
{
    ptrdiff_t sum = object.holders();
    for (size_t i = 0; i < object.componentCount(); ++i) sum += object.component(i).holders();
    for (size_t i = 0; i < object.childCount(); ++i) sum += holdersOf(*object.child(i));
    return sum;
}

ptrdiff_t PackContents::holders(const Item& item)
{
    ptrdiff_t sum = 0;
    for (const Ref<Asset>& asset : item.assets)
        if (asset) sum += asset->holders();
    if (!item.reader || !item.assets.empty()) return sum;
    for (const SceneObject* root : item.reader->roots()) sum += holdersOf(*root);
    return sum;
}

// Whatever this one refers to is in use as well, and in a kept pack everything is or nothing.
void PackContents::use(size_t number)
{
    Item& item = m_Items[number];
    if (item.isUsed) return;
    item.isUsed = true;
    for (const auto& [held, count] : item.holds) held.first->use(held.second);
    // The first used item of a pack that does not load on demand takes all the others along;
    // m_AllUsed keeps the calls in this loop from starting it again.
    if (loadsOnDemand || std::exchange(m_AllUsed, true)) return;
    for (size_t i = 0; i < size(); ++i) use(i);
}

void PackContents::freeUnused()
{
    // A copy, because the last loop deletes packs. Freeing waits until the items of all packs are
    // marked, since a later pack may use something of an earlier one.
    const std::vector<PackContents*> all = allContents();
    std::map<std::pair<PackContents*, size_t>, ptrdiff_t> inner;
    for (PackContents* contents : all) contents->m_AllUsed = false;
    for (PackContents* contents : all)
        for (Item& item : contents->m_Items) {
            item.isUsed = false;
            for (const auto& [held, count] : item.holds) inner[held] += count;
        }
    for (PackContents* contents : all)
        for (size_t i = 0; i < contents->size(); ++i) {
            const Item& item = contents->m_Items[i];
            if (!item.isMade) continue;
            const bool isOpen = !contents->isKept && !contents->loadsOnDemand;
            auto known = inner.find({contents, i});
            // More holders than the references between entries explain mean a use from outside.
            // With innerUses 1 and 4 references from other entries, 6 holders mark the item, while
            // 5 leave it to be marked by a used entry that refers to it. Two entries that just
            // hold each other are therefore freed.
            if (isOpen || holders(item) > item.innerUses + (known == inner.end() ? 0 : known->second)) contents->use(i);
        }
    for (PackContents* contents : all) {
        bool isUsed = false;
        for (size_t i = 0; i < contents->size(); ++i) {
            if (contents->m_Items[i].isUsed)
                isUsed = true;
            else if (contents->m_Items[i].isMade)
                contents->free(i);
        }
        if (contents->isKept && !isUsed) delete contents;
    }
}

void PackContents::freeKept()
{
    for (PackContents* contents : std::vector(allContents()))
        if (contents->isKept) delete contents;
}
