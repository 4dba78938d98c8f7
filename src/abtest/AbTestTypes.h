#pragma once
#include <span>
#include <string_view>

namespace game {
struct AbTestEntity;

// What a test changes. Types of tests with the same Reset share a service.
struct AbTestSubject {
  // Applies the test's text. Throws if it is faulty; some services then keep their values, others return to the
  // built-in ones. `isNew` is false for a stored test that takes effect again.
  void (*Initialize)(const AbTestEntity& test, bool isNew) = nullptr;
  // Restores the built-in values.
  void (*Reset)(const AbTestEntity& test) = nullptr;
};

// All that sets the tests of one type apart from others.
struct AbTestType {
  std::string_view Name;  // as the server calls it
  AbTestSubject Subject;
  enum Rule {
    Downloaded = 1,  // its text lies at an address of its own
    Early = 2,       // chosen before the server knows the player; the first lists of tests do not name it yet
    KeepsConditions = 4,
    NewestCounts = 8,  // of several tests; otherwise the oldest
    EachCounts = 16    // of several tests; only the first character of each text is stored
  };
  int Rules = 0;
  std::string_view StoredName = Name;

  bool Has(Rule rule) const { return Rules & rule; }
};

// In the order in which they take effect when the game starts.
std::span<const AbTestType> AbTestTypes();
// Whether the game once had this type of tests, and no longer has it.
bool IsFinishedAbTestType(std::string_view storedName);
}  // namespace game
