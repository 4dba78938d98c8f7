#pragma once
#include "mainscene/displays/DisplayBase.h"

namespace game {
class TypesetterTemplate;

// The grey tile of something that opens at a later level: Kit/LockedTile.
class PassiveDisplay : public DisplayBase {
 public:
  using DisplayBase::Initialize;
  virtual void Initialize(int order, int unlockLevel, const std::string& eventName);

 protected:
  // Tells the player at which level the feature opens.
  void GetTouchAction(bool isAfterTutorial) override;

 private:
  int _unlockLevel = 0;
  std::string _eventName;
};
}  // namespace game
