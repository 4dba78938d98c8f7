/*
 * Declares a life request's data and the row that shows it. The row and its data are tied by a
 * subscription: whoever changes Helpers must call OnDataUpdate, or the row goes on showing the old
 * count.
 */
#pragma once
#include <cstdint>
#include <vector>

#include "social/chat/ChatRow.h"
#include "social/chat/ChatSender.h"

namespace game {
class ActionButton;

// A member asks for lives.
struct TeamLifeRequestEntryData final : ChatSenderData {
  TeamLifeRequestEntryData(ChatSender sender, std::vector<int64_t> helpers, int maxHelpCount)
      : ChatSenderData(std::move(sender)), MaxHelpCount(maxHelpCount), Helpers(std::move(helpers)) {}
  // Whether the player can help.
  bool CanHelp() const;

  // Fixed for the life of the request, while Helpers grows until it reaches this number and the
  // request is removed.
  const int MaxHelpCount;
  std::vector<int64_t> Helpers;
};

// Shows the request, with a bar that grows with each helper.
class TeamLifeRequestEntryView final : public ChatRow<TeamLifeRequestEntryData> {
 public:
  void Initialize(const std::shared_ptr<TeamLifeRequestEntryData>& data) override;
  void OnRecycle() override;

 private:
  void Refresh();
  void ShowHelpButton(bool canHelp);
  void SendLife();
  void InformAlreadyHelped() const;

  Ref<ChatSenderView> _sender;
  Ref<TextRenderer> _amountText;
  Ref<SpriteRenderer> _barFill;
  // The fill's length when all helpers have come; Refresh takes a share of it.
  float _barMaxLength = 3;
  Ref<SceneObject> _helpButtons;
  Ref<ActionButton> _helpButtonEnabled, _helpButtonDisabled;
  std::shared_ptr<TeamLifeRequestEntryData> _data;
  // Ended in OnRecycle, so that a reused row no longer follows its former request.
  Subscription _updated;
  FIELDS(ChatRow, _sender, _amountText, _barFill, _barMaxLength, _helpButtons, _helpButtonEnabled, _helpButtonDisabled)
};
}  // namespace game
