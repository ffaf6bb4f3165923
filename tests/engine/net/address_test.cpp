#include "engine/net/address.h"

#include <gtest/gtest.h>

TEST(Address, ReferencesAreResolvedAgainstTheirBase)
{
    // The normal and the abnormal examples of RFC 3986.
    constexpr const char* CASES[][2] = {
        {"g:h", "g:h"},
        {"g", "http://a/b/c/g"},
        {"./g", "http://a/b/c/g"},
        {"g/", "http://a/b/c/g/"},
        {"/g", "http://a/g"},
        {"//g", "http://g"},
        {"?y", "http://a/b/c/d;p?y"},
        {"g?y", "http://a/b/c/g?y"},
        {"#s", "http://a/b/c/d;p?q#s"},
        {"g#s", "http://a/b/c/g#s"},
        {"g?y#s", "http://a/b/c/g?y#s"},
        {";x", "http://a/b/c/;x"},
        {"", "http://a/b/c/d;p?q"},
        {".", "http://a/b/c/"},
        {"./", "http://a/b/c/"},
        {"..", "http://a/b/"},
        {"../", "http://a/b/"},
        {"../g", "http://a/b/g"},
        {"../..", "http://a/"},
        {"../../g", "http://a/g"},
        {"../../../g", "http://a/g"},
        {"/./g", "http://a/g"},
        {"/../g", "http://a/g"},
        {"g.", "http://a/b/c/g."},
        {"..g", "http://a/b/c/..g"},
        {"./../g", "http://a/b/g"},
        {"./g/.", "http://a/b/c/g/"},
        {"g/./h", "http://a/b/c/g/h"},
        {"g/../h", "http://a/b/c/h"},
        {"g?y/../x", "http://a/b/c/g?y/../x"},
    };
    for (const auto& [reference, target] : CASES)
        EXPECT_EQ(resolveAddress("http://a/b/c/d;p?q", reference), target) << reference;

    EXPECT_EQ(resolveAddress("http://cdn:80/41/android/", "a-b.bytes"), "http://cdn:80/41/android/a-b.bytes");
    EXPECT_EQ(resolveAddress("http://cdn", "a"), "http://cdn/a");
}

TEST(Address, TellsAddressesFromPathsAndOtherTexts)
{
    for (const char* address :
         {"http://a", "HTTPS://a:8/b?c=%20#d", "file:///home/a", "jar:file:///base.apk!/assets", "tel:123"}) {
        EXPECT_TRUE(isAbsoluteAddress(address)) << address;
    }
    for (const char* text : {"", "http:", "http://", "https:///a", "/home/a", "a/b", "//a/b", "1a:b", "http://a/b c",
                             "http://a/%2", "http://a/\n"}) {
        EXPECT_FALSE(isAbsoluteAddress(text)) << text;
    }
    EXPECT_EQ(fileAddress("/a b/100%/#1"), "file:///a%20b/100%25/%231");
    EXPECT_EQ(pathOfFile("file:///a%20b/100%25/%231"), "/a b/100%/#1");
    EXPECT_EQ(serverOf("HTTP://me:secret@Host:81/a?b"), "http://host:81");
    EXPECT_EQ(withoutSecrets("http://me:secret@host:81/a/b?token=1#2"), "http://host:81/a/b");
}

TEST(Address, EscapedTextSurvivesTheServersDecoder)
{
    const std::string base64 = "ab+/cd==";
    EXPECT_EQ(escapeForm(base64), "ab%2B%2Fcd%3D%3D");
    EXPECT_EQ(unescape(escapeForm(base64), true), base64);
    EXPECT_EQ(escapeForm("a b-_.~\xE6\x9C\xBA"), "a+b-_.~%E6%9C%BA");
    EXPECT_EQ(escapeAddress("a b"), "a%20b");
    EXPECT_EQ(unescape("a+b%2b%zz%4"), "a+b+%zz%4");
}
