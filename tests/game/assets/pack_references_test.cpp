/*
 * Packs a small project held in memory and checks what becomes of references that name assets by
 * path. With bundles, a reference carries the name of its bundle and the number of its file;
 * without them it holds the asset itself. The fixture fills the content, packs it in the wanted
 * mode, writes the bytes to a file and opens that file before it loads the page from it. The last
 * test packs faulty pages and looks for the problem that is reported.
 */
#include "diary.h"

#include "engine/device/files.h"
#include "engine/scene/packer.h"
#include "engine/scene/resources.h"
#include "engine/scene/text_asset.h"
#include "game/assets/references/dyn_loaded_inline_text_asset.h"
#include "game/assets/references/dyn_loaded_res.h"

namespace {
class Page : public Component {
public:
    DynLoadedInlineTextAsset text;
    DESCRIBED(Page, Component)
};
DESCRIBE(Page) { FIELDS(text); }

class PackedReferences : public ObjectTest {
protected:
    Content content{""};

    PackedReferences()
    {
        content.put("Resources/Page.yaml", "with: {Page: {text: {assetPath: Assets/words/hello.txt}}, "
                                           "DynLoadedTransform: {assetPath: Assets/words/Sign.yaml}}\n");
        content.put("words/hello.txt", "hello");
        content.put("words/Sign.yaml", "{}\n");
        content.put("bundles.yaml", "words/all: [words]\n");
    }
    const Page& packed(Packer::Mode mode)
    {
        Packer packer(content, mode);
        packer.pack();
        // Each problem becomes a failure with its own text, so a packing mistake is not seen
        // merely as a page that fails to load.
        for (const Problem& problem : content.problems()) ADD_FAILURE() << problem.full();
        const std::string file = device().userFolder + "/pack";
        writeFile(file, packer.bytes(Packer::RESOURCES));
        EXPECT_TRUE(Resources::open(file));
        return *Resources::load<Page>("Page").get();
    }
};
}

TEST_F(PackedReferences, KnowTheirBundle)
{
    const Page& page = packed(Packer::Mode::BUNDLES);
    EXPECT_EQ(page.text.assetBundleName, "words/all");
    EXPECT_EQ(page.text.assetFileID, Packer::fileNumber("Assets/words/hello.txt"));
    // In this mode the page must carry names alone. A direct reference as well would bring the
    // asset along with the page.
    EXPECT_FALSE(page.text.resRef);
    EXPECT_EQ(page.object().get<DynLoadedTransform>()->dynLoadMethod, DynLoadMethod::LOAD_ASSET_BUNDLE);
}

TEST_F(PackedReferences, HoldTheThingItselfWhereNoBundlesWillBe)
{
    const Page& page = packed(Packer::Mode::ALONE);
    EXPECT_EQ(page.text.getResLoaded()->text(), "hello");
}

TEST_F(PackedReferences, AreRefusedWhenTheyCannotLoad)
{
    struct Case {
        const char* page;
        const char* problem;
    } cases[] = {
        {"with: {Page: {text: {assetPath: Assets/loose.txt}}}\n", "Assets/loose.txt lies in no bundle"},
        {"with: {DynLoadedTransform: {assetPath: Assets/loose.txt}}\n",
         "Assets/loose.txt lies neither in a bundle nor in Resources/"},
        {"children: [{name: A, with: {DynLoadedTransform: {dependentParents: [B]}}}, "
         "{name: B, with: {DynLoadedTransform: {dependentParents: [A]}}}]\n",
         "it needs itself, through its dependentParents"},
    };
    // It lies outside words/, the one folder that bundles.yaml gives to a bundle, and outside
    // Resources/.
    content.put("loose.txt", "");
    for (const Case& mistake : cases) {
        // A new Content for each case, so that the first problem belongs to this page and not to
        // an earlier one.
        Content wrong(&content);
        wrong.put("Resources/Page.yaml", mistake.page);
        Packer(wrong).pack();
        ASSERT_FALSE(wrong.problems().empty()) << mistake.problem;
        EXPECT_NE(wrong.problems().front().full().find(mistake.problem), std::string::npos)
            << wrong.problems().front().full();
    }
}
