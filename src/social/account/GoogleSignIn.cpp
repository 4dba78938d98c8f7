/*
 * Runs one OAuth sign-in at a time, from the browser page to a proof made of the user's id and his
 * id token. SignIn opens the page, OnLink takes the answer, ExchangeCode trades its code for
 * tokens, OnTokens checks the id token, and OnUserInfo compares the user before End hands over the
 * proof. _onEnded is set all the way and so refuses a second sign-in, while _waitsForBrowser is
 * true only until the browser's answer, a time limit or the back key ends the visit. Failures on
 * the way go through Fail, which calls the same callback without a proof.
 */
#include "social/account/GoogleSignIn.h"

#include "engine/Engine.h"
#include "engine/core/Base64.h"
#include "engine/core/Guid.h"
#include "engine/core/Secrets.h"
#include "engine/device/Device.h"
#include "engine/web/WebAddress.h"
#include "engine/web/WebClient.h"
#include "foundation/app/Settings.h"
#include "foundation/data/ServerJson.h"
#include "foundation/logging/LogManager.h"
#include "player/TimeService.h"
#include "ui/input/InputListener.h"

namespace game {
namespace {
constexpr auto AccessScopes = "openid email profile", ReturnPath = "/oauth2/google";
constexpr float LongestVisit = 180;  // in the browser
constexpr float LinkDelay = 1;       // some phones wake the game before they bring the link

struct GoogleSettings : Record {
  std::string ClientId;  // without it nobody can sign in
  std::string AuthorizationAddress, TokenAddress, UserInfoAddress, Issuer;
  FIELDS(Record, ClientId, AuthorizationAddress, TokenAddress, UserInfoAddress, Issuer)
};
GoogleSettings Google() {
  return Settings::Section<GoogleSettings>("GoogleSignIn");
}
std::string ReturnAddress() {
  return Device::Instance().OwnLinks() + ReturnPath;
}

// The user whom the id token names. Empty if the token is meant for another app, has another issuer or has expired. Its
// signature is for the game server to check.
std::string SubjectOf(const std::string& idToken) {
  // An id token has three parts joined by dots, and the claims are in the middle one. In
  // "aa.bbb.cc" first is 2 and second is 6, so 6 - 2 - 1 = 3 characters are read from position 3.
  // Without any dot first + 1 wraps around to 0, the second search finds nothing either, and the
  // result is empty.
  const size_t first = idToken.find('.'), second = idToken.find('.', first + 1);
  if (second == idToken.npos) return "";
  // Claims that cannot be decoded are replaced by an empty object, which has none of the fields
  // checked below.
  const auto claims = ServerJson::Parse(FromBase64Url(idToken.substr(first + 1, second - first - 1)).value_or("{}"));
  const GoogleSettings settings = Google();
  const bool isOurs = claims["aud"].Text() == settings.ClientId && claims["iss"].Text() == settings.Issuer &&
                      claims["exp"].Long() > TimeService::Instance().CurrentTimeInSeconds();
  return isOurs ? claims["sub"].Text() : "";
}
}  // namespace

// Both subscriptions last as long as the service, so links and pauses arrive also when nobody
// signs in. The handlers check _waitsForBrowser for that reason.
GoogleSignIn::GoogleSignIn()
    : _opened(Device::Instance().OpenedByLink.Subscribe({this, [this](const std::string& link) { OnLink(link); }})),
      _paused(Engine::Instance().Paused.Subscribe({this, [this](bool sleeps) { OnPaused(sleeps); }})) {}

bool GoogleSignIn::IsAvailable() {
  return !Google().ClientId.empty();
}

void GoogleSignIn::SignIn(SignInKit::Ended onEnded) {
  // Only the refused caller is told. The running sign-in keeps its callback, state and verifier.
  if (_onEnded) {
    LogManager::LogWarning(LogTag::User, "Another Google login in progress");
    return onEnded({});
  }
  _onEnded = std::move(onEnded);
  // New for each sign-in, so a late answer to an earlier page does not match.
  _state = NewGuid();
  // 32 random bytes give 43 Base64 characters before any padding, the least length PKCE allows.
  // The page gets only their SHA-256; the verifier itself follows in ExchangeCode and proves that
  // both requests come from the same app.
  _verifier = ToBase64Url(RandomBytes(32));
  _waitsForBrowser = true;
  _backPressed = InputListener::Instance().BackButtonPressed.Subscribe({this, [this] { OnBackPressed(); }});
  const GoogleSettings settings = Google();
  _timeLimit = ScopeManager::Instance().CreateTask(
      ServiceScopeType::GeneralApplicationScope,
      EndAfter(LongestVisit, "Google sign in cancelled because nobody came back from the browser."));
  Device::Instance().OpenLink(settings.AuthorizationAddress + "?" +
                              WriteUriFields({{"response_type", "code"},
                                              {"scope", AccessScopes},
                                              {"redirect_uri", ReturnAddress()},
                                              {"client_id", settings.ClientId},
                                              {"state", _state},
                                              {"code_challenge", ToBase64Url(Sha256(_verifier))},
                                              {"code_challenge_method", "S256"}}));
}
Routine GoogleSignIn::EndAfter(float seconds, const char* reason) {
  co_await RealSeconds(seconds);
  if (_waitsForBrowser) Fail(reason);
}
// When the player is back in the game, the browser's answer must come soon.
void GoogleSignIn::OnPaused(bool sleeps) {
  // Going to sleep changes nothing: the long limit goes on while the player is in the browser.
  if (sleeps || !_waitsForBrowser) return;
  // The old limit must go, so that one task at most can end the visit. A player who returns after
  // 60 s without a link fails at about 61 s instead of 180 s.
  _timeLimit.Destroy();
  _timeLimit = ScopeManager::Instance().CreateTask(
      ServiceScopeType::GeneralApplicationScope, EndAfter(LinkDelay, "Google sign in cancelled because of focus in!"));
}

// On a desktop the game does not pause while the browser is open, and is not told when the player closes the page
// there. So the back key gives up the sign-in.
void GoogleSignIn::OnBackPressed() {
  // The subscription made in SignIn stays after the visit, so the key must count only while the
  // browser is awaited.
  if (!_waitsForBrowser) return;
  _timeLimit.Destroy();
  Fail("The player has given up the Google sign in.");
}

// Any app and any page can open the game with a link. Only the answer to our own question has our state.
void GoogleSignIn::OnLink(const std::string& link) {
  if (!_waitsForBrowser) return;
  // The fragment is cut off first, or it would stick to the value of the last field.
  std::string address = link.substr(0, link.find('#'));
  if (const size_t slashes = address.find(":///"); slashes != address.npos) address.erase(slashes + 1, 2);
  // Without a question mark end is the length of the address. The second min then keeps end + 1
  // from pointing past the text, and there are no fields.
  const size_t end = std::min(address.find('?'), address.size());
  const auto fields = ReadUriFields(std::string_view(address).substr(std::min(end + 1, address.size())));
  // May be called only once fields is known to hold something. A missing field gives an empty
  // text.
  const auto said = [&](const char* name) {
    const auto found = fields->find(name);
    return found == fields->end() ? std::string() : found->second;
  };
  // The order matters, since said reads fields. A link that does not match leaves the visit and
  // its time limit as they are, so the true answer can still come.
  if (address.substr(0, end) != ReturnAddress() || !fields || said("state") != _state)
    return LogManager::LogWarning(LogTag::User, "A link that is no answer to the Google sign in was ignored.");
  LogManager::LogInfo(LogTag::User, "The browser has answered the Google sign in.");
  // From here on a repeated link is ignored, so the code is exchanged once, and the back key can
  // no longer break in.
  _waitsForBrowser = false;
  _timeLimit.Destroy();
  if (const std::string error = said("error"); !error.empty()) return Fail("Error: " + error);
  if (const std::string code = said("code"); !code.empty()) return ExchangeCode(code);
  Fail("Unexpected deep link! Code is null");
}

void GoogleSignIn::ExchangeCode(const std::string& code) {
  const GoogleSettings settings = Google();
  LogManager::LogInfo(LogTag::User, "Exchanging code for access token: {}", settings.TokenAddress);
  WebRequest request;
  request.Method = "POST";
  request.Url = settings.TokenAddress;
  request.Headers = {{"Content-Type", "application/x-www-form-urlencoded"}};
  // The return address must be the one that SignIn sent, because OAuth servers compare the two.
  // The exchange empties _verifier, so it serves for a single request.
  request.Body = WriteUriFields({{"code", code},
                                 {"redirect_uri", ReturnAddress()},
                                 {"client_id", settings.ClientId},
                                 {"code_verifier", std::exchange(_verifier, "")},
                                 {"scope", AccessScopes},
                                 {"grant_type", "authorization_code"}});
  WebClient::Instance().Send(std::move(request), {this, [this](const WebResult& result) { OnTokens(result); }});
}
void GoogleSignIn::OnTokens(const WebResult& result) {
  if (!result.IsGood()) return Fail("Could not perform code exchange! Error: " + result.Error);
  const auto tokens = ServerJson::Parse(result.Body);
  // SubjectOf gives an empty id for a token it refuses, and the next line ends the sign-in on
  // that.
  const SignInKit::Proof proof{SubjectOf(tokens["id_token"].Text()), tokens["id_token"].Text()};
  if (proof.UserId.empty()) return Fail("Could not perform code exchange! Error: the id token is not for us");
  WebRequest request;
  request.Url = Google().UserInfoAddress;
  request.Headers = {{"Authorization", "Bearer " + tokens["access_token"].Text()}};
  LogManager::LogInfo(LogTag::User, "Requesting user info: {}", request.Url);
  // The proof travels along in the callback and is handed out only after the user info has named
  // the same user.
  WebClient::Instance().Send(std::move(request),
                             {this, [this, proof](const WebResult& info) { OnUserInfo(info, proof); }});
}
void GoogleSignIn::OnUserInfo(const WebResult& result, const SignInKit::Proof& proof) {
  if (!result.IsGood()) return Fail("Could not receive user info! Error: " + result.Error);
  if (ServerJson::Parse(result.Body)["sub"].Text() != proof.UserId)
    return Fail("Could not receive user info! Error: it is about somebody else");
  LogManager::LogInfo(LogTag::User, "Google user id set as: {}", proof.UserId);
  End(proof);
}

void GoogleSignIn::Fail(const std::string& reason) {
  LogManager::LogWarning(LogTag::User, "{}", reason);
  End({});
}
// All state is reset and _onEnded emptied before the callback runs, so the callback may begin the
// next sign-in at once.
void GoogleSignIn::End(const std::optional<SignInKit::Proof>& proof) {
  _waitsForBrowser = false;
  _state.clear();
  _verifier.clear();
  std::exchange(_onEnded, {})(proof);
}
}  // namespace game
