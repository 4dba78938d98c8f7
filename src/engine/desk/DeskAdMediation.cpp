#include "engine/desk/DeskAdMediation.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <map>

#include "engine/core/Clock.h"
#include "engine/desk/Remember.h"
#include "engine/desk/SystemSheet.h"
#include "engine/device/Device.h"
#include "engine/scene/FieldReaders.h"
#include "engine/text/TextRenderer.h"
#include "engine/texts/Texts.h"

namespace engine {
struct DeskSettings : Record {
  std::vector<std::string> AdCourses;  // what becomes of the ads, in turn
  FIELDS(Record, AdCourses)
};

// Its template has a camera of its own, far from all that the game's cameras see.
struct DeskAdMediation::Card {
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

DeskAdMediation::DeskAdMediation() = default;
DeskAdMediation::~DeskAdMediation() = default;

std::string DeskAdMediation::Country() const {
  return Device::Instance().About().Country;
}

void DeskAdMediation::ShowMediationDebugger() const {
  SystemSheet::Instance().Ask(fmt::format("Ad networks: {}", fmt::join(AvailableNetworks(), ", ")), {"Close"}, {});
}

void DeskAdMediation::After(double seconds, std::function<void()> happens) {
  if (seconds < Never) _later.push_back({Clock::Instance().RealTime() + seconds, std::move(happens)});
}
void DeskAdMediation::Step() {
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

static std::vector<DeskAdMediation::Course> ReadCourses() {
  const std::map<std::string, DeskAdMediation::Course> known{{"shown", {}},
                                                             {"refused", {.Opens = false}},
                                                             {"late", {.LoadSeconds = 20}},
                                                             {"silent", {.OpenSeconds = DeskAdMediation::Never}},
                                                             {"endless", {.TellsEnd = false}}};
  std::vector<DeskAdMediation::Course> courses;
  const auto settings = ReadRecordFile<DeskSettings>("Settings/Desk");
  for (const std::string& name : settings ? settings->AdCourses : std::vector<std::string>()) {
    const auto course = known.find(name);
    Assert(course != known.end(), "no ad of the desk does this: " + name);
    courses.push_back(course->second);
  }
  return courses;
}
void DeskAdMediation::Start(const std::string& key) {
  if (key.empty() || _isStarted) return;
  SetCourses(ReadCourses());
  After(0, [this] {
    _isStarted = true;
    Started();
  });
}

void DeskAdMediation::Set(Parameter parameter) {
  const auto last = std::find_if(_parameters.rbegin(), _parameters.rend(), [&](const Parameter& known) {
    return known.Unit == parameter.Unit && known.Name == parameter.Name;
  });
  if (parameter.Value != (last == _parameters.rend() ? std::nullopt : last->Value))
    Remember(_parameters, std::move(parameter));
}

void DeskAdMediation::SetCourses(std::vector<Course> courses) {
  _courses = std::move(courses);
  _nextCourse = 0;
}

void DeskAdMediation::Load(const std::string& unit) {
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

void DeskAdMediation::Show(const std::string& unit) {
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
void DeskAdMediation::Open(const Ad& ad, const Course& course) {
  _card = std::make_unique<Card>(ad, course);
  Displayed(ad);
  RevenuePaid(ad);
  CreativeKnown(ad.Creative);
}

void DeskAdMediation::AskToClose() {
  if (!_card || Clock::Instance().RealTime() < _card->ClosableAt) return;
  const auto card = std::move(_card);
  if (card->TellsEnd) Hidden(card->What);
}
}  // namespace engine
