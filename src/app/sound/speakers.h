// Makes the game's channels heard through the machine's sound card. Cards may answer late, or never, so all
// of it happens in a thread of its own. Without a card the game is silent.
#pragma once

#include "ports/port.h"

#include <QThread>

#include <map>

class SoundCard;
class SoundChannel;

class Speakers : public QObject {
  public:
    Speakers();
    ~Speakers() override;

  private:
    int NumberOf(SoundChannel& channel);
    template <typename Order>
    void Tell(Order order);  // runs the order in the card's thread

    PortInstallations ports_;
    QThread thread_;
    SoundCard* card_;  // lives in the thread
    std::map<int, SoundChannel*> channels_;
    int lastNumber_ = 0;
};
