/*
 * Checks which texts count as addresses and how a query is split into names and values.
 */
#include "game/core/util/url.h"

#include "engine/text/format_error.h"

#include <gtest/gtest.h>

TEST(Url, IsKnownByItsCharacters)
{
    for (const char* good : {"ab://c.d/e", "ab://c d/e f", "HTTP://x", "a://b!", "a://b/灯"})
        EXPECT_TRUE(Url::isValidUrl(good)) << good;
    // Refused are, among others, a digit in the scheme, a port, and a dot or space at the end.
    for (const char* bad : {"", "c.d/e", "ab:/c", "ab://", "ab://c.d/e.", "ab://c.d/e ", "a1://b", "://b", "a://b:80/c",
                            "a://灯/b", "a://b🙂"})
        EXPECT_FALSE(Url::isValidUrl(bad)) << bad;
}

TEST(Url, QueryIsTakenApart)
{
    using Query = std::map<std::string, std::string>;
    // Only parts with exactly one "=" are kept, so c and d=1=2 drop out, and %20 stays encoded.
    EXPECT_EQ(Url::getQueryString("ab://c/d?a=1&b=&c&d=1=2&e=%20"), (Query{{"a", "1"}, {"b", ""}, {"e", "%20"}}));
    EXPECT_EQ(Url::getQueryString("a=1"), (Query{{"a", "1"}}));
    EXPECT_THROW(Url::getQueryString("?a=1&a=1"), FormatError);
}
