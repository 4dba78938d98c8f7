#pragma once
#include <functional>
#include <limits>
#include <memory>

#include "engine/device/AdMediation.h"

namespace engine {
// Every ad is a card over the whole screen.
class DeskAdMediation final : public AdMediation {
 public:
  static DeskAdMediation& Instance() { return dynamic_cast<DeskAdMediation&>(AdMediation::Instance()); }
  DeskAdMediation();
  ~DeskAdMediation() override;

  void Start(const std::string& key) override;
  bool IsStarted() const override { return _isStarted; }
  void Load(const std::string& unit) override;
  void Show(const std::string& unit) override;

  void SetPrivacy(Privacy privacy) override { _privacy = std::move(privacy); }
  const Privacy& ToldPrivacy() const { return _privacy; }
  void InitializeFBAudienceNetwork() override {}
  void SetAdvertiserTrackingEnabledForFBAudienceNetwork(bool /*isEnabled*/) override {}

  void Set(Parameter parameter) override;
  // All changes, in their order.
  const std::vector<Parameter>& Parameters() const { return _parameters; }
  std::vector<std::string> AvailableNetworks() const override { return {"Desk"}; }
  void ShowMediationDebugger() const override;  // lists the networks
  std::string Country() const override;

  bool CoversGame() const override { return bool(_card); }
  void AskToClose() override;  // the ad allows it only after some seconds
  void Step() override;

  // What happens to an ad. Each of the times may be Never.
  static constexpr double Never = std::numeric_limits<double>::infinity();
  struct Course {
    bool Loads = true, Opens = true;
    bool TellsEnd = true;  // whether Hidden is raised when the ad is closed
    double LoadSeconds = 1, OpenSeconds = 0.3;
    double Seconds = 5;  // until it can be closed
  };
  // The next ads take these courses in turn, again and again.
  void SetCourses(std::vector<Course> courses);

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
