#pragma once
#include <cstdint>
#include <filesystem>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/Callback.h"
#include "engine/core/Event.h"
#include "engine/core/Single.h"

namespace engine {
enum class Reachability { None, CarrierData, LocalNetwork };
// What the player has answered when he was asked whether apps may follow him from one to the next.
enum class ATTAuthorizationStatus { NotRequired = -1, NotDetermined, Restricted, Denied, Authorized };

// What the game knows of the phone, and the phone's small functions.
class Device : public Single<Device> {
 public:
  virtual ~Device() = default;

  struct Facts {
    std::string System;                 // "Linux 6.1"; on an iPhone "iOS 17.2", with nothing behind the version
    std::string Language, Country;      // "en", "US"
    std::string Maker, Model, Carrier;  // each may be unknown
    int SystemLevel = 0;                // the API level of a phone's system
    int Processors = 1, MemoryMegabytes = 0, GraphicsMegabytes = 4096;
    std::string ProcessorMaker, ProcessorName, ProcessorKind;  // "x86_64"; each of these may be unknown as well
    int ProcessorCores = 0, ProcessorMegahertz = 0;
    std::string GraphicsMaker, GraphicsName, GraphicsVersion;  // "OpenGL ES 3.2 ..."; empty without a window
    int RefreshRate = 60;                                      // of the display
    int Displays = 1;
    float DotsPerInch = 0;
    bool HasMouse = false, HasTouchScreen = false;
    std::vector<std::string> GameControllers;
    bool HasFineScreen = false;  // single pixels are too small to be seen, as on most phones
    bool IsTablet = false;
    bool Folds = false;  // such phones answer a short vibration too late to be felt
  };
  // The phone sets them when it is made. The window adds what it learns of graphics and display.
  const Facts& About() const { return _facts; }
  void SetFacts(Facts facts) { _facts = std::move(facts); }

  // In bytes, without what other programs use.
  virtual int64_t FreeMemory() const = 0;
  // In bytes, on the disk where this file or folder is or would be.
  virtual int64_t FreeDiskSpace(const std::filesystem::path& place) const;
  int64_t DiskSize(const std::filesystem::path& place) const;

  struct BatteryState {
    int Percent = -100;  // below 0 if it is unknown
    std::optional<bool> IsCharging{};
  };
  virtual BatteryState Battery() const = 0;

  virtual Reachability Network() const = 0;

  // Opens a link to the web, the store or mail outside of the game. Others are refused with a log line.
  void OpenLink(const std::string& url);
  // Links that begin with this text lead back into the game, for example from the browser. On phones it is a scheme of
  // the game's own; elsewhere, a program must listen at such an address (RFC 8252).
  virtual const std::string& OwnLinks() const = 0;
  // The game was opened by this link. Do not trust it: anybody may have made it.
  Event<const std::string&> OpenedByLink;

  // Something else has got the player's attention (false), or the game has it again. The game goes on all the time, and
  // may still be seen. Raised by the window.
  Event<bool> FocusChanged;

  // Asks the system for the player's age. The answer is a text: "SUCCESS:0:18:25" or, from an iPhone,
  // "SUCCESS:18:25:selfDeclared". The game's AgeData.cpp knows all that may stand there.
  virtual void AskAge(Callback<const std::string&> onAnswered) = 0;

  // An iPhone asks the player once, and the status changes with his answer. Other devices allow it without a question.
  virtual void ShowTrackingAuthorizationPopup() = 0;
  virtual ATTAuthorizationStatus TrackingAuthorizationStatus() const = 0;

  struct Vibration {
    int Milliseconds, Amplitude;  // the amplitude is 1 to 255
    bool operator==(const Vibration&) const = default;
  };
  virtual bool CanVibrate() const = 0;
  virtual void Vibrate(Vibration vibration) = 0;
  // Whether the system can draw this emoji in notifications.
  virtual bool CanShowEmoji(char32_t) const { return true; }

  // The system's own dialog that asks for a rating.
  virtual void RequestReview() = 0;

 private:
  virtual void Open(const std::string& link) = 0;

  Facts _facts;
};
}  // namespace engine
