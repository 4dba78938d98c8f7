#include "engine/web/WebSocket.h"

#include <gmock/gmock.h>
#include <openssl/pem.h>
#include <openssl/x509v3.h>

#include <boost/asio/ssl.hpp>
#include <boost/beast/ssl.hpp>
#include <future>

#include "engine/web/WebCall.h"
#include "tests/support/Story.h"
#include "tests/support/World.h"
#include "tools/live/HttpServer.h"
#include "tools/live/SocketServer.h"

using namespace engine;
using testing::AllOf, testing::ElementsAre, testing::HasSubstr, testing::IsEmpty;

namespace {
namespace asio = boost::asio;

struct Echo : SocketServer {
  Echo()
      : SocketServer({.OnCame = [this](int guest, const std::string& path) { Say(guest, "welcome to " + path); },
                      .OnHeard = [this](int guest, const std::string& message, bool isBinary) {
                        Heard += message;
                        if (message == "bye") return Close(guest);
                        if (message == "freeze") return _thaw.get_future().wait();
                        for (int i = 0; i < 3; ++i) Say(guest, message + std::to_string(i), isBinary);
                      }}) {}
  void Thaw() { _thaw.set_value(); }
  std::string Heard;

 private:
  std::promise<void> _thaw;
};
// Writes into the story what it hears.
struct Guest : Life {
  explicit Guest(WebSocket::Rules rules) : Socket(std::make_unique<WebSocket>(std::move(rules))) {}
  std::unique_ptr<WebSocket> Socket;

 private:
  const Subscription _opened = Socket->Opened.Subscribe({this, [] { Say("opened"); }});
  const Subscription _heard = Socket->Heard.Subscribe({this, [this](const std::string& message, bool isBinary) {
    Say(message + (isBinary ? " in bytes" : ""));
    if (message == "leave0") Socket.reset();
  }});
  const Subscription _ended = Socket->Ended.Subscribe(
      {this, [](WebState state, const std::string&) { Say("ended: " + std::string(NameOf(state))); }});
};

TEST(WebSocket, BothSidesSpeakWhenTheyLike) {
  World world;
  Echo server;
  Guest guest({.Url = server.Url + "team?x=1"});
  guest.Socket->Say("a");
  EXPECT_THAT(Told(), IsEmpty());
  world.Frame();
  EXPECT_THAT(Told(), ElementsAre("opened", "welcome to /team?x=1", "a0", "a1", "a2"));
  const std::string bytes("\0\xff", 2);
  guest.Socket->Say(bytes, true);
  world.Frame();
  EXPECT_THAT(Told(), ElementsAre(bytes + "0 in bytes", bytes + "1 in bytes", bytes + "2 in bytes"));
  server.Say(1, "hello");
  world.Frame();
  EXPECT_THAT(Told(), ElementsAre("hello"));

  guest.Socket->Say("leave");
  guest.Socket->Say("z");
  world.Frame();
  EXPECT_THAT(Told(), ElementsAre("leave0")) << "nothing after its end";
  world.Frame();
  EXPECT_THAT(server.Heard, testing::EndsWith("leavez")) << "but the last words arrive";
}

TEST(WebSocket, IntroducesItselfAsProxiesAndFirewallsExpect) {
  World world;
  WebClient::Instance().SetAgent("Game/1.0 (desk)");
  std::string asked;
  HttpServer server([&asked](const std::string& request) {
    asked = request;
    return "";
  });
  server.Start();
  const std::string place = server.Url.substr(std::string("http://").size());
  const Guest guest({.Url = "ws://" + place});
  world.Frame();
  EXPECT_THAT(asked, AllOf(HasSubstr("\r\nHost: " + place.substr(0, place.size() - 1) + "\r\n"),
                           HasSubstr("\r\nUser-Agent: Game/1.0 (desk)\r\n"),
                           HasSubstr("\r\nSec-WebSocket-Extensions: permessage-deflate")));
}

TEST(WebSocket, ALineEndsOnceAndSaysWhy) {
  World world;
  Echo server;
  const auto end = [&](WebSocket::Rules rules, const char* last) {
    Guest guest(std::move(rules));
    if (last == std::string_view("freeze")) guest.Socket->SetLongestSilence(0.2);
    guest.Socket->Say(last);
    for (int i = 0; i < 3; ++i) world.Frame();
    const auto told = Told();
    return told.empty() ? "" : told.back();
  };
  EXPECT_EQ(end({.Url = server.Url}, "bye"), "ended: Error") << "the line was torn";
  EXPECT_EQ(end({.Url = server.Url, .MostBytes = 5}, ""), "ended: Error");
  EXPECT_EQ(end({.Url = server.Url + std::string(5000, 'a'), .MostBytes = 5000}, ""), "ended: Error")
      << "though it comes packed";
  EXPECT_EQ(end({.Url = "ws://127.0.0.1:1/"}, ""), "ended: Error");
  for (const char* open :
       {"ws://example.org/", "ws://127.0.0.1@example.org/", "http://127.0.0.1/", "ws://127.0.0.1.example.org/"})
    EXPECT_EQ(end({.Url = open}, ""), "ended: Error") << open;
  EXPECT_EQ(end({.Url = server.Url}, "freeze"), "ended: TimedOut");
  EXPECT_EQ(end({.Url = server.Url, .ConnectTimeout = 0.1}, ""), "ended: ConnectionTimedOut");
  server.Thaw();
}

// The certificate and key of a server, signed by `voucher`. Without one it signs itself, as an authority does.
struct Identity {
  explicit Identity(const std::string& name, const Identity* voucher = nullptr) {
    const Identity& signer = voucher ? *voucher : *this;
    constexpr int version3 = 2, hour = 3600;
    X509_set_version(Paper.get(), version3);
    X509_gmtime_adj(X509_getm_notBefore(Paper.get()), -hour);
    X509_gmtime_adj(X509_getm_notAfter(Paper.get()), hour);
    X509_NAME_add_entry_by_txt(X509_get_subject_name(Paper.get()), "CN", MBSTRING_ASC,
                               reinterpret_cast<const unsigned char*>(name.c_str()), -1, -1, 0);
    X509_set_issuer_name(Paper.get(), X509_get_subject_name(signer.Paper.get()));
    X509_set_pubkey(Paper.get(), Key.get());
    Add(NID_basic_constraints, voucher ? "CA:FALSE" : "critical,CA:TRUE");
    Add(NID_subject_alt_name, "DNS:" + name);
    X509_sign(Paper.get(), signer.Key.get(), EVP_sha256());
  }
  const std::shared_ptr<EVP_PKEY> Key{EVP_EC_gen("P-256"), EVP_PKEY_free};
  const std::shared_ptr<X509> Paper{X509_new(), X509_free};

 private:
  void Add(int kind, const std::string& value) {
    const std::shared_ptr<X509_EXTENSION> extension(X509V3_EXT_conf_nid(nullptr, nullptr, kind, value.c_str()),
                                                    X509_EXTENSION_free);
    X509_add_ext(Paper.get(), extension.get(), -1);
  }
};
// Says hello to one client over TLS, and listens until he goes.
class GuardedServer {
 public:
  explicit GuardedServer(const Identity& identity) {
    SSL_CTX_use_certificate(_guard.native_handle(), identity.Paper.get());
    SSL_CTX_use_PrivateKey(_guard.native_handle(), identity.Key.get());
    _thread = std::thread([this] {
      boost::system::error_code error;
      boost::beast::websocket::stream<asio::ssl::stream<asio::ip::tcp::socket>> guest(_acceptor.accept(error), _guard);
      if (error) return;
      guest.next_layer().handshake(asio::ssl::stream_base::server, error);
      if (!error) guest.accept(error);
      if (!error) guest.write(asio::buffer("hello", 5), error);
      for (boost::beast::flat_buffer heard; !error;) guest.read(heard, error);
    });
  }
  ~GuardedServer() {
    ::shutdown(_acceptor.native_handle(), SHUT_RDWR);  // without a client, the thread would wait for ever
    _thread.join();
  }
  std::string Url() const { return "wss://localhost:" + std::to_string(_acceptor.local_endpoint().port()) + "/"; }

 private:
  asio::ssl::context _guard{asio::ssl::context::tls_server};
  asio::io_context _io;
  asio::ip::tcp::acceptor _acceptor{_io, {asio::ip::address_v4::loopback(), 0}};
  std::thread _thread;
};

TEST(WebSocket, AGuardedLineOpensOnlyToWhomItIsMeantFor) {
  World world;
  const Identity authority("The authority"), stranger("Somebody");
  const std::string file = world.Folder() / "authorities.pem";
  std::filesystem::create_directories(world.Folder());
  FILE* const trusted = std::fopen(file.c_str(), "w");
  PEM_write_X509(trusted, authority.Paper.get());
  std::fclose(trusted);
  setenv("SSL_CERT_FILE", file.c_str(), 1);
  const auto call = [&world](const Identity& identity) {
    GuardedServer server(identity);
    Guest guest({.Url = server.Url()});
    for (int i = 0; i < 3; ++i) world.Frame();
    return Told();
  };
  EXPECT_THAT(call(Identity("localhost", &authority)), ElementsAre("opened", "hello"));
  EXPECT_THAT(call(Identity("example.org", &authority)), ElementsAre("ended: Error")) << "it is another one";
  EXPECT_THAT(call(Identity("localhost", &stranger)), ElementsAre("ended: Error")) << "anybody can say so";

  GuardedServer server(Identity("localhost", &authority));
  WebCall request({.Url = "https" + server.Url().substr(3), .Body = {}, .Headers = {}, .SaveTo = {}});
  for (int i = 0; i < 2; ++i) world.Frame();
  EXPECT_EQ(request.Result().State, WebState::Finished) << "requests trust the same authorities";
  unsetenv("SSL_CERT_FILE");
}
}  // namespace
