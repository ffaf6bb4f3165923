/*
 * Checks the reading of bundle tables and the building of bundle addresses, without engine or
 * network. Tables are written by hand and signed with the game's key, so that each case breaks one
 * rule and shows which error results and which rows were kept. A second test changes a written
 * table byte by byte.
 */
#include "engine/device/settings.h"
#include "game/assets/bundles/bundle_address.h"
#include "game/assets/bundles/file_info_table.h"

#include <gtest/gtest.h>

using Error = FileInfoError;

// Signs the lines that the game would sign.
static std::string signedTable(const std::vector<std::string>& lines,
                               const std::vector<std::string>& unsignedLines = {})
{
    // The key is the MD5 of the phrase. Lines are fed without their line ends, one after the
    // other, as the reader has to do it.
    HmacMd5 signature(md5(settings().bytes("asset_bundle_info_key_phrase")).bytes);
    std::string text;
    for (const std::string& line : lines) {
        signature.feed(line);
        text += line + "\r\n";
    }
    for (const std::string& line : unsignedLines) text += line + "\n";
    // Three tabs leave the first three columns empty and put the signature under HASH.
    return text + "\t\t\t" + signature.finish().text();
}

TEST(FileInfoTables, TellWhatIsWrongWithThem)
{
    const std::string header = "REFERID\tNAME\tMORE\tHASH\tDEPEND\tCRC\tLENGTH";
    const std::string hash(32, 'a');
    // a has the largest crc32 that fits into 32 bits. b names a's REFERID twice and ends before
    // CRC and LENGTH, which may be missing.
    const std::string a = "1\ta/b\t-\t" + hash + "\t\t4294967295\t77", b = "2\tb\t\t" + hash + "\t1+1";
    struct Case {
        std::string text;
        std::string errors;
        std::string names;
    } cases[] = {
        {"", "BAD_HEADER", ""},
        {signedTable({"NAME\tHASH", "a\t" + hash}), "BAD_HEADER", ""},
        {signedTable({header, a, b}), "", "a/b b"},
        {signedTable({header, a, b}, {"", "3\tshort"}), "", "a/b b"},
        {signedTable({header, a}) + "\r\n\t\t\t" + hash, "BAD_SIGNATURE", "a/b"}, // the last signature counts
        {header + "\n" + a, "BAD_SIGNATURE", "a/b"},
        {signedTable({header, b}), "BAD_DEPENDENCY", "b"},
        {signedTable({header, a}, {"3\ta/b\t\t" + hash}), "GENERAL_EXCEPTION", "a/b"},
        {signedTable({header, a, "1\tc\t\t" + hash, b}), "DUPLICATE_REFER_ID", "a/b c b"},
        {signedTable({header, a}, {"2\tb\t\t" + hash + "\t\tff"}), "FORMAT_EXCEPTION", "a/b"},
        {signedTable({header, a}, {"2\tb\t\t" + hash + "\t\t4294967296"}), "GENERAL_EXCEPTION", "a/b"},
        {signedTable({header, a}, {"2\tb\t\t" + hash + "\t3\tff"}), "FORMAT_EXCEPTION", "a/b"},
    };
    for (const Case& one : cases) {
        FileInfoTable table;
        EXPECT_EQ(textOf(ReadFileInfoTable(one.text, table)), one.errors) << one.text;
        std::string names;
        for (const std::string& name : table.keys()) names += (names.empty() ? "" : " ") + name;
        EXPECT_EQ(names, one.names) << one.text;
    }
    FileInfoTable table;
    // c repeats the REFERID of a/b and has an unreadable hash. Both show in the checks below, but
    // neither keeps the rows from being read.
    ReadFileInfoTable(signedTable({header, a, "1\tc\t\tno hash", b}), table);
    EXPECT_EQ(table.find("a/b")->crc32, 4294967295u);
    EXPECT_EQ(table.find("a/b")->fileLength, 77);
    EXPECT_FALSE(table.find("c")->assetBundleHash.valid());
    // The first row with the id 1 wins, and 1+1 gives the same name twice.
    EXPECT_EQ(table.find("b")->dependencyNames, (std::vector<std::string>{"a/b", "a/b"}));
    // Columns that the header does not have are in no row, however long.
    EXPECT_EQ(
        textOf(ReadFileInfoTable(signedTable({"NAME\tREFERID\tMORE\tHASH", "a\t1\t-\t" + hash + "\t7\t8"}), table)),
        "");
    EXPECT_EQ(table.find("a")->fileLength, 0);
}

TEST(FileInfoTables, AnyChangedByteIsNoticed)
{
    const AssetBundleFileInfo heron{"units/heron", "", 1200, 99, 0, md5("heron"), {}};
    const AssetBundleFileInfo hangar{"hangar", "", 5, 7, 1, md5("hangar"), {"units/heron"}};
    const std::string whole = writeFileInfoTable({heron, hangar});
    FileInfoTable table;
    ASSERT_EQ(ReadFileInfoTable(whole, table), Error::SUCCESS);
    EXPECT_EQ(table.find("hangar")->dependencyNames, std::vector<std::string>{"units/heron"});
    EXPECT_EQ(table.find("units/heron")->assetBundleHash, md5("heron"));
    // Flips the lowest bit of each byte in turn, which also hits separators, line ends and the
    // signature itself: a tab (9) becomes 8, a line feed (10) becomes 11. Which error comes out
    // depends on the place, so only success is ruled out.
    for (size_t i = 0; i < whole.size(); ++i) {
        std::string changed = whole;
        changed[i] ^= 1;
        EXPECT_NE(ReadFileInfoTable(changed, table), Error::SUCCESS) << i << ": " << changed;
    }
}

TEST(BundleAddresses, StandBelowTheirPlace)
{
    // Slashes in a bundle name become dashes, so all files lie directly in their place.
    EXPECT_EQ(FormatWWWUrl("http://cdn/v7/", GetAssetBundleFileName("a/b/c")), "http://cdn/v7/a-b-c.bytes");
    // Resolved like a relative link: without a slash at the end, v7 counts as a file and is
    // replaced.
    EXPECT_EQ(FormatWWWUrl("http://cdn/v7", GetPerBundleManifestFileName("a")), "http://cdn/a.manifest");
    EXPECT_EQ(FormatWWWUrlQuery("http://cdn/t", "v", "1 &"), "http://cdn/t?v=1%20%26");
    // A query that is already there is continued with &, and the new part goes before the
    // fragment.
    EXPECT_EQ(FormatWWWUrlQuery("http://cdn/t?a=1#end", "v", "7"), "http://cdn/t?a=1&v=7#end");
}
