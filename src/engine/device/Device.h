#pragma once
#include <filesystem>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/Event.h"
#include "engine/core/Single.h"

namespace engine {
enum class Reachability { None, CarrierData, LocalNetwork };
// What the player has answered when he was asked whether apps may follow him from one to the next.
enum class ATTAuthorizationStatus { NotRequired = -1, NotDetermined, Restricted, Denied, Authorized };

// The functions of a phone, as a desktop can offer them. The device remembers opened links, vibrations and requests for
// a review, so that tests can check them.
class Device : public Single<Device>, public Life {
 public:
  // A headless device opens no link and shows nothing.
  explicit Device(bool headless);

  struct Facts {
    std::string System, Language, Country;  // "Linux 6.1", "en", "US"
    std::string Maker, Model, Carrier;      // each may be unknown
    int SystemLevel = 0;                    // the API level of a phone's system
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
  const Facts& About() const { return _facts; }
  void SetFacts(Facts facts) { _facts = std::move(facts); }
  // In bytes, without what other programs use.
  int64_t FreeMemory() const;
  void SetFreeMemory(int64_t bytes) { _freeMemory = bytes; }
  // In bytes, on the disk where this file or folder is or would be.
  int64_t FreeDiskSpace(const std::filesystem::path& place) const;
  void SetFreeDiskSpace(int64_t bytes) { _freeDiskSpace = bytes; }
  int64_t DiskSize(const std::filesystem::path& place) const;

  struct BatteryState {
    int Percent = -100;  // below 0 if it is unknown
    std::optional<bool> IsCharging{};
  };
  BatteryState Battery() const;

  Reachability Network() const;
  void SetNetwork(Reachability network) { _network = network; }

  // Opens a link to the web, the store or mail outside of the game. Others are refused with a log line.
  void OpenLink(const std::string& url);
  const std::vector<std::string>& OpenedLinks() const { return _links; }

  // Links that begin with this text lead back into the game, for example from the browser. On phones it is a scheme of
  // the game's own; on a desktop, a program must listen at such an address (RFC 8252).
  const std::string& OwnLinks() const { return _ownLinks; }
  void SetOwnLinks(std::string start) { _ownLinks = std::move(start); }
  // The game was opened by this link. Do not trust it: anybody may have made it.
  Event<const std::string&> OpenedByLink;

  // Something else has got the player's attention (false), or the game has it again. The game goes on all the time, and
  // may still be seen.
  Event<bool> FocusChanged;

  // Asks the system for the player's age. The answer is a text in the system's own format. A desktop asks the player.
  void AskAge(Callback<const std::string&> onAnswered);

  // An iPhone asks the player once, and the status changes with his answer. Other devices allow it without a question.
  void ShowTrackingAuthorizationPopup() { _tracking = ATTAuthorizationStatus::Authorized; }
  ATTAuthorizationStatus TrackingAuthorizationStatus() const { return _tracking; }
  void SetTrackingAuthorizationStatus(ATTAuthorizationStatus status) { _tracking = status; }

  struct Vibration {
    int Milliseconds, Amplitude;  // the amplitude is 1 to 255
    bool operator==(const Vibration&) const = default;
  };
  bool CanVibrate() const { return true; }
  // Whether the system can draw this emoji in notifications.
  bool CanShowEmoji(char32_t) const { return true; }
  void Vibrate(Vibration vibration);
  const std::vector<Vibration>& Vibrations() const { return _vibrations; }

  // The system's own dialog that asks for a rating.
  void RequestReview() { ++_reviews; }
  int RequestedReviews() const { return _reviews; }

 private:
  const bool _headless;
  Facts _facts;
  int64_t _freeMemory = -1, _freeDiskSpace = -1;  // negative until somebody sets them
  Reachability _network = Reachability::LocalNetwork;
  std::vector<std::string> _links;
  std::string _ownLinks = "gearloom.oauth:";
  ATTAuthorizationStatus _tracking = ATTAuthorizationStatus::Authorized;
  std::vector<Vibration> _vibrations;
  int _reviews = 0;
};
}  // namespace engine
