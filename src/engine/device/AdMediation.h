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
// The phone's ad mediation, which has many networks bid for each ad and lays it over the game. The desktop form has ads
// of its own: a card over the whole screen, under which the game sleeps as under a phone's ad. All answers come in a
// later frame.
class AdMediation : public Single<AdMediation> {
 public:
  AdMediation();
  ~AdMediation();

  struct Ad {
    std::string Unit, Network, Placement, Precision, DspName, Format, Creative;
    double Revenue = 0;   // dollars for this one time; below 0 where nobody knows
    int64_t Latency = 0;  // milliseconds
  };
  struct Failure {
    int Code = 0;
    std::string Text{};
    int NetworkCode = 0;
    std::string NetworkText{};
  };

  // Nothing happens without a key.
  void Start(const std::string& key);
  bool IsStarted() const { return _isStarted; }
  void Load(const std::string& unit);
  // Only what is loaded can be shown, and only once.
  void Show(const std::string& unit);

  // What the networks may know of the player. Without an answer about his consent they follow their own rules.
  struct Privacy {
    std::optional<bool> Consent{};
    bool DoNotSell = false;
    std::string UserId{};
    bool operator==(const Privacy&) const = default;
  };
  void SetPrivacy(Privacy privacy) { _privacy = std::move(privacy); }
  const Privacy& ToldPrivacy() const { return _privacy; }

  // A setting of the library, for one unit or, without a unit, for all. An absent value takes it back.
  struct Parameter {
    std::string Unit, Name;
    std::optional<std::string> Value;
    bool operator==(const Parameter&) const = default;
  };
  void Set(Parameter parameter);
  // All changes, in their order.
  const std::vector<Parameter>& Parameters() const { return _parameters; }
  // Where the library believes to be, as "US".
  std::string Country() const;

  Event<> Started;
  Event<const Ad&> Loaded, Displayed, Clicked, Hidden, RevenuePaid;
  Event<const Failure&> LoadFailed, DisplayFailed;
  // An ad has waited too long, and another one has taken its place.
  Event<const Ad&, const Ad&> Replaced;
  // By which name the picture of the shown ad can be looked up.
  Event<const std::string&> CreativeKnown;

  // Whether an ad lies over the game: it sleeps then, and the ad takes its touches.
  bool CoversGame() const { return bool(_card); }
  // A finger or the back key wants to leave the ad, which allows it after some seconds.
  void AskToClose();

  // What becomes of an ad of the desktop. Each time may be Never.
  static constexpr double Never = std::numeric_limits<double>::infinity();
  struct Course {
    bool Loads = true, Opens = true;
    bool TellsEnd = true;  // without it the ad goes, and nobody hears of it
    double LoadSeconds = 1, OpenSeconds = 0.3;
    double Seconds = 5;  // until it can be closed
  };
  // For the next ads, which take them in turn, and then from the beginning.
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
  bool _isStarted = false;
  Privacy _privacy;
  std::vector<Parameter> _parameters;
  std::vector<Course> _courses;
  size_t _nextCourse = 0;
  std::optional<std::pair<Ad, Course>> _ready;
  std::unique_ptr<Card> _card;
};
}  // namespace engine
