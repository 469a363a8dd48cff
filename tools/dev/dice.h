// Chance for the tools that play: what a player does follows from his seed.
#pragma once

#include <iterator>
#include <random>

class Dice {
  public:
    explicit Dice(unsigned seed) : source_(seed) {}
    int Below(int end) { return end <= 1 ? 0 : int(source_() % unsigned(end)); }
    bool Percent(int chance) { return Below(100) < chance; }
    template <typename List>
    auto& OneOf(List& list) {
        return list[size_t(Below(int(std::size(list))))];
    }

  private:
    std::mt19937 source_;
};
