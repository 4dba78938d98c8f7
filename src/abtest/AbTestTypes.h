#pragma once
#include <span>
#include <string_view>

namespace game {
struct AbTestEntity;

// Whose values a test changes. Types of tests with the same Reset share a service.
struct AbTestSubject {
  // Throws where the test's text cannot be used; what held before stays then. `isNew` is false when the game starts.
  void (*Initialize)(const AbTestEntity& test, bool isNew) = nullptr;
  // Back to what is built in.
  void (*Reset)(const AbTestEntity& test) = nullptr;
};

// All that sets the tests of one type apart from others.
struct AbTestType {
  std::string_view Name;  // as the server calls it
  AbTestSubject Subject;
  enum Rule {
    Downloaded = 1,  // its text lies at an address of its own
    Early = 2,       // chosen before the server knows the player, whose first lists do not name it yet
    KeepsConditions = 4,
    NewestCounts = 8,  // of several tests; otherwise the oldest
    EachCounts = 16    // and is stored by its first character
  };
  int Rules = 0;
  std::string_view StoredName = Name;

  bool Has(Rule rule) const { return Rules & rule; }
};

// In the order in which they take effect when the game starts.
std::span<const AbTestType> AbTestTypes();
// Whether tests of this type were once known. They are over.
bool IsFinishedAbTestType(std::string_view storedName);
}  // namespace game
