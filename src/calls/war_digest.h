// A number by which the devices of a room compare their games.
#pragma once

#include <cstdint>
#include <functional>
#include <vector>

// While an object of this class lives, the running game holds nothing that belongs to one device alone: the
// time played, news, what its screen has shown, which way counters look, what units are called in its
// language.
class SharedGame {
  public:
    SharedGame();
    ~SharedGame();
    SharedGame(const SharedGame&) = delete;
    SharedGame& operator=(const SharedGame&) = delete;

  private:
    template <typename V>
    void Hide(V& member);
    std::vector<std::function<void()>> restore_;
};

uint64_t DigestOfWar();  // equal on all devices when their games are
