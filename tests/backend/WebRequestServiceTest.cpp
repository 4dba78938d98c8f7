#include "backend/WebRequestService.h"

#include <gtest/gtest.h>

#include "engine/desk/DeskDevice.h"
#include "engine/web/WebClient.h"
#include "foundation/app/UserIdHashUtils.h"
#include "tests/support/GameWorld.h"

namespace game {
namespace {
// Gives the same answer to every question.
struct Oracle : WebClient {
  static inline std::string Asked;
  static inline WebResult Next;
  Handle Send(WebRequest request, Callback<const WebResult&> done) override {
    Asked += request.Url + "\n";
    done(Next);
    return 0;
  }
  void Abort(Handle) override {}
  void Update() override {}
  void WaitUntilIdle() override {}
};

TEST(WebRequestService, TellsAnswersAndLogsFailures) {
  GameWorld world({ServiceScopeType::ApplicationScope}, {},
                  {.MakeWebClient = [] { return std::make_unique<Oracle>(); }});
  std::string lines, answers;
  const auto log = Log::Listen([&](LogKind, std::string_view line) { lines += std::string(line) + "\n"; });
  const auto ask = [&](int status, std::string body) {
    Oracle::Next.State = WebState::Finished;
    Oracle::Next.Status = status;
    Oracle::Next.Body = std::move(body);
    WebRequestService::Instance().HttpGet("https://shop.example/price",
                                          {&world.Root(), [&](const std::string& body, int) { answers += body; }},
                                          {{"a", "1"}, {"b c", "&"}});
  };
  ask(304, "old");
  EXPECT_EQ(Oracle::Asked, "https://shop.example/price?a=1&b%20c=%26\n");
  EXPECT_NE(lines.find("Request with url:https://shop.example/price is sent."), lines.npos);
  world.ExpectError("HTTPRequest unsuccessful. request state: Finished, status: 404, 12 bytes");
  ask(404, "nothing here");
  DeskDevice::Instance().SetNetwork(Reachability::None);
  ask(200, "new");
  EXPECT_EQ(answers, "old");
}

TEST(PlayerCodes, CanAllBeReadBack) {
  std::vector<int64_t> ids{1, 10, 99, 1000, 123456789, 1234567890, 9999999999, 4999999990};
  for (int last = 0; last < 10; ++last) ids.push_back(9876543210 + last);
  for (const int64_t id : ids) {
    const auto code = UserIdHashUtils::TryEncode(id);
    ASSERT_TRUE(code) << id;
    EXPECT_EQ(code->size(), 7u);
    EXPECT_EQ(UserIdHashUtils::TryDecode(*code), id);
  }
  for (const int64_t id : {int64_t(0), int64_t(-5), int64_t(12345678901)}) EXPECT_FALSE(UserIdHashUtils::TryEncode(id));
  for (const char* code : {"7777777", "KQ2XB9", "KQ2XB9TF", "kq2xb9t", "OOOOOOO"})
    EXPECT_FALSE(UserIdHashUtils::TryDecode(code)) << code;
}
}  // namespace
}  // namespace game
