#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/Event.h"
#include "engine/core/Single.h"

namespace engine {
// The phone's ad mediation: many networks bid for each ad, and the winner's ad is shown over the game, which sleeps
// meanwhile. All answers come in a later frame.
class AdMediation : public Single<AdMediation> {
 public:
  virtual ~AdMediation() = default;

  struct Ad {
    std::string Unit, Network, Placement, Precision, DspName, Format, Creative;
    double Revenue = 0;   // dollars for showing it this once; below 0 if unknown
    int64_t Latency = 0;  // milliseconds
  };
  struct Failure {
    int Code = 0;
    std::string Text{};
    int NetworkCode = 0;
    std::string NetworkText{};
  };

  // Does nothing if the key is empty.
  virtual void Start(const std::string& key) = 0;
  virtual bool IsStarted() const = 0;
  virtual void Load(const std::string& unit) = 0;
  // Shows the ad that was loaded for this unit. Each ad can be shown only once.
  virtual void Show(const std::string& unit) = 0;

  // What the networks may know of the player. Without a `Consent`, they follow their own rules.
  struct Privacy {
    std::optional<bool> Consent{};
    bool DoNotSell = false;
    std::string UserId{};
    bool operator==(const Privacy&) const = default;
  };
  virtual void SetPrivacy(Privacy privacy) = 0;

  // One of the networks has a library of its own. It may follow the player through other apps if he has allowed it.
  virtual void InitializeFBAudienceNetwork() = 0;
  virtual void SetAdvertiserTrackingEnabledForFBAudienceNetwork(bool isEnabled) = 0;

  // A setting of the library for one unit or, if `Unit` is empty, for all. Without a `Value`, the setting is removed.
  struct Parameter {
    std::string Unit, Name;
    std::optional<std::string> Value;
    bool operator==(const Parameter&) const = default;
  };
  virtual void Set(Parameter parameter) = 0;
  // The networks whose ads the library can show.
  virtual std::vector<std::string> AvailableNetworks() const = 0;
  // Opens the library's own pages for testers, which say whether each network works.
  virtual void ShowMediationDebugger() const = 0;
  // The player's country as the library sees it, such as "US".
  virtual std::string Country() const = 0;

  Event<> Started;
  Event<const Ad&> Loaded, Displayed, Clicked, Hidden, RevenuePaid;
  Event<const Failure&> LoadFailed, DisplayFailed;
  // The first ad has waited too long to be shown, and the second one has taken its place.
  Event<const Ad&, const Ad&> Replaced;
  // The name under which the picture of the shown ad can be looked up.
  Event<const std::string&> CreativeKnown;

  // Whether an ad lies over the game: it sleeps then, and gets no touches.
  virtual bool CoversGame() const = 0;
  // The player wants to leave the ad: a touch or the back key has come to the engine, and not to the ad itself.
  virtual void AskToClose() {}
  // Called by the engine at the start of each frame, also while the game sleeps.
  virtual void Step() {}
};
}  // namespace engine
