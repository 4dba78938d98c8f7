#include "engine/scene/ComponentClass.h"
#include "foundation/texts/TypesetterTemplate.h"
#include "player/LifeService.h"

namespace game {
// Says how many lives the player can have.
class MaxLifeHelper final : public Component {
 public:
  void Created() override { _maxLifeText->SetText(std::to_string(LifeService::MaxLifeAmount())); }

 private:
  Ref<TypesetterTemplate> _maxLifeText;
  FIELDS(Component, _maxLifeText)
};
COMPONENT(MaxLifeHelper);
}  // namespace game
