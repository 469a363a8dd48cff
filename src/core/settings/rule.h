// A rule of the game in its three layers: what the player prefers, what a locked game lays over it, and what
// the scenario forbids.
//
//     if (PlayerSettings::Instance().Manpower) ...        // the rule in force
//     PlayerSettings::Instance().Manpower = true;         // the player's own
//     toggle.isOn = PlayerSettings::Instance().Manpower.own;
#pragma once

#include <optional>

template <typename T>
class Rule {
  public:
    Rule() = default;
    Rule(T value) : own(value) {}
    Rule& operator=(T value) {
        own = value;
        return *this;
    }
    operator T() const { return isForbidden_ ? T() : ofGame_.value_or(own); }

    // Both last until the session ends.
    void LayOver(T value) { ofGame_ = value; }
    void Forbid() { isForbidden_ = true; }
    void Release() {
        ofGame_.reset();
        isForbidden_ = false;
    }

    T own{};  // the one that is stored

  private:
    std::optional<T> ofGame_;
    bool isForbidden_ = false;
};
