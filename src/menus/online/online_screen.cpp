/*
 * Ties what a screen asks for to a busy flag and to a count of waits that drives its loading
 * indicator.
 */
#include "menus/online/online_screen.h"

#include "i18n/phrases.h"
#include "online/records/utc.h"

void OnlineScreen::OnShow() {
    loadingIndicator.SetVisible(waiting_ > 0);
}

void OnlineScreen::Close() {
    errands_.Cancel();
    Hide();
}

void OnlineScreen::Begin(bool& isBusy, std::function<Later<void>()> work) {
    if (isBusy) return;
    errands_.Run([this, &isBusy, work = std::move(work)]() -> Later<void> {
        struct Wait {
            explicit Wait(OnlineScreen& screen) : screen(screen) { Count(1); }
            ~Wait() { Count(-1); }
            // The count spans overlapping errands: with two under way it goes 1, 2, 1, 0, and the
            // indicator goes out only at 0.
            void Count(int by) { screen.loadingIndicator.SetVisible((screen.waiting_ += by) > 0); }
            OnlineScreen& screen;
        };
        const Busy busy(isBusy);
        const Wait wait(*this);
        Later<void> done = work();
        co_await done;
    });
}

QString LocalTime(const Date& utc) {
    return ShortestMoment(FromUtc(utc).toLocalTime());
}
