#pragma once
#include "ui/dialogs/DialogBase.h"

namespace card::protobuf::messages {
class SupportGiftsMeta;
}

namespace game {
class ButtonWithLoadingView;
class TypesetterTemplate;

// A letter of our helpers, with a gift.
class SupportGiftDialog final : public DialogBase {
 public:
  static void Open(const card::protobuf::messages::SupportGiftsMeta& gift);
  void Initialize(const card::protobuf::messages::SupportGiftsMeta& gift);
  bool CloseByBackButton() override { return false; }

 private:
  Ref<ButtonWithLoadingView> _claimButton;
  Ref<TypesetterTemplate> _descriptionText;
  FIELDS(DialogBase, _claimButton, _descriptionText)
};
}  // namespace game
