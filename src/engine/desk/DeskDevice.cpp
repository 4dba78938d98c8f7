#include "engine/desk/DeskDevice.h"

#include <SDL_error.h>
#include <SDL_misc.h>
#include <SDL_power.h>
#include <ifaddrs.h>
#include <net/if.h>
#include <sys/utsname.h>
#include <unistd.h>

#include <algorithm>
#include <cstdlib>
#include <thread>

#include "engine/core/Log.h"
#include "engine/desk/Remember.h"
#include "engine/desk/SystemSheet.h"
#include "engine/files/Files.h"

namespace engine {
// Reads a text that the maker of the computer has stored in its board.
static std::string ReadBoard(const char* name) {
  const std::string text = ReadFile(std::filesystem::path("/sys/class/dmi/id") / name).value_or("");
  return text.substr(0, text.find('\n'));
}

static void DescribeProcessor(Device::Facts& facts) {
  const std::string all = ReadFile("/proc/cpuinfo").value_or("");
  const auto read = [&](const char* name) {  // "model name : ..." of the first core
    const size_t line = all.find("\n" + std::string(name)), value = all.find(": ", line);
    return line == all.npos || value == all.npos ? "" : all.substr(value + 2, all.find('\n', value) - value - 2);
  };
  facts.ProcessorMaker = read("vendor_id");
  facts.ProcessorName = read("model name");
  facts.ProcessorCores = std::atoi(read("cpu cores").c_str());
  constexpr auto speed = "/sys/devices/system/cpu/cpu0/cpufreq/cpuinfo_max_freq";  // in kilohertz
  facts.ProcessorMegahertz = std::atoi(ReadFile(speed).value_or("").c_str()) / 1000;
}
static void FindInputs(Device::Facts& facts) {
  std::error_code unknown;
  for (const auto& input : std::filesystem::directory_iterator("/sys/class/input", unknown)) {
    const std::string name = input.path().filename();
    facts.HasMouse |= name.starts_with("mouse");
    if (!name.starts_with("js")) continue;
    const std::string title = ReadFile(input.path() / "device/name").value_or("");
    facts.GameControllers.push_back(title.substr(0, title.find('\n')));
  }
}

DeskDevice::DeskDevice(bool headless) : _headless(headless) {
  Facts facts;
  if (!headless) {
    facts.Maker = ReadBoard("sys_vendor"), facts.Model = ReadBoard("product_name");
    FindInputs(facts);
  }
  DescribeProcessor(facts);
  facts.Processors = int(std::thread::hardware_concurrency());
  facts.MemoryMegabytes = int(uint64_t(sysconf(_SC_PHYS_PAGES)) * uint64_t(sysconf(_SC_PAGESIZE)) >> 20);
  utsname name{};
  if (uname(&name) == 0) {
    facts.System = std::string(name.sysname) + " " + name.release;
    facts.ProcessorKind = name.machine;
  }
  // "de_CH.UTF-8" names language and country.
  const char* locale = headless ? nullptr : std::getenv("LANG");
  const std::string text = locale ? locale : "en_US";
  const bool wellFormed = text.size() >= 5 && text[2] == '_';
  facts.Language = wellFormed ? text.substr(0, 2) : "en";
  facts.Country = wellFormed ? text.substr(3, 2) : "US";
  SetFacts(std::move(facts));
}

// The system fills most of the memory with copies of files, which it gives up for whoever needs room.
int64_t DeskDevice::FreeMemory() const {
  if (_freeMemory >= 0) return _freeMemory;
  const std::string all = ReadFile("/proc/meminfo").value_or("");
  constexpr std::string_view name = "MemAvailable:";
  const size_t at = all.find(name);
  constexpr int64_t kilobyte = 1024;
  if (at != all.npos) return std::atoll(all.c_str() + at + name.size()) * kilobyte;
  return int64_t(sysconf(_SC_AVPHYS_PAGES)) * sysconf(_SC_PAGESIZE);
}

int64_t DeskDevice::FreeDiskSpace(const std::filesystem::path& place) const {
  return _freeDiskSpace >= 0 ? _freeDiskSpace : Device::FreeDiskSpace(place);
}

Device::BatteryState DeskDevice::Battery() const {
  BatteryState battery;
  if (_headless) return battery;
  int percent = -1;
  const SDL_PowerState state = SDL_GetPowerInfo(nullptr, &percent);
  if (percent >= 0) battery.Percent = percent;
  if (state != SDL_POWERSTATE_UNKNOWN && state != SDL_POWERSTATE_NO_BATTERY)
    battery.IsCharging = state != SDL_POWERSTATE_ON_BATTERY;
  return battery;
}

Reachability DeskDevice::Network() const {
  if (_headless) return _network;
  ifaddrs* all = nullptr;
  if (getifaddrs(&all) != 0) return _network;
  bool found = false;
  for (const ifaddrs* one = all; one; one = one->ifa_next)
    found |= one->ifa_addr && (one->ifa_flags & IFF_RUNNING) && !(one->ifa_flags & IFF_LOOPBACK) &&
             one->ifa_addr->sa_family != AF_PACKET;
  freeifaddrs(all);
  return found ? Reachability::LocalNetwork : Reachability::None;
}

void DeskDevice::Vibrate(Vibration vibration) {
  Remember(_vibrations, vibration);
}

void DeskDevice::Open(const std::string& link) {
  _links.push_back(link);
  if (_headless) return;
  if (SDL_OpenURL(link.c_str()) != 0) Log::Warning("no browser could be started: {}", SDL_GetError());
}

// In these texts, the first number says how the system knows the age, and the next two are its bounds.
void DeskDevice::AskAge(Callback<const std::string&> onAnswered) {
  SystemSheet::Instance().Ask("How old are you?", {"20", "15", "I won't say"}, {this, [onAnswered](int answer) {
    constexpr const char* texts[] = {"SUCCESS:0:18:", "SUCCESS:0:13:15", "SUCCESS:4::"};
    onAnswered(texts[answer]);
  }});
}
}  // namespace engine
