#include "engine/core/Base64.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {
TEST(Base64, GivesBackBytesAndRefusesWhatIsNone) {
  for (const std::string bytes : {"", "a", "ab", "abc", "\xff\xfe\x01\n"})
    EXPECT_EQ(FromBase64(ToBase64(bytes)), bytes);
  for (const char* text : {"QUJ", "    QUJD", "QUJD\n\n\n\n", "QQ==QUJD", "====", "QU-_"})
    EXPECT_EQ(FromBase64(text), std::nullopt) << text;
}
}  // namespace
