#include "assets/audio/AudioDataManager.h"

#include <AudioTags.h>

#include <gmock/gmock.h>

#include "engine/audio/AudioClip.h"
#include "foundation/helpers/EnumName.h"
#include "tests/support/GameWorld.h"

using namespace game;
using enum ServiceScopeType;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {
const EngineOptions shipped{.Content = {CONTENT_MADE}};

// The number at the end of the clip's path: "Sfx/rocket_hit_03" gives 3.
std::string LastLetters(const AudioClip& clip, size_t count = 1) {
  return clip.Path().substr(clip.Path().size() - count);
}

std::string Play(AudioResource& resource, int times, size_t letters = 1) {
  std::string played;
  for (int i = 0; i < times; ++i) {
    played += LastLetters(*resource.GetAudioClip(), letters);
    resource.AudioPlayed();
    resource.LastPlayingTime = Clock::Instance().GameTime();
  }
  return played;
}

TEST(AudioDataManager, EveryTagHasItsSounds) {
  GameWorld world({ApplicationScope, MainSceneScope, GameplayScope, RescueGameplayScope}, {}, shipped);
  std::vector<std::string> missing;
  const auto lines = Log::Listen([&](LogKind, std::string_view line) {
    if (line.find("not found") != line.npos) missing.emplace_back(line);
  });
  const auto& sounds = AudioDataManager::Instance();
  for (int tag = 0; tag < int(EnumNames<AudioTag>::Names.size()); ++tag) {
    if (EnumName(AudioTag(tag)).empty()) continue;
    const auto resource = sounds.GetAudioResourceFromTag(AudioTag(tag));
    if (!resource || !resource->GetAudioClip()) missing.emplace_back(EnumName(AudioTag(tag)));
  }
  EXPECT_THAT(missing, IsEmpty());
  EXPECT_FALSE(sounds.GetAudioResourceFromTag(AudioTag(4)));
}

TEST(AudioDataManager, ClipsComeAndGoWithTheirScopes) {
  GameWorld world({ApplicationScope}, {}, shipped);
  auto& sounds = AudioDataManager::Instance();
  const auto isLoaded = [&](AudioTag tag) { return bool(sounds.GetAudioResourceFromTag(tag)->GetAudioClip()); };
  EXPECT_TRUE(isLoaded(AudioTag::UI_Click));
  EXPECT_FALSE(isLoaded(AudioTag::Gameplay_Item_Select));
  world.Scopes.CreateScope(GameplayScope);
  sounds.ScopeChanged();
  EXPECT_TRUE(isLoaded(AudioTag::Gameplay_Item_Select));
  world.Scopes.DestroyScope(GameplayScope);
  sounds.ScopeChanged();
  EXPECT_FALSE(isLoaded(AudioTag::Gameplay_Item_Select));
  EXPECT_TRUE(isLoaded(AudioTag::UI_Click));
}

TEST(AudioDataManager, ClipsArePickedByTheirRule) {
  GameWorld world({ApplicationScope, GameplayScope, RescueGameplayScope}, {}, shipped);
  auto& sounds = AudioDataManager::Instance();
  auto& stars = *sounds.GetAudioResourceFromTag(AudioTag::UI_Level_Win_Stars);
  EXPECT_EQ(LastLetters(*stars.GetAudioClip()), "1") << "what was asked for but not played comes again";
  EXPECT_EQ(Play(stars, 4), "1231");
  world.Run(1);
  EXPECT_EQ(Play(stars, 1), "2");
  world.Run(3);
  EXPECT_EQ(Play(stars, 2), "12") << "the next level is won";

  const std::string stones = Play(*sounds.GetAudioResourceFromTag(AudioTag::Rescue_StoneTumble), 100, 2);
  for (size_t i = 2; i < stones.size(); i += 2) ASSERT_NE(stones[i], stones[i - 2]) << "a group played twice in a row";

  const auto ball = sounds.CreateAudioResourceFromTag(AudioTag::Super_Ball_Thunder_Hit);
  const auto other = sounds.CreateAudioResourceFromTag(AudioTag::Super_Ball_Thunder_Hit);
  const std::string next = other->GetAudioClip()->Path();
  Play(*ball, 3);
  EXPECT_EQ(other->GetAudioClip()->Path(), next) << "each ball has a sequence of its own";
  EXPECT_FALSE(sounds.CreateAudioResourceFromTag(AudioTag::UI_Click));

  const std::vector<std::string> steps{"Sfx/rocket_hit_01", "Sfx/rocket_hit_02", "Sfx/rocket_hit_03"};
  AudioBundlePitch climbing(steps, 0.5, {GameplayScope});
  std::string climbed;
  for (const double pause : {0.0, 0.1, 0.1, 0.1, 0.6, 0.1}) {
    world.Run(pause);
    climbed += Play(climbing, 1);
  }
  EXPECT_EQ(climbed, "123312");

  AudioBundleRatio weighted(steps, {0, 1, 0}, {GameplayScope});
  EXPECT_EQ(Play(weighted, 5), "22222");
}
}  // namespace
