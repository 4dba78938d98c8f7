#pragma once
#include <cstdint>
#include <functional>
#include <limits>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/Event.h"
#include "engine/core/Single.h"

namespace engine {
// The phone's ad mediation: many networks bid for each ad, and the winner's ad is shown over the game. On a desktop,
// every ad is a card over the whole screen. The game sleeps under either. All answers come in a later frame.
class AdMediation : public Single<AdMediation> {
 public:
  AdMediation();
  ~AdMediation();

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
  void Start(const std::string& key);
  bool IsStarted() const { return _isStarted; }
  void Load(const std::string& unit);
  // Shows the ad that was loaded for this unit. Each ad can be shown only once.
  void Show(const std::string& unit);

  // What the networks may know of the player. Without a `Consent`, they follow their own rules.
  struct Privacy {
    std::optional<bool> Consent{};
    bool DoNotSell = false;
    std::string UserId{};
    bool operator==(const Privacy&) const = default;
  };
  void SetPrivacy(Privacy privacy) { _privacy = std::move(privacy); }
  const Privacy& ToldPrivacy() const { return _privacy; }

  // One of the networks has a library of its own, which does nothing on a desktop. It may follow the player through
  // other apps if he has allowed it.
  void InitializeFBAudienceNetwork() { _hasAudienceNetwork = true; }
  void SetAdvertiserTrackingEnabledForFBAudienceNetwork(bool isEnabled) { _isTrackingEnabled = isEnabled; }
  bool HasAudienceNetwork() const { return _hasAudienceNetwork; }
  bool IsTrackingEnabled() const { return _isTrackingEnabled; }

  // A setting of the library for one unit or, if `Unit` is empty, for all. Without a `Value`, the setting is removed.
  struct Parameter {
    std::string Unit, Name;
    std::optional<std::string> Value;
    bool operator==(const Parameter&) const = default;
  };
  void Set(Parameter parameter);
  // All changes, in their order.
  const std::vector<Parameter>& Parameters() const { return _parameters; }
  // The networks whose ads the library can show.
  std::vector<std::string> AvailableNetworks() const { return {"Desk"}; }
  // Opens the library's own pages for testers, which say whether each network works. On a desktop, it lists them.
  void ShowMediationDebugger() const;
  // The player's country as the library sees it, such as "US".
  std::string Country() const;

  Event<> Started;
  Event<const Ad&> Loaded, Displayed, Clicked, Hidden, RevenuePaid;
  Event<const Failure&> LoadFailed, DisplayFailed;
  // The first ad has waited too long to be shown, and the second one has taken its place.
  Event<const Ad&, const Ad&> Replaced;
  // The name under which the picture of the shown ad can be looked up.
  Event<const std::string&> CreativeKnown;

  // Whether an ad lies over the game: it sleeps then, and the ad takes its touches.
  bool CoversGame() const { return bool(_card); }
  // The player wants to leave the ad, by touch or by the back key. The ad allows it only after some seconds.
  void AskToClose();

  // What happens to an ad on a desktop. Each of the times may be Never.
  static constexpr double Never = std::numeric_limits<double>::infinity();
  struct Course {
    bool Loads = true, Opens = true;
    bool TellsEnd = true;  // whether Hidden is raised when the ad is closed
    double LoadSeconds = 1, OpenSeconds = 0.3;
    double Seconds = 5;  // until it can be closed
  };
  // The next ads take these courses in turn, again and again.
  void SetCourses(std::vector<Course> courses);

  // Called by the engine at the start of each frame.
  void Step();

 private:
  struct Card;
  void After(double seconds, std::function<void()> happens);
  void Open(const Ad& ad, const Course& course);

  struct Later {
    double Time;
    std::function<void()> Happens;
  };
  std::vector<Later> _later;
  bool _isStarted = false, _hasAudienceNetwork = false, _isTrackingEnabled = false;
  Privacy _privacy;
  std::vector<Parameter> _parameters;
  std::vector<Course> _courses;
  size_t _nextCourse = 0;
  std::optional<std::pair<Ad, Course>> _ready;
  std::unique_ptr<Card> _card;
};
}  // namespace engine
