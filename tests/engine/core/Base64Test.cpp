#include "engine/core/Base64.h"

#include <gtest/gtest.h>

#include "engine/core/Secrets.h"

using namespace engine;

namespace {
TEST(Base64, GivesBackBytesAndRefusesWhatIsNone) {
  for (const std::string bytes : {"", "a", "ab", "abc", "\xff\xfe\x01\n"})
    EXPECT_EQ(FromBase64(ToBase64(bytes)), bytes);
  for (const char* text : {"QUJ", "    QUJD", "QUJD\n\n\n\n", "QQ==QUJD", "====", "QU-_"})
    EXPECT_EQ(FromBase64(text), std::nullopt) << text;
}

// The example of RFC 7636.
TEST(Base64, CanStandInLinks) {
  EXPECT_EQ(ToBase64Url(Sha256("dBjftJeZ4CVP-mB92K27uhbUJU1p1r_wW1gFWFOEjXk")),
            "E9Melhoa2OwvFrEMTJguCHaoeK1t8URWbuGJSstw-cM");
  for (const std::string bytes : {"", "a", "ab", "\xff\xfe\x01\n"}) EXPECT_EQ(FromBase64Url(ToBase64Url(bytes)), bytes);
  EXPECT_EQ(FromBase64Url("QQ=="), std::nullopt);
}
}  // namespace
