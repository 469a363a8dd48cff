// A player who presses everything, by a seed. Where it stumbles, somebody would have.
#pragma once

#include "host/key_code.h"

#include <QPointF>
#include <QString>

#include <functional>
#include <memory>
#include <random>
#include <vector>

class Control;
class TileGO;
class UnitGO;
struct GameData;
struct Map;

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

// How it reaches the game: through the controls themselves, which takes no time, or at the real window.
class Hands {
  public:
    virtual ~Hands() = default;
    virtual void Wait(double seconds) = 0;                   // at least a frame
    virtual std::vector<Control*> FindControls() = 0;        // all that can be used now
    virtual void Use(Control& control) = 0;                  // pressed, drawn or filled in, as its kind wants
    virtual void PressKey(KeyCode key, double seconds) = 0;  // mouse buttons too, where the pointer is
    virtual void Click(QPointF place, bool isRight) = 0;     // in shares of the window, from the lower left
};
std::unique_ptr<Hands> HandsOnModels(Dice& dice);
std::unique_ptr<Hands> HandsOnWindow(Dice& dice);

// Plays through the controls, and lets somebody look after each press.
void PlayAround(unsigned seed, double minutes, const std::function<void()>& look);

// A hex that the selected unit can attack or reach, or none.
const TileGO* AnyAimOf(const UnitGO& selected, Dice& dice);
QString AnyWord(Dice& dice);                   // such as nobody expects
QString NameOf(const Control& control);        // for the diary
QStringList FindFaults(const GameData& game);  // what no save may hold
QString FindUnitOnTwoHexes(const Map& map);    // none when each stands on one, as it always must
int PlayDamagedFiles(const QString& file, unsigned seed, double minutes);
int PlayLoads(unsigned seed, double minutes);
