/*
 * Translates the records of TrackEvents to the service's JSON keys and back. Each record has one
 * List function that names its members and their keys; Write runs it with a Writer, which adds
 * each known member to a Payload, and Read runs it with a Reader, which fills a fresh record from
 * the event's text. Since both directions share the list, they cannot drift apart. Enumerators
 * travel as words, which WordsOf supplies by position. Members with a special form go through
 * named calls such as Pair or Digits, which Writer and Reader must both offer.
 */
#include "publisher/TrackEvents.h"

#include <algorithm>
#include <span>

#include "foundation/texts/TextForm.h"
#include "foundation/texts/TextParts.h"
#include "publisher/IsoTime.h"

namespace game {
namespace {
using namespace TrackEvents;

// The service's words for enumerators, in their order.
struct Words {
  // Indexed by the enumerator's value, so a word that is moved or left out shifts the meaning of
  // those after it.
  std::span<const char* const> All;
  // If set, the text is lowered before the search, so the words in All must then be in lower case
  // themselves.
  bool IsAnyCase = false;  // when they are read
};
// The parameter only picks the overload by its type; its value is not used. The words are static
// because the span that is returned merely points to them.
Words WordsOf(Agreement) {
  static constexpr const char* words[] = {"view", "accept"};
  return {words, true};
}
Words WordsOf(SdkType) {
  static constexpr const char* words[] = {"kel", "sdk_3p", "helvix_sdk"};
  return {words};
}
Words WordsOf(LocaleType) {
  static constexpr const char* words[] = {"game_ui_lang", "gameboard_lang"};
  return {words};
}
// These words have capitals and are matched exactly. With IsAnyCase, "loadAd" would be lowered to
// "loadad" and not be found.
Words WordsOf(AdAction) {
  static constexpr const char* words[] = {"loadAd",      "loadedAd",  "click",     "failedLoadAd",
                                          "discardedAd", "attemptAd", "skippedAd", "failedAd"};
  return {words};
}
Words WordsOf(DeviceIdType) {
  static constexpr const char* words[] = {"idfv", "idfa", "gpsadid", "aid", "duid"};
  return {words, true};
}
Words WordsOf(Gender) {
  static constexpr const char* words[] = {"male", "female", "other"};
  return {words, true};
}
Words WordsOf(CurrencyFlow) {
  static constexpr const char* words[] = {"paid", "free", "mixed"};
  return {words, true};
}
Words WordsOf(PaymentStatus) {
  static constexpr const char* words[] = {"chargeback", "refunded", "successful"};
  return {words, true};
}
// Thirty words for thirty enumerators, in mixed case and therefore matched exactly.
// PaymentProvider::Ios has the value 13 and so gives "ios"; a new provider must go to the same
// place in both lists.
Words WordsOf(PaymentProvider) {
  static constexpr const char* words[] = {"AMAZON",
                                          "ANDROID",
                                          "APPLE",
                                          "APPLE_ITUNES",
                                          "apple_itunes_sandbox",
                                          "APPLE_MAC",
                                          "CODASHOP",
                                          "DIRECT_PAY",
                                          "FACEBOOK",
                                          "FB_CREDITS",
                                          "GAME_CARD",
                                          "GOOGLE_IAB",
                                          "GOOGLE_PLAY",
                                          "ios",
                                          "ipad",
                                          "iphone",
                                          "ITUNES",
                                          "KINDLE",
                                          "MICROSOFT",
                                          "MICROSOFT_STORE",
                                          "NINTENDO",
                                          "NINTENDO_ESHOP",
                                          "PAYMENTECH",
                                          "PAYMENTECH_INTL",
                                          "PAYPAL_EXO",
                                          "SIMULATOR",
                                          "STRIPE",
                                          "WebGL",
                                          "HELVIX_STORE",
                                          "APPLE_PAY_STRIPE"};
  return {words};
}

// Writer and Reader go through the same list of a record's members and keys; the lists stand below.
class Writer {
 public:
  const Payload& Result() const { return _payload; }

  // An enumerator goes out as its word: AdAction::Click has the value 2 and becomes "click". An
  // enum without a WordsOf overload does not compile here.
  template <class T>
  Writer& operator()(const char* key, const T& value) {
    if constexpr (std::is_enum_v<T>)
      _payload.Add(key, WordsOf(value).All[size_t(value)]);
    else
      _payload.Add(key, value);
    return *this;
  }
  // Optional members come here because this template is the more specialized one. An empty one
  // adds no key, which is how absent facts are left out.
  template <class T>
  Writer& operator()(const char* key, const std::optional<T>& value) {
    return value ? (*this)(key, *value) : *this;
  }
  // Passes the text on unchecked; the form of the date is tested only when it is read. The name
  // has to exist here because List calls it on both classes.
  Writer& Day(const char* key, const Text& value) { return (*this)(key, value); }
  // Sends a whole number as text: 1500 becomes "1500". Zero is passed on too, as the member is not
  // optional.
  Writer& Digits(const char* key, int64_t value) { return (*this)(key, std::to_string(value)); }
  // Two texts under one key. Nothing if neither is known.
  Writer& Pair(const char* key, const Text& first, const Text& second) {
    // One known text is enough. An absent first and "US" give ":US", so the colon still shows
    // which of the two is there.
    return first || second ? (*this)(key, first.value_or("") + ":" + second.value_or("")) : *this;
  }
  // The cast sends the enumerator's own number, 32050 for Size320x50. It also keeps the value away
  // from WordsOf, which has no list for sizes.
  Writer& Size(const char* key, std::optional<AdBannerSize> value) { return value ? (*this)(key, int(*value)) : *this; }
  // A number that stands for "yes".
  Writer& Mark(const char* key, bool value, int number) { return value ? (*this)(key, number) : *this; }

 private:
  Payload _payload;
};

// Fills the members of a record in place, each from its key in the parsed text. Its calls mirror
// those of Writer, and they return the reader so that a list can chain them.
class Reader {
 public:
  explicit Reader(const std::string& data) : _data(ServerJson::Parse(data)) {}

  template <class T>
  Reader& operator()(const char* key, T& value) {
    // A missing or unknown value keeps what the record was made with: a word that is not in the
    // list leaves PackageVersionData::Type at HelvixSdk.
    value = Get<T>(key).value_or(value);
    return *this;
  }
  Reader& operator()(const char* key, std::string& value) {
    value = _data[key].Text();
    return *this;
  }
  template <class T>
  Reader& operator()(const char* key, std::optional<T>& value) {
    // A failed read empties the member, so that an absent value stays distinct from zero, false or
    // an empty text.
    value = Get<T>(key);
    return *this;
  }
  Reader& Day(const char* key, Text& value) {
    constexpr size_t length = 10;
    value = Get<std::string>(key);
    // Both tests must pass. "1990-03-05" has ten characters and is tried as "1990-03-05T00:00:00";
    // "1990-3-5" has only eight and is dropped.
    if (value && (value->size() != length || !ParseIsoTime(*value + "T00:00:00"))) value.reset();
    return *this;
  }
  Reader& Digits(const char* key, int64_t& value) {
    // Text that is no number gives 0, which a caller cannot tell from a real zero.
    value = ParseNumber<int64_t>(_data[key].Text()).value_or(0);
    return *this;
  }
  Reader& Pair(const char* key, Text& first, Text& second) {
    const auto both = Get<std::string>(key);
    // The first colon divides the texts, so "a:b:c" gives "a" and "b:c". Without a colon both
    // members stay as they are. A half that was absent when written comes back as an empty text,
    // not as nothing.
    const size_t end = both ? both->find(':') : std::string::npos;
    if (end == std::string::npos) return *this;
    first = both->substr(0, end);
    second = both->substr(end + 1);
    return *this;
  }
  Reader& Size(const char* key, std::optional<AdBannerSize>& value) {
    using enum AdBannerSize;
    // Only the listed sizes are accepted, because a plain cast would also turn unknown numbers
    // into sizes without a name. 35055 gives Size350x55, while 100 leaves the member alone. A new
    // size must be added here as well as to the enum.
    for (const AdBannerSize size : {Size320x50, Size350x55, Size728x90})
      if (_data[key].Integer() == int(size)) value = size;
    return *this;
  }
  Reader& Mark(const char* key, bool& value, int number) {
    // Only the exact number means "yes"; another one gives false.
    value = _data[key].Integer() == number;
    return *this;
  }

 private:
  // Nothing if the value is absent or of another type. ServerJson then gives back whatever default it is asked with.
  template <class T>
  std::optional<T> Get(const char* key) const {
    const ServerJson value = _data[key];
    if constexpr (std::is_enum_v<T>) {
      // T() serves only to choose the overload.
      const auto [all, isAnyCase] = WordsOf(T());
      const std::string text = isAnyCase ? ToLowerCase(value.Text()) : value.Text();
      const auto found = std::ranges::find(all, text);
      // The place in the list is the enumerator's value: "Accept" is lowered to "accept", found at
      // 1 and becomes Agreement::Accept.
      return found == all.end() ? std::nullopt : std::optional(T(found - all.begin()));
    } else if constexpr (std::same_as<T, std::string>) {
      // The JSON form of a text begins with a quote, so the number 5 is not taken for the text
      // "5".
      return value.ToJson().starts_with('"') ? std::optional(value.Text()) : std::nullopt;
    } else if constexpr (std::same_as<T, bool>) {
      // Asks twice with opposite defaults. A real flag answers the same both times; a missing one
      // answers true, then false, and so counts as absent.
      return value.Flag(true) == value.Flag(false) ? std::optional(value.Flag()) : std::nullopt;
    } else if constexpr (std::same_as<T, double>) {
      // The same test with the defaults 0 and 1: 4.99 comes back as 4.99 twice, but a text comes
      // back as 0 and 1.
      return value.Number(0) == value.Number(1) ? std::optional(value.Number()) : std::nullopt;
    } else {
      // The int64_t members end here. A stored 0 is kept, as it answers 0 to both questions.
      return value.Long(0) == value.Long(1) ? std::optional(value.Long()) : std::nullopt;
    }
  }
  const ServerJson _data;
};

// The record is not const in these lists, because Reader writes into it. A key that is changed in
// a list changes for both directions, so events stored under the old key would no longer give that
// member. This list has the general keys, by which other counts can be read too.
void List(auto& keys, CountData& fact) {
  keys("counter", fact.Counter)("value", fact.Value)("kingdom", fact.Kingdom)("phylum", fact.Phylum);
  keys("class", fact.Class)("family", fact.Family)("genus", fact.Genus)("attribute", fact.Attribute);
}
// The members go under the service's general keys, so a PackageVersion of "2.0.1" is found under
// "phylum". "counter" is not listed, since TrackEvents::PackageVersion adds it itself.
void List(auto& keys, PackageVersionData& package) {
  keys("phylum", package.PackageVersion)("class", package.Language)("family", package.Type);
  keys("genus", package.PackageName);
}
void List(auto& keys, GameLocaleData& locale) {
  keys("kingdom", locale.Kingdom)("phylum", locale.Type);
}
// Serves both the terms of service and the "vppa" event; which of them it was stands only in the
// event's name and counter.
void List(auto& keys, AgreementData& agreement) {
  keys("kingdom", agreement.Action);
}
void List(auto& keys, AdImpressionData& ad) {
  keys("phylum", ad.ImpressionId)("class", ad.PublisherRev);
  // Six texts share three keys. A RevenueAccuracy of "exact" and a CountryCode of "US" become
  // "exact:US" under "family".
  keys.Pair("family", ad.RevenueAccuracy, ad.CountryCode);
  keys.Pair("genus", ad.AdUnitId, ad.NetworkPlacementId);
  keys.Pair("attribute", ad.NetworkAdaptor, ad.AdFormat);
}
void List(auto& keys, AdActionData& ad) {
  keys("value", ad.LoadMs)("kingdom", ad.Action)("phylum", ad.LineItemId)("class", ad.AdSlotName);
  keys("family", ad.CreativeId)("genus", ad.ImpressionId)("attribute", ad.Attribute);
}
void List(auto& keys, AdLoadedDetailsData& ad) {
  // The size is sent as a whole number, so the event can also be read as CountData: Size728x90
  // then appears as a Value of 72890.
  keys.Size("value", ad.BannerSize);
  keys("phylum", ad.ImpressionId)("class", ad.PublisherRev)("genus", ad.MaxAdUnitId);
  keys("attribute", ad.NetworkAdaptorAdFormat);
}
void List(auto& keys, HxidLinkData& link) {
  keys("family", link.TrackingSource)("value1", link.LinkedHxid);
}
// The numbered keys do not follow the order of the calls: "value1" is the user's id and "value2"
// that of the method.
void List(auto& keys, AuthMethodData& method) {
  keys("family", method.TrackingSource)("value2", method.AuthMethodId)("value1", method.AuthMethodUserId);
  keys("kingdom", method.TosStatus)("value3", method.Value3);
}
// Both trackers use this list. Type says what sort of id DeviceId is, so the two must be set
// together: an Idfa goes out with "idfa" under "family".
void List(auto& keys, DeviceTrackingData& device) {
  keys("value4", device.TrackerId)("value1", device.DeviceId)("family", device.Type)("kingdom", device.OsVersion);
  keys("phylum", device.Platform)("class", device.DeviceModel)("genus", device.AppVersion);
  keys("overrideSnid", device.Snid);
}
void List(auto& keys, InstallData& install) {
  keys("channel", install.Channel)("externalSendId", install.ExternalSendId)("sendKey", install.SendKey);
  keys("kingdom", install.Kingdom)("phylum", install.Phylum)("class", install.Class)("family", install.Family);
  keys("genus", install.Genus)("fromPlayerId", install.FromPlayerId)("fromUid", install.FromUid);
  keys("sendSnid", install.SendSnid);
}
void List(auto& keys, VisitData& visit) {
  keys("channel", visit.Channel)("externalSendId", visit.ExternalSendId)("fromSnid", visit.FromSnid);
  keys("fromTs", visit.FromTs)("fromHxid", visit.FromHxid)("isActive", visit.IsActive)("kingdom", visit.Kingdom);
  keys("phylum", visit.Phylum)("class", visit.Class)("family", visit.Family)("genus", visit.Genus);
  keys("fromPlayerId", visit.FromPlayerId);
}
void List(auto& keys, SessionData& session) {
  keys("startTs", session.StartTs)("endTs", session.EndTs)("activeTime", session.ActiveTime);
  keys("kingdom", session.Kingdom)("phylum", session.Phylum)("class", session.Class)("family", session.Family);
  keys("genus", session.Genus);
}
void List(auto& keys, DemographicsData& player) {
  keys("channel", player.Channel)("age", player.Age)("ageMax", player.AgeMax)("ageMin", player.AgeMin);
  // Day instead of a plain call, so that a malformed date is dropped on reading and not handed on
  // as text.
  keys.Day("birthDate", player.BirthDate);
  keys("city", player.City)("country", player.Country)("email", player.EmailAddr)("emailStatus", player.EmailStatus);
  keys("firstName", player.FirstName)("gender", player.Gender)("ip", player.Ip)("ipCountry", player.IpCountry);
  keys("lastName", player.LastName)("locale", player.Locale)("phone", player.Phone)("pictureUrl", player.PictureUrl);
  keys("state", player.State)("timezone", player.Timezone)("userName", player.UserName)("zip", player.Zip);
  keys("education", player.Education);
}
void List(auto& keys, GameEconomyData& change) {
  keys("kingdom", change.Action)("currency1", change.Currency)("amount1", change.Amount);
  // The balances travel as text under currency keys, whereas the amounts are numbers. With a plain
  // call Reader would look for a number and not accept the text that the service's form has here.
  keys.Digits("currency3", change.StartingBalance).Digits("currency4", change.EndingBalance);
  keys("phylum", change.SourceType)("class", change.SourceId)("family", change.Family)("genus", change.Genus);
  keys("amount2", change.PaidAmountIfMixedSpend)("amount3", change.PaidStartingBalance);
  keys("amount4", change.PaidEndingBalance)("currency2", change.GameCurrencyCategory);
  keys("currencyFlow", change.CurrencyFlow)("subdivision", change.Subdivision)("totalAmount", change.TotalAmount);
}
void List(auto& keys, PurchaseData& purchase) {
  constexpr int mdsClient = 495;
  // A purchase without the mark gets no "clientId" at all, and one with another number than 495 is
  // read as unmarked.
  keys.Mark("clientId", purchase.IsMdsPurchase, mdsClient);
  keys("kingdom", purchase.IapName)("phylum", purchase.PackagePrice)("provider", purchase.Provider);
  keys("service_ts", purchase.ServiceTs)("status", purchase.Status)("transId", purchase.ProviderTransactionId);
  keys("amount1", purchase.AmountPurchased)("amount2", purchase.UsdAmount)("currency1", purchase.CurrencyPurchased);
  keys("local_amount", purchase.LocalAmount)("local_currency_code", purchase.LocalCurrency);
  keys("overrideSnid", purchase.Snid)("overrideAppId", purchase.AppId)("receiptId", purchase.PaymentsReceiptId);
  keys("transactionType", purchase.TransactionType);
}
}  // namespace

// The record comes by value: List wants one that is not const even for writing, and the caller's
// own stays untouched.
template <class Data>
Payload TrackForm<Data>::Write(Data data) {
  Writer keys;
  List(keys, data);
  return keys.Result();
}
// The event's name is not checked, so the caller must choose a fitting record. A GameLocale event
// read as CountData gives "locale" as its Counter, because the keys are shared.
template <class Data>
Data TrackForm<Data>::Read(const TrackEvent& event) {
  Reader keys(event.Data);
  // Reading may leave members untouched, so numbers, flags and enumerators in a record need an
  // initializer in TrackEvents.h.
  Data data;
  List(keys, data);
  return data;
}
// The bodies of Write and Read are visible only in this file, so a new record needs its own line
// here; otherwise its users fail to link.
template struct TrackForm<CountData>;
template struct TrackForm<PackageVersionData>;
template struct TrackForm<GameLocaleData>;
template struct TrackForm<AgreementData>;
template struct TrackForm<AdImpressionData>;
template struct TrackForm<AdActionData>;
template struct TrackForm<AdLoadedDetailsData>;
template struct TrackForm<HxidLinkData>;
template struct TrackForm<AuthMethodData>;
template struct TrackForm<DeviceTrackingData>;
template struct TrackForm<InstallData>;
template struct TrackForm<VisitData>;
template struct TrackForm<SessionData>;
template struct TrackForm<DemographicsData>;
template struct TrackForm<GameEconomyData>;
template struct TrackForm<PurchaseData>;
}  // namespace game
