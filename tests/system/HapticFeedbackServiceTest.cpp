#include "system/HapticFeedbackService.h"

#include <gmock/gmock.h>

#include "system/DynamicQualityService.h"
#include "tests/support/HeadlessGame.h"

namespace game {
using enum HapticFeedbackType;
using testing::ElementsAre;
using testing::IsEmpty;
using Pulse = Device::Vibration;

namespace {
struct HapticFeedbackServiceTest : testing::Test {
  HapticFeedbackServiceTest() { SetDevice(8192, false); }
  void SetDevice(int memory, bool folds) {
    Device::Facts facts = Device::Instance().About();
    facts.MemoryMegabytes = memory;
    facts.Processors = 8;
    facts.Folds = folds;
    Device::Instance().SetFacts(facts);
    Service.Initialize();
  }

  HeadlessGame Game{{.Level = 2}};
  HapticFeedbackService& Service = HapticFeedbackService::Instance();
};

TEST_F(HapticFeedbackServiceTest, EachKindPulsesOnceAFrame) {
  for (const auto kind : {Selection, Selection, Light}) Service.PlayHapticFeedback(kind);
  EXPECT_THAT(Game.Pulses(), ElementsAre(Pulse{5, 100}, Pulse{5, 150}));
  Service.SetEnabled(false);
  Game.Frame();
  Service.PlayHapticFeedback(Heavy);
  Service.PlayHapticFeedbackSequence({{Heavy}, {0.1f}});
  Game.Run(1);
  EXPECT_THAT(Game.Pulses(), IsEmpty());
}

TEST_F(HapticFeedbackServiceTest, PulsesAreAsStrongAsTheDeviceAllows) {
  DynamicQualityService::Instance().OnQualityChanged(QualityLevel::QualityVeryLow);
  Service.PlayHapticFeedback(Heavy);
  EXPECT_THAT(Game.Pulses(), ElementsAre(Pulse{5, 100}));
  Game.Frame();
  SetDevice(5000, true);
  Service.PlayHapticFeedback(Heavy);
  EXPECT_THAT(Game.Pulses(), ElementsAre(Pulse{20, 200}));
  Game.Frame();
  SetDevice(2000, false);
  Service.PlayHapticFeedback(Heavy);
  EXPECT_THAT(Game.Pulses(), IsEmpty());
}

TEST_F(HapticFeedbackServiceTest, SequencesKeepTheirRhythm) {
  const auto pulsesWithin = [&](double seconds) {
    Game.Run(seconds);
    return Game.Pulses().size();
  };
  Service.PlayHapticFeedbackSequence({{Light, Medium, Heavy}, {0.3f, 0.6f}});
  EXPECT_EQ(pulsesWithin(0.25), 0u);
  EXPECT_EQ(pulsesWithin(0.1), 1u);
  EXPECT_EQ(pulsesWithin(0.5), 0u);
  EXPECT_EQ(pulsesWithin(0.1), 1u);
  Service.StopActiveSequences();
  EXPECT_EQ(pulsesWithin(2), 0u);
}
}  // namespace
}  // namespace game
