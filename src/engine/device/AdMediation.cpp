#include "engine/device/AdMediation.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

#include "engine/core/Clock.h"
#include "engine/device/Device.h"
#include "engine/device/Remember.h"
#include "engine/device/SystemSheet.h"
#include "engine/scene/SceneObject.h"
#include "engine/text/TextRenderer.h"
#include "engine/texts/Texts.h"

namespace engine {
// The desktop's ad. Its template has a camera of its own, far from all that the game's cameras see.
struct AdMediation::Card {
  Card(Ad ad, const Course& course)
      : What(std::move(ad)),
        TellsEnd(course.TellsEnd),
        ClosableAt(Clock::Instance().RealTime() + course.Seconds),
        Object(&Instantiate("UI/Ads/AdCard")) {
    Write("Title", Texts::Instance().Translate("ad_card_title"));
    Write("Text", Texts::Instance().Translate("ad_card_text"));
  }
  ~Card() {
    if (Object) Object->Destroy();
  }
  // Shows the seconds until the card can be closed, then a cross.
  void Count() {
    if (!Object) return;
    const int rest = int(std::ceil(ClosableAt - Clock::Instance().RealTime()));
    Object->Find("Close")->SetActive(rest <= 0);
    Object->Find("Rest")->SetActive(rest > 0);
    Write("Rest/Number", std::to_string(rest));
  }
  void Write(const char* path, const std::string& text) { Object->Find(path)->Get<TextRenderer>()->SetText(text); }

  const Ad What;
  const bool TellsEnd;
  const double ClosableAt;
  const Ref<SceneObject> Object;
};

AdMediation::AdMediation() = default;
AdMediation::~AdMediation() = default;

std::string AdMediation::Country() const {
  return Device::Instance().About().Country;
}

void AdMediation::ShowMediationDebugger() const {
  SystemSheet::Instance().Ask(fmt::format("Ad networks: {}", fmt::join(AvailableNetworks(), ", ")), {"Close"}, {});
}

void AdMediation::After(double seconds, std::function<void()> happens) {
  if (seconds < Never) _later.push_back({Clock::Instance().RealTime() + seconds, std::move(happens)});
}
void AdMediation::Step() {
  const double now = Clock::Instance().RealTime();
  std::vector<Later> due;
  std::erase_if(_later, [&](Later& later) {
    const bool isDue = later.Time <= now;
    if (isDue) due.push_back(std::move(later));
    return isDue;
  });
  for (const Later& later : due) Guarded("ad mediation", later.Happens);
  if (_card) _card->Count();
}

void AdMediation::Start(const std::string& key) {
  if (key.empty() || _isStarted) return;
  After(0, [this] {
    _isStarted = true;
    Started();
  });
}

void AdMediation::Set(Parameter parameter) {
  const auto last = std::find_if(_parameters.rbegin(), _parameters.rend(), [&](const Parameter& known) {
    return known.Unit == parameter.Unit && known.Name == parameter.Name;
  });
  if (parameter.Value != (last == _parameters.rend() ? std::nullopt : last->Value))
    Remember(_parameters, std::move(parameter));
}

void AdMediation::SetCourses(std::vector<Course> courses) {
  _courses = std::move(courses);
  _nextCourse = 0;
}

void AdMediation::Load(const std::string& unit) {
  const Course course = _courses.empty() ? Course() : _courses[_nextCourse++ % _courses.size()];
  After(course.LoadSeconds, [this, unit, course] {
    if (!course.Loads) return LoadFailed({.Code = 204, .Text = "no network has an ad"});
    const Ad ad{.Unit = unit,
                .Network = "Desk",
                .Placement = "card",
                .Precision = "exact",
                .DspName = "Desk",
                .Format = "INTER",
                .Creative = "card",
                .Revenue = 0.004,
                .Latency = int64_t(course.LoadSeconds * 1000)};
    _ready = {ad, course};
    Loaded(ad);
  });
}

void AdMediation::Show(const std::string& unit) {
  const auto ready = std::exchange(_ready, {});
  if (!ready || ready->first.Unit != unit)
    return After(0, [this] { DisplayFailed({.Code = -24, .Text = "no ad is loaded"}); });
  After(ready->second.OpenSeconds, [this, ad = ready->first, course = ready->second] {
    if (!course.Opens)
      return DisplayFailed(
          {.Code = -1, .Text = "the network has refused", .NetworkCode = 3, .NetworkText = "the ad is broken"});
    Open(ad, course);
  });
}
void AdMediation::Open(const Ad& ad, const Course& course) {
  _card = std::make_unique<Card>(ad, course);
  Displayed(ad);
  RevenuePaid(ad);
  CreativeKnown(ad.Creative);
}

void AdMediation::AskToClose() {
  if (!_card || Clock::Instance().RealTime() < _card->ClosableAt) return;
  const auto card = std::move(_card);
  if (card->TellsEnd) Hidden(card->What);
}
}  // namespace engine
