// An estimate may ask "what if": it borrows a piece of the game's state, which comes back on every way out.
//
//     const Borrowed oneRound(unit.CurrAmmo, int16_t(1));
#pragma once

#include <memory>
#include <utility>

struct Unit;
class TileGO;
class UnitGO;

template <typename T>
class Borrowed {
  public:
    Borrowed(T& place, T meanwhile) : place_(place), owned_(std::exchange(place, std::move(meanwhile))) {}
    ~Borrowed() { place_ = std::move(owned_); }
    Borrowed(const Borrowed&) = delete;
    Borrowed& operator=(const Borrowed&) = delete;

  private:
    T& place_;
    T owned_;
};

// As if `holder` held the ground of that hex, or nobody did. The hex where the unit really stands still shows
// it.
class BorrowedGround {
  public:
    BorrowedGround(TileGO& hex, UnitGO* holder);

  private:
    TileGO* nowhere_ = nullptr;
    Borrowed<UnitGO*> slot_;
    Borrowed<std::shared_ptr<Unit>> record_;
    Borrowed<TileGO*> place_;
};
