// The accounts of the stand-in server. Whoever signs in to a known account goes on as its player, and a new account
// belongs to the player who asks. The file also has the web pages of a provider where people sign in with a browser.
#include <fmt/format.h>
#include <messageTypes.pb.h>
#include <openssl/evp.h>
#include <openssl/hmac.h>
#include <signInWithAppleMessage.pb.h>
#include <signInWithAppleResponseMessage.pb.h>
#include <signInWithFacebookMessage.pb.h>
#include <signInWithGoogleMessage.pb.h>

#include <ctime>

#include "engine/core/Base64.h"
#include "engine/core/Secrets.h"
#include "engine/web/WebAddress.h"
#include "tools/live/LiveClock.h"
#include "tools/live/LivePage.h"
#include "tools/live/LiveWorld.h"

using namespace game;
using engine::EscapeUri, engine::FromBase64Url, engine::RandomBytes, engine::ToBase64Url;

namespace {
struct Accounts {
  // The players of all accounts, by the provider's name for the person. One account is there from the start, as if made
  // on another device: its token is "secret".
  std::map<std::string, int64_t> Players{{"secret", LiveWorld::SecondPlayer}};

  // What the first step of a browser sign-in leaves for the second: the person, the challenge that
  // the verifier must match, and the address that must be named again.
  struct Visit {
    std::string Who, Challenge, Return;
  };
  std::map<std::string, Visit> Codes;               // each is valid once
  std::map<std::string, std::string> AccessTokens;  // the person to whom each belongs
  // Signs the ID tokens. It is drawn anew with each Accounts, so a token signed with another key
  // is not recognized.
  const std::string Key = RandomBytes(32);
};

std::string Signature(const Accounts& accounts, const std::string& text) {
  std::string digest(EVP_MAX_MD_SIZE, 0);
  unsigned size = 0;
  HMAC(EVP_sha256(), accounts.Key.data(), int(accounts.Key.size()), reinterpret_cast<const unsigned char*>(text.data()),
       text.size(), reinterpret_cast<unsigned char*>(digest.data()), &size);
  // The buffer has room for the largest digest there is. HMAC reports how much it has used, 32
  // bytes for SHA-256, and the rest is cut off before encoding.
  return ToBase64Url(digest.substr(0, size));
}
std::string MakeIdToken(const Accounts& accounts, const std::string& who, const std::string& app,
                        const std::string& issuer) {
  const std::string claims =
      fmt::format(R"({{"iss":"{}","aud":"{}","sub":"{}","exp":{}}})", issuer, app, who, LiveClock::Now() + 3600);
  // A token is header, claims and signature, joined by dots. The signature covers the first two
  // parts with the dot between them, which is what ReadIdToken cuts off at the last dot and signs
  // again to compare.
  const std::string text = ToBase64Url(R"({"alg":"HS256","typ":"JWT"})") + "." + ToBase64Url(claims);
  return text + "." + Signature(accounts, text);
}
// Returns the person whom the token names, or nothing if we have not signed it.
std::string ReadIdToken(const Accounts& accounts, const std::string& token) {
  // For "a.b.c" the middle starts at 2 and the end is 3, which leaves "b". A token without a dot
  // gets its own size as the end and is turned away before anything is cut out of it.
  const size_t end = std::min(token.rfind('.'), token.size()), middle = token.find('.') + 1;
  if (end == token.size() || token.substr(end + 1) != Signature(accounts, token.substr(0, end))) return "";
  const std::string claims = FromBase64Url(token.substr(middle, end - middle)).value_or("");
  // The searched text has seven characters, so the name starts right behind it. It is found
  // because only claims written by MakeIdToken get this far.
  const size_t name = claims.find("\"sub\":\"") + 7;
  return claims.substr(name, claims.find('"', name) - name);
}

// Answers with the player who owns the account, which need not be the one who asks: whoever signs
// in as "secret" gets the id and the token of SecondPlayer. An empty name means that the
// provider's token was not accepted, and gives status 1. The callback stores the name in the field
// of the provider in question.
std::string SignIn(LivePlayer& asker, LiveWorld& world, const std::string& who,
                   void (*remember)(pb::SyncFullResponseMessage& state, const std::string& who)) {
  pb::SignInWithAppleResponseMessage answer;  // the answers of all three providers have the same fields
  if (who.empty()) {
    answer.set_status(1);
    return answer.SerializeAsString();
  }
  auto& players = world.Records.Of<Accounts>().Players;
  // An account whose player was deleted is forgotten first, so that it counts as new below and
  // goes to the asker.
  if (const auto known = players.find(who); known != players.end() && world.Player(known->second).IsDeleted())
    players.erase(known);
  // Leaves a known account with its player. Only a new one is given to the asker, who then no
  // longer counts as a guest.
  const auto [account, isNew] = players.try_emplace(who, asker.Id);
  if (isNew) std::erase_if(world.Guests, [&](const auto& guest) { return guest.second == asker.Id; });
  LivePlayer& player = world.Player(account->second);
  remember(player.State, who);
  answer.set_consentaccepted(1);
  answer.mutable_user()->set_userid(player.Id);
  answer.mutable_user()->set_token(player.Token);
  return answer.SerializeAsString();
}

const Listed<LiveAnswer> Google{{pb::SIGN_IN_WITH_GOOGLE_MSG, [](LivePlayer& asker, LiveWorld& world) {
  const auto said = asker.LastSaid<pb::SignInWithGoogleMessage>(pb::SIGN_IN_WITH_GOOGLE_MSG);
  const auto& accounts = world.Records.Of<Accounts>();
  // Takes either the name of a known account as it stands, such as "secret", or an ID token that
  // we have signed. Anything else gives an empty name, which SignIn refuses.
  const std::string who =
      accounts.Players.contains(said.idtoken()) ? said.idtoken() : ReadIdToken(accounts, said.idtoken());
  return SignIn(asker, world, who, [](auto& state, const auto& id) { state.set_googleid(id); });
}}};
// Here, as for Facebook below, the token itself serves as the person's name, so a token not seen
// before opens a new account.
const Listed<LiveAnswer> Apple{{pb::SIGN_IN_WITH_APPLE_MSG, [](LivePlayer& asker, LiveWorld& world) {
  return SignIn(asker, world, asker.LastSaid<pb::SignInWithAppleMessage>(pb::SIGN_IN_WITH_APPLE_MSG).token(),
                [](auto& state, const auto& who) { state.set_appleid(who); });
}}};
const Listed<LiveAnswer> Facebook{{pb::SIGN_IN_WITH_FACEBOOK_MSG, [](LivePlayer& asker, LiveWorld& world) {
  return SignIn(asker, world, asker.LastSaid<pb::SignInWithFacebookMessage>(pb::SIGN_IN_WITH_FACEBOOK_MSG).token(),
                [](auto& state, const auto& who) { state.set_facebookid(who); });
}}};

AnswerFiles::Page Json(std::string body) {
  return {.Body = std::move(body), .Headers = {{"Content-Type", "application/json"}}};
}
const AnswerFiles::Page Refused{.Status = 400, .Body = "{}"};

// A missing field reads as empty, so callers need not tell the two apart.
std::string Field(const LiveRequest::Texts& fields, const std::string& name) {
  const auto found = fields.find(name);
  return found == fields.end() ? "" : found->second;
}

// Asks who signs in, and leads back to the game with a code.
const Listed<LivePage> Ask{{"/o/oauth2/v2/auth", [](const LiveRequest& request, LiveWorld& world) -> AnswerFiles::Page {
  // The page is asked for twice. The first time there is no account, and the answer is a list of
  // people whose links repeat the query with an account added. The second time the choice leads
  // back to the game.
  const std::string back = Field(request.Query, "redirect_uri"), who = Field(request.Query, "account");
  const std::string state = "?state=" + EscapeUri(Field(request.Query, "state"));
  const auto lead = [&](const std::string& answer) {
    return AnswerFiles::Page{.Status = 302, .Headers = {{"Location", back + state + answer}}};
  };
  // Choosing "nobody" plays the part of a person who declines.
  if (who == "nobody") return lead("&error=access_denied");
  if (!who.empty()) {
    const std::string code = ToBase64Url(RandomBytes(16));
    world.Records.Of<Accounts>().Codes[code] = {who, Field(request.Query, "code_challenge"), back};
    return lead("&code=" + code);
  }
  std::string query;
  // The ampersand is written as an entity because the query ends up inside an HTML attribute. Each
  // pair ends with one, so the account can follow directly.
  for (const auto& [name, value] : request.Query) query += name + "=" + EscapeUri(value) + "&amp;";
  std::string page =
      "<!doctype html><meta charset=utf-8><title>Sign in</title><style>body{font:24px "
      "sans-serif;text-align:center;"
      "margin:15vh auto;max-width:20em}a{display:block;margin:.6em;padding:.6em;border-radius:.6em;"
      "background:#2f7de0;color:#fff;text-decoration:none}</style><h1>Who are you?</h1>";
  for (const char* name : {"ada", "ben", "nobody"})
    page += fmt::format("<a href=\"?{}account={}\">{}</a>", query, name, name);
  return {.Body = page, .Headers = {{"Content-Type", "text/html"}}};
}}};

const Listed<LivePage> Token{{"/token", [](const LiveRequest& request, LiveWorld& world) {
  auto& accounts = world.Records.Of<Accounts>();
  const auto form = request.Form();
  // Taking the code out of the map makes it valid once, even if the checks below then fail.
  const auto visit = accounts.Codes.extract(Field(form, "code"));
  // An unknown code must be caught first, since an empty node has no mapped value. The hash of the
  // verifier must equal the challenge from the first step, which shows that both requests come
  // from the same client.
  if (!visit || visit.mapped().Return != Field(form, "redirect_uri") ||
      visit.mapped().Challenge != ToBase64Url(engine::Sha256(Field(form, "code_verifier"))))
    return Refused;
  const std::string token = ToBase64Url(RandomBytes(16));
  accounts.AccessTokens[token] = visit.mapped().Who;
  const auto host = request.Headers.find("host");
  // The issuer is the address by which the client has reached us, or empty if the request has no
  // host header.
  const std::string issuer = host == request.Headers.end() ? "" : "http://" + host->second + "/";
  return Json(fmt::format(R"({{"access_token":"{}","expires_in":3600,"token_type":"Bearer","id_token":"{}"}})", token,
                          MakeIdToken(accounts, visit.mapped().Who, Field(form, "client_id"), issuer)));
}}};

const Listed<LivePage> UserInfo{{"/v1/userinfo", [](const LiveRequest& request, LiveWorld& world) {
  const auto bearer = request.Headers.find("authorization");
  const auto& tokens = world.Records.Of<Accounts>().AccessTokens;
  // Skips the seven characters of "Bearer " to get at the access token that the token page has
  // handed out.
  const auto found = bearer == request.Headers.end() ? tokens.end() : tokens.find(bearer->second.substr(7));
  return found == tokens.end() ? Refused : Json(R"({"sub":")" + found->second + "\"}");
}}};
}  // namespace
