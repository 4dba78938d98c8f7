#include "engine/web/WebClient.h"

#include <gmock/gmock.h>
#include <zlib.h>

#include "engine/files/Files.h"
#include "tests/support/World.h"
#include "tools/live/HttpServer.h"

using namespace engine;

namespace {
// Says the same to everybody and keeps what it was asked.
struct Server {
  explicit Server(const std::string& answer)
      : _http([this, answer](const std::string& request) {
          Asked += request;
          return answer;
        }) {
    _http.Start();
  }
  std::string Asked;

 private:
  HttpServer _http;

 public:
  const std::string& Url = _http.Url;
};

WebResult Ask(World& world, WebRequest request) {
  static WebResult result;
  static int calls;
  calls = 0;
  WebClient::Instance().Send(std::move(request), [](const WebResult& r) {
    result = r;
    ++calls;
  });
  EXPECT_EQ(calls, 0) << "never inside Send";
  world.Frame();
  world.Frame();
  EXPECT_EQ(calls, 1);
  return result;
}

TEST(WebClient, BringsHomeWhatTheServerSays) {
  World world;
  Server server("HTTP/1.1 404 Not Here\r\nX-Kind: no\r\nContent-Length: 4\r\n\r\nnone");
  WebClient::Instance().SetAgent("Game/1.0 (desk)");
  const WebResult result =
      Ask(world,
          {.Method = "POST", .Url = server.Url + "app", .Body = "hello", .Headers = {{"Accept", "x/y"}}, .SaveTo = {}});
  EXPECT_EQ(result.State, WebState::Finished);
  EXPECT_EQ(result.Status, 404);
  EXPECT_FALSE(result.IsGood());
  EXPECT_EQ(result.Body, "none");
  EXPECT_EQ(result.Header("x-kind"), "no");
  EXPECT_THAT(server.Asked,
              testing::AllOf(testing::HasSubstr("POST /app "), testing::HasSubstr("Accept: x/y"),
                             testing::HasSubstr("\r\nUser-Agent: Game/1.0 (desk)\r\n"), testing::EndsWith("hello")));
}

TEST(WebClient, TakesPackedAnswersIfAskedButNoLargeOnes) {
  World world;
  const std::string body(5000, 'a');
  std::string packed(body.size(), 0);
  uLongf size = packed.size();
  compress(reinterpret_cast<Bytef*>(packed.data()), &size, reinterpret_cast<const Bytef*>(body.data()), body.size());
  packed.resize(size);
  Server server(
      fmt::format("HTTP/1.1 200 OK\r\nContent-Encoding: deflate\r\nContent-Length: {}\r\n\r\n{}", size, packed));
  WebRequest request;
  request.Url = server.Url;
  EXPECT_EQ(Ask(world, request).Body, packed);
  EXPECT_THAT(server.Asked, testing::Not(testing::HasSubstr("Accept-Encoding")));
  request.TakesPacked = true;
  EXPECT_EQ(Ask(world, request).Body, body);
  EXPECT_THAT(server.Asked, testing::HasSubstr("Accept-Encoding"));
  request.MostBytes = 4999;
  EXPECT_EQ(Ask(world, request).State, WebState::Error);
}

TEST(WebClient, FailuresAreToldApart) {
  World world;
  Server mute(""), large("HTTP/1.1 200 OK\r\nContent-Length: 9\r\n\r\n123456789");
  EXPECT_EQ(Ask(world, {.Url = mute.Url, .Body = {}, .Headers = {}, .SaveTo = {}}).State, WebState::Error);
  EXPECT_EQ(Ask(world, {.Url = "http://example.org/", .Body = {}, .Headers = {}, .SaveTo = {}}).Error,
            "only https addresses are asked");
  for (const char* other : {"http://localhost.example.org/", "http://127.0.0.1:x@example.org/",
                            "http://127.0.0.1:80\\@example.org/", "http://localhost?@example.org/"})
    EXPECT_EQ(Ask(world, {.Url = other, .Body = {}, .Headers = {}, .SaveTo = {}}).Error,
              "only https addresses are asked")
        << other;
  EXPECT_EQ(Ask(world, {.Url = large.Url, .Body = {}, .Headers = {}, .SaveTo = {}, .MostBytes = 5}).State,
            WebState::Error);
}

TEST(WebClient, APostThatMayHaveArrivedIsNotRepeated) {
  World world;
  std::atomic<int> asked = 0;
  HttpServer server(
      [&](const std::string&) { return ++asked == 2 ? "" : "HTTP/1.1 200 OK\r\nContent-Length: 2\r\n\r\nok"; });
  server.RequestsPerConnection = 2;
  server.Start();
  const WebRequest post{.Method = "POST", .Url = server.Url, .Body = "claim", .Headers = {}, .SaveTo = {}};
  EXPECT_TRUE(Ask(world, post).IsGood());
  EXPECT_EQ(Ask(world, post).State, WebState::Error) << "the server hangs up in place of an answer";
  EXPECT_TRUE(Ask(world, post).IsGood());
  EXPECT_EQ(asked, 3);
}

TEST(WebClient, WhatHasNeverLeftIsToldApartFromWhatMayHaveArrived) {
  World world;
  HttpServer away([](const std::string&) { return ""; });
  const WebRequest post{.Method = "POST", .Url = away.Url, .Body = "claim", .Headers = {}, .SaveTo = {}};
  EXPECT_EQ(Ask(world, post).State, WebState::NotConnected);
  away.Start();
  EXPECT_EQ(Ask(world, post).State, WebState::Error);
}

// On a desktop the game itself listens with it, for links from the browser, and any program there may send anything.
TEST(HttpServer, OutlivesWhateverIsSaid) {
  World world;
  std::string last;
  HttpServer server([&last](const std::string& request) {
    last = request;
    return "HTTP/1.1 200 OK\r\nContent-Length: 2\r\n\r\nok";
  });
  server.Start();
  for (const char* length : {"x", "-1", "99999999999999999999999"})
    Ask(world, {.Url = server.Url, .Body = {}, .Headers = {{"Content-Length", length}}, .SaveTo = {}});
  const std::string body(100'000, 'a');
  WebRequest post{.Method = "POST", .Url = server.Url, .Body = body, .Headers = {}, .SaveTo = {}};
  post.Headers = {{"content-length", "100000"}};  // as some proxies write it
  EXPECT_TRUE(Ask(world, post).IsGood());
  EXPECT_THAT(last, testing::EndsWith("\r\n" + body));
}

TEST(WebClient, AFileAppearsOnlyWhole) {
  World world;
  const auto target = world.Folder() / "downloads" / "level";
  Server cut("HTTP/1.1 200 OK\r\nContent-Length: 9\r\n\r\n123"),
      missing("HTTP/1.1 404 No\r\nContent-Length: 2\r\n\r\nno"),
      whole("HTTP/1.1 200 OK\r\nContent-Length: 3\r\n\r\n123"), known("HTTP/1.1 304 Not Modified\r\n\r\n");
  EXPECT_FALSE(Ask(world, {.Url = cut.Url, .Body = {}, .Headers = {}, .SaveTo = target}).IsGood());
  EXPECT_FALSE(Ask(world, {.Url = missing.Url, .Body = {}, .Headers = {}, .SaveTo = target}).IsGood());
  EXPECT_FALSE(std::filesystem::exists(target));
  EXPECT_TRUE(Ask(world, {.Url = whole.Url, .Body = {}, .Headers = {}, .SaveTo = target}).IsGood());
  EXPECT_TRUE(Ask(world, {.Url = known.Url, .Body = {}, .Headers = {}, .SaveTo = target}).IsGood());
  EXPECT_EQ(ReadFile(target), "123") << "also when the server has nothing newer";
  EXPECT_EQ(std::distance(std::filesystem::directory_iterator(target.parent_path()), {}), 1) << "nothing left over";
}

// Whoever hears of its end may write the file himself.
TEST(WebClient, AnAbortedDownloadTouchesItsFileNoMore) {
  World world;
  Server slow("HTTP/1.1 200 OK\r\nContent-Length: 9\r\n\r\n123");
  const auto target = world.Folder() / "level";
  static bool isOpen;
  isOpen = false;
  for (int i = 0; i < 50; ++i) {
    auto& client = WebClient::Instance();
    client.Abort(client.Send({.Url = slow.Url, .Body = {}, .Headers = {}, .SaveTo = target},
                             {&world.Root(), [file = target.string() + ".new"](const WebResult&) {
      isOpen |= std::filesystem::exists(file);
    }}));
    world.Frame();
    world.Frame();
  }
  EXPECT_FALSE(isOpen);
}

TEST(WebClient, GoesWhereItIsSentOnlyIfAsked) {
  World world;
  Server here("HTTP/1.1 200 OK\r\nContent-Length: 4\r\n\r\nhere");
  const auto follow = [&](const std::string& status, const std::string& target, bool follows = true) {
    Server signpost(fmt::format("HTTP/1.1 {}\r\nLocation: {}\r\nContent-Length: 0\r\n\r\n", status, target));
    WebRequest request;
    request.Url = signpost.Url;
    request.FollowsRedirects = follows;
    return Ask(world, std::move(request));
  };
  for (const char* status : {"302 Found", "307 Temporary Redirect", "308 Permanent Redirect"})
    EXPECT_EQ(follow(status, here.Url).Body, "here") << status;
  EXPECT_EQ(follow("302 Found", here.Url, false).Status, 302);
  EXPECT_EQ(follow("302 Found", "ftp://127.0.0.1/").State, WebState::Error);
}
}  // namespace
