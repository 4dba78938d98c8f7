#include "system/AudioService.h"

#include <AudioTags.h>

#include <gmock/gmock.h>

#include "engine/audio/Audio.h"
#include "engine/audio/AudioClip.h"
#include "engine/audio/AudioSource.h"
#include "tests/support/GameWorld.h"
#include "tests/support/Recording.h"

using namespace game;
using enum ServiceScopeType;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {
struct AudioServiceTest : testing::Test {
  // The names of the clips that were heard since the last call.
  std::vector<std::string> Heard() { return std::exchange(_heard, {}); }
  void Enter(ServiceScopeType scene) {
    for (const auto other : {MainSceneScope, GameplayScope})
      if (World.Scopes.IsScopeActive(other)) World.Scopes.DestroyScope(other);
    World.Scopes.CreateScope(scene);
  }

  GameWorld World{{ApplicationScope, GeneralDataScope},
                  {{"Audio/Music/mainscreen_1.wav", Recording(5)},
                   {"Audio/Music/gameplay_1.wav", Recording(5)},
                   {"Audio/Sfx/ui_click.wav", Recording(0.3)}}};
  AudioService& Service = World.Root().Add<AudioService>();

 private:
  std::vector<std::string> _heard;
  Subscription _listening = Audio::Instance().Heard.Subscribe({&World.Root(), [this](const AudioClip& clip) {
    _heard.push_back(clip.Path().substr(clip.Path().rfind('/') + 1));
  }});
};

TEST_F(AudioServiceTest, EachSceneHasItsMusic) {
  Service.PlaySong();
  EXPECT_THAT(Heard(), IsEmpty()) << "no scene, no music";
  Enter(MainSceneScope);
  Service.PlaySong();
  World.Run(1);
  Service.PlaySong();
  EXPECT_THAT(Heard(), ElementsAre("mainscreen_1"));

  Enter(GameplayScope);
  Service.PlaySong();
  World.Run(0.3);
  EXPECT_THAT(Heard(), IsEmpty()) << "the old one fades first";
  World.Run(0.2);
  EXPECT_THAT(Heard(), ElementsAre("gameplay_1"));

  Service.SetMusicEnabled(false);
  World.Run(1);
  Service.PlaySong();
  EXPECT_THAT(Heard(), IsEmpty());
  Service.SetMusicEnabled(true);
  EXPECT_THAT(Heard(), ElementsAre("gameplay_1"));
}

TEST_F(AudioServiceTest, StingersTakeTheMusicsPlace) {
  Enter(MainSceneScope);
  Service.PlaySong();
  Service.IncreaseStingerStop(0.2f);
  Service.IncreaseStingerStop(0.2f);
  World.Run(1);
  Heard();
  Service.DecreaseStingerStop();
  EXPECT_THAT(Heard(), IsEmpty()) << "another one still plays";
  Service.DecreaseStingerStop();
  EXPECT_THAT(Heard(), ElementsAre("mainscreen_1"));

  Service.IncreaseStingerStop(0.2f);
  Enter(MainSceneScope);
  Service.DecreaseStingerStop();
  World.Run(1);
  Service.IncreaseStingerStop(0.2f);
  World.Run(1);
  Heard();
  Service.PlaySong();
  EXPECT_THAT(Heard(), IsEmpty()) << "one that ended after its scene has not opened the gate for others";
}

TEST_F(AudioServiceTest, RepeatsAreLimited) {
  struct Case {
    AudioPlayMode Mode;
    float Amount;
    double Pause;
    size_t Heard;  // of two plays with the pause between them
  };
  for (const auto& [mode, amount, pause, heard] : {Case{AudioPlayMode::Multiple, 0, 0, 2},
                                                   {AudioPlayMode::Frame, 0, 0, 1},
                                                   {AudioPlayMode::Frame, 0, 1 / 60.0, 2},
                                                   {AudioPlayMode::Frame, 2, 2 / 60.0, 1},
                                                   {AudioPlayMode::Single, 0, 0.25, 1},
                                                   {AudioPlayMode::Single, 0, 0.35, 2},
                                                   {AudioPlayMode::Time, 0.5f, 0.4, 1},
                                                   {AudioPlayMode::Time, 0.5f, 0.6, 2}}) {
    World.Run(1);
    Service.Play(AudioTag::UI_Click, mode, amount);
    World.Run(pause);
    Service.Play(AudioTag::UI_Click, mode, amount);
    EXPECT_EQ(Heard().size(), heard) << "mode " << int(mode) << ", amount " << amount << ", pause " << pause;
  }
  Service.SetSfxEnabled(false);
  Service.Play(AudioTag::UI_Click, AudioPlayMode::Multiple);
  EXPECT_THAT(Heard(), IsEmpty());
}

TEST_F(AudioServiceTest, SourcesOfOthersFollowTheSwitchAndTheScene) {
  auto& machine = World.Root().Add<AudioSource>();
  Service.PlayExternal(machine, AudioTag::UI_Click, true);
  Service.SetSfxEnabled(false);
  EXPECT_TRUE(machine.IsPlaying() && machine.Mute());
  Service.SetSfxEnabled(true);
  EXPECT_TRUE(machine.IsPlaying() && !machine.Mute());
  Enter(MainSceneScope);
  EXPECT_FALSE(machine.IsPlaying());
}
}  // namespace
