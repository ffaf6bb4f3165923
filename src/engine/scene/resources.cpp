/*
 * Keeps the one pack that comes with the program open and finds assets in it by path, and scenes
 * by name or path in all open packs. open() fills s_Contents and s_File, which the lookups share;
 * before it, and after a reset, they find nothing there. Freeing is only wished for by
 * unloadUnused() and done in poll(), with two counters to tell which wishes are fulfilled.
 */
#include "engine/scene/resources.h"

#include "engine/device/files.h"
#include "engine/device/reset.h"
#include "engine/scene/pack_contents.h"

static constexpr std::string_view FOLDER = "Assets/Resources/";

// Never destroyed at the end of the program: by then, half of what the assets need is gone.
static std::unique_ptr<PackContents>& s_Contents = *new std::unique_ptr<PackContents>;
static std::shared_ptr<const FileView> s_File;
// Wishes are numbered from 1; the two counters are equal when nothing waits.
static uint64_t s_LastWish = 0;
static uint64_t s_DoneWish = 0;

static const OnReset s_Close([] {
    s_Contents.reset();
    s_File.reset();
    // Counts the open wishes as done, so that nobody waits for one across the reset.
    s_DoneWish = s_LastWish;
});

// Both statics are set only after the pack was read, so a failure leaves the pack that was open
// before in use.
bool Resources::open(const std::string& packFile)
{
    const std::shared_ptr<const FileView> file = FileView::open(packFile);
    std::shared_ptr<const Pack> pack = file ? Pack::read(file->bytes(), file) : nullptr;
    if (!pack) return false;
    s_File = file;
    s_File->giveBackMemory(); // most of it was only looked at for its sum
    s_Contents = std::make_unique<PackContents>(std::move(pack));
    s_Contents->loadsOnDemand = true;
    return true;
}

// Looks up the last part of the path and then compares the whole: "ui/Icon" finds the entries
// named Icon and keeps "Assets/Resources/ui/Icon.png", as the text between folder and ending is
// the same.
std::vector<size_t> Resources::filesOf(std::string_view path)
{
    std::vector<size_t> files;
    if (!s_Contents) return files;
    const std::vector<size_t> named = s_Contents->findName(path.substr(path.rfind('/') + 1));
    // What the list of bundles adds to the folder is found as well, by its own path.
    for (const std::string_view folder : {FOLDER, FOLDER.substr(0, FOLDER.find('/') + 1)}) {
        for (size_t number : named) {
            const std::string_view full = s_Contents->entry(number).path;
            if (full.starts_with(folder) && full.substr(folder.size(), full.rfind('.') - folder.size()) == path)
                files.push_back(number);
        }
        // A hit in Resources/ hides files of the same path directly below Assets/.
        if (!files.empty()) break;
    }
    return files;
}

Referable* Resources::mainOf(std::string_view path)
{
    const std::vector<size_t> files = filesOf(path);
    // A file in the list means that s_Contents is set, since filesOf() finds nothing without it.
    return files.empty() ? nullptr : s_Contents->main(files.front());
}

// Files that differ only in their ending share a path, so the parts of all of them are joined.
std::vector<Referable*> Resources::partsOf(std::string_view path)
{
    std::vector<Referable*> all;
    for (size_t number : filesOf(path))
        for (Referable* part : s_Contents->parts(number)) all.push_back(part);
    return all;
}

// ---- freeing

bool Resources::Unloading::done() const { return s_DoneWish >= m_Number; }

Resources::Unloading Resources::unloadUnused()
{
    Unloading wish;
    wish.m_Number = ++s_LastWish;
    return wish;
}

bool Resources::isAsked() { return s_DoneWish != s_LastWish; }

// One round serves all wishes so far: with 4 and 5 waiting, the counter goes to 5 and both are
// done.
void Resources::poll()
{
    if (!isAsked()) return;
    PackContents::freeUnused();
    s_DoneWish = s_LastWish;
}

// ---- scenes

namespace {
// Holds the pack and not its PackContents, which may be closed before the scene is built;
// contents() looks it up anew each time. build() needs it to be open, so failed() is to be asked
// first.
class PackedScene : public SceneSource {
public:
    PackedScene(const PackContents& contents, size_t number) : m_Pack(contents.pack()), m_Number(number) {}
    bool failed() const override { return !contents(); }
    std::vector<SceneObject*> build() override
    {
        std::vector<SceneObject*> roots = contents()->makeScene(m_Number);
        if (s_File) s_File->giveBackMemory(); // all stands; of most pictures only the size was read
        return roots;
    }

private:
    // None once its bundle was closed.
    PackContents* contents() const
    {
        for (PackContents* open : PackContents::open())
            if (open->pack() == m_Pack) return open;
        return nullptr;
    }

    std::shared_ptr<const Pack> m_Pack;
    size_t m_Number;
};
}

// A name with a slash must match the full path of the entry, ending included; the ending is cut
// only for the lookup. A bare name is looked up as it is, and the first open pack with such a
// scene wins.
std::unique_ptr<SceneSource> Resources::scene(const std::string& name)
{
    const bool isPath = name.find('/') != std::string::npos;
    const std::string file = name.substr(name.rfind('/') + 1);
    for (PackContents* contents : PackContents::open())
        for (size_t number : contents->findName(isPath ? file.substr(0, file.rfind('.')) : file)) {
            const Pack::Entry& entry = contents->entry(number);
            if (entry.kind == PackWriter::SCENE && (!isPath || entry.path == name))
                return std::make_unique<PackedScene>(*contents, number);
        }
    return nullptr;
}
