#include "social/account/GoogleSignIn.h"

#include <gtest/gtest.h>

#include "engine/device/Device.h"
#include "engine/web/WebAddress.h"
#include "tests/support/HeadlessGame.h"

namespace game {
namespace {
// Any app and any page can open the game with a link.
TEST(GoogleSignInTest, OnlyTheAnswerToItsOwnQuestionEndsTheWait) {
  HeadlessGame game({.Level = 2, .Files = {{"Settings/GoogleSignIn.json", R"({"ClientId": "desk",
    "AuthorizationAddress": "http://127.0.0.1:1/ask", "TokenAddress": "http://127.0.0.1:1/token"})"}}});
  const std::string own = "gearloom.oauth:/oauth2/google?";
  const struct {
    const char* Name;
    std::string Link;
    bool Ends;
  } rows[] = {{"a foreign scheme", "other.app:/oauth2/google?code=x&state=STATE", false},
              {"a longer path", "gearloom.oauth:/oauth2/google/more?code=x&state=STATE", false},
              {"an old state", own + "code=x&state=old", false},
              {"no state", own + "code=x", false},
              {"two codes", own + "code=x&code=y&state=STATE", false},
              {"an error", own + "error=access_denied&state=STATE", true},
              {"no code", own + "state=STATE", true},
              {"a code", own + "code=x&state=STATE", true},
              {"three slashes", "gearloom.oauth:///oauth2/google?code=x&state=STATE", true}};
  for (auto [name, link, ends] : rows) {
    int ended = 0;
    GoogleSignIn::Instance().SignIn({&game.Root(), [&](const auto& proof) { ended += !proof; }});
    const std::string question = game.Links().at(0);
    const auto fields = ReadUriFields(question.substr(question.find('?') + 1));
    ASSERT_TRUE(fields);
    EXPECT_EQ(fields->at("code_challenge_method"), "S256");
    EXPECT_EQ(fields->at("code_challenge").size(), 43u);
    if (const size_t state = link.find("STATE"); state != link.npos) link.replace(state, 5, fields->at("state"));
    Device::Instance().OpenedByLink(link);
    game.Run(0.2);
    EXPECT_EQ(ended, ends) << name;
    if (!ends) Device::Instance().OpenedByLink(own + "error=end&state=" + fields->at("state"));
    EXPECT_EQ(ended, 1) << name;
  }

  // A player who is back in the game without an answer has changed his mind; some phones bring the link a moment later.
  int ended = 0;
  GoogleSignIn::Instance().SignIn({&game.Root(), [&](const auto&) { ++ended; }});
  for (const bool sleeps : {true, false}) {
    game.Engine().NotifyPause(sleeps);
    game.Run(0.5);
  }
  EXPECT_EQ(ended, 0);
  game.Run(1);
  EXPECT_EQ(ended, 1);

  // A desktop's game does not sleep beside the browser.
  GoogleSignIn::Instance().SignIn({&game.Root(), [&](const auto&) { ++ended; }});
  game.Run(5);
  EXPECT_EQ(ended, 1);
  game.PressBack();
  game.Run(0.1);
  EXPECT_EQ(ended, 2);
}
}  // namespace
}  // namespace game
