#include "ui/battle/hover_panel.h"

#include "core/players/player.h"
#include "core/players/seats.h"
#include "core/players/turn.h"

void HoverPanel::OpenOver(Control& control, std::function<void()> open) {
    control.onPointerEnter += [this, &control, open = std::move(open)] {
        under_ = &control;
        open();
    };
    control.onPointerExit += [this, &control] {
        if (under_ == &control) Hide();
    };
}

// The sheet explains the turn of a person, so it closes when a computer plays.
void HoverPanel::OnFrame() {
    if (!Turn::now().currPlayer || Seats::now().isComputersTurn()) Hide();
}
