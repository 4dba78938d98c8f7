#include "engine/audio/Audio.h"

#include <SDL2/SDL_mixer.h>
#include <gmock/gmock.h>

#include "engine/audio/AudioClip.h"
#include "engine/audio/AudioSource.h"
#include "engine/scene/SceneObject.h"
#include "tests/support/Recording.h"
#include "tests/support/World.h"

using namespace engine;
using testing::ElementsAre;

namespace {
struct AudioTest : testing::Test {
  AudioTest() : Loudspeaker(&Root.Add<AudioSource>()), Other(&Root.Add<AudioSource>()) {
    Loudspeaker->SetClip(Load("Knock"));
  }
  static std::shared_ptr<AudioClip> Load(const char* path) { return Resources::Instance().Load<AudioClip>(path); }

  World Home{{{"Knock.wav", Recording(0.5)}, {"Hum.wav", Recording(2)}, {"Torn.wav", "RIFF, and no more"}}};
  SceneObject& Root = Home.Root();
  Ref<AudioSource> Loudspeaker, Other;
};

TEST_F(AudioTest, ClipsAreReadWhateverTheirFormat) {
  EXPECT_DOUBLE_EQ(Load("Knock")->Seconds(), 0.5);
  EXPECT_FALSE(Load("Silence"));
  Home.ExpectError("Torn.wav");
  EXPECT_EQ(Load("Torn")->Seconds(), 0);
}

TEST_F(AudioTest, SoundsLastAsLongAsTheyWouldBeHeard) {
  Loudspeaker->Play();
  Home.Run(0.4);
  EXPECT_TRUE(Loudspeaker->IsPlaying());
  Loudspeaker->Play();
  Home.Run(0.4);
  EXPECT_TRUE(Loudspeaker->IsPlaying()) << "it began again";
  Home.Run(0.2);
  EXPECT_FALSE(Loudspeaker->IsPlaying());

  Loudspeaker->SetLoop(true);
  Loudspeaker->Play();
  Home.Run(3);
  EXPECT_TRUE(Loudspeaker->IsPlaying());
  Loudspeaker->SetEnabled(false);
  Loudspeaker->SetEnabled(true);
  EXPECT_FALSE(Loudspeaker->IsPlaying()) << "switched off, it forgets what it played";
}

TEST_F(AudioTest, SleepingGameIsSilent) {
  Loudspeaker->Play();
  Home.Engine().NotifyPause(true);
  Home.Run(1);
  EXPECT_TRUE(Loudspeaker->IsPlaying());
  Home.Engine().NotifyPause(false);
  Home.Frame(3600);
  EXPECT_TRUE(Loudspeaker->IsPlaying()) << "the frame that slept does not count";
  Home.Run(0.6);
  EXPECT_FALSE(Loudspeaker->IsPlaying());
}

TEST_F(AudioTest, SoundsOfOneObjectOverlap) {
  std::vector<std::string> heard;
  const auto listening = Audio::Instance().Heard.Subscribe({&Root, [&](const AudioClip& clip) {
    heard.push_back(fmt::format("{} {:.1f}", clip.Path(), Audio::Instance().Time()));
  }});
  Other->SetClip(Load("Hum"));
  Other->PlayAt(0.3);
  Loudspeaker->PlayOnce(Load("Knock"));
  Loudspeaker->PlayOnce(Load("Hum"), 0.5f);
  EXPECT_FALSE(Loudspeaker->IsPlaying());
  EXPECT_TRUE(Other->IsPlaying());
  Home.Run(0.5);
  Loudspeaker->SetMute(true);
  Loudspeaker->Play();
  EXPECT_THAT(heard, ElementsAre("Knock 0.0", "Hum 0.0", "Hum 0.3"));
}

TEST_F(AudioTest, MixerFollowsTheSources) {
  setenv("SDL_AUDIODRIVER", "dummy", 1);
  Audio card(false);
  Loudspeaker->SetLoop(true);
  Loudspeaker->SetVolume(0.5f);
  Loudspeaker->Play();
  for (int i = 0; i < 20; ++i) Loudspeaker->PlayOnce(Load("Hum"));
  EXPECT_EQ(Mix_Playing(-1), 21) << "no sound waits for a free channel";
  EXPECT_EQ(Mix_Volume(0, -1), MIX_MAX_VOLUME / 2);
  Loudspeaker->SetMute(true);
  EXPECT_EQ(Mix_Volume(0, -1), 0);
  card.Sleep(true);
  EXPECT_EQ(Mix_Paused(-1), 21);
  card.Sleep(false);
  Loudspeaker->Stop();
  EXPECT_EQ(Mix_Playing(-1), 0);

  Loudspeaker->SetMute(false);
  Loudspeaker->Play();
  Loudspeaker->Stop();
  EXPECT_EQ(Mix_FadingChannel(0), MIX_FADING_OUT) << "what breaks off clicks";
}

TEST_F(AudioTest, GameGoesOnWithoutASoundCard) {
  setenv("SDL_AUDIODRIVER", "none of these", 1);
  Audio none(false);
  Loudspeaker->Play();
  none.Step(0.4);
  EXPECT_TRUE(Loudspeaker->IsPlaying());
  none.Step(0.2);
  EXPECT_FALSE(Loudspeaker->IsPlaying());
}
}  // namespace
