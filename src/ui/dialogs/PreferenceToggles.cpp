/*
 * Starts each toggle with the current setting and gives it a handler that stores the new state
 * before it reports the matching term.
 */
#include "ui/dialogs/PreferenceToggles.h"

#include "database/dao/GeneralDao.h"
#include "engine/scene/ComponentClass.h"
#include "system/AudioService.h"
#include "system/HapticFeedbackService.h"
#include "ui/dialogs/DialogToggle.h"

namespace game {
COMPONENT(PreferenceToggles);

void PreferenceToggles::Initialize(const Callback<std::string_view>& showMessage) {
  const auto& audio = AudioService::Instance();
  // The handlers copy `showMessage`, because they run long after this reference parameter may have
  // ended.
  _musicToggle->Initialize(audio.MusicEnabled(), {this, [showMessage](bool on) {
    AudioService::Instance().SetMusicEnabled(on);
    showMessage(on ? "music_on" : "music_off");
  }});
  _sfxToggle->Initialize(audio.SfxEnabled(), {this, [showMessage](bool on) {
    AudioService::Instance().SetSfxEnabled(on);
    showMessage(on ? "sound_on" : "sound_off");
  }});
  const auto& haptics = HapticFeedbackService::Instance();
  _hapticToggle->Initialize(haptics.Enabled(), {this, [showMessage](bool on) {
    auto& service = HapticFeedbackService::Instance();
    // A disabled toggle still reports its presses, always as off. Returning here keeps that from
    // overwriting the stored setting.
    if (!service.Available()) return showMessage("haptic_disabled");
    service.SetEnabled(on);
    showMessage(on ? "haptic_on" : "haptic_off");
  }});
  // Has to follow Initialize, which would enable the toggle again.
  if (!haptics.Available()) _hapticToggle->Disable();
  _hintToggle->Initialize(GeneralPreferences::HintEnabled(), {this, [showMessage](bool on) {
    GeneralPreferences::SetHintEnabled(on);
    showMessage(on ? "hint_on" : "hint_off");
  }});
}
}  // namespace game
