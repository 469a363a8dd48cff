#include "boxes.h"

#include "companion.h"
#include "evening_plan.h"
#include "host/clock.h"
#include "host/scenes.h"
#include "i18n/translate.h"
#include "seat.h"
#include "sheet.h"
#include "ui/dialogs.h"

static constexpr float kReadsBox = 2, kAnswersLate = 50;  // seconds

void Boxes::Read() {
    QStringList open;
    for (Dialog* box : Scenes::Root().findChildren<Dialog*>()) {
        if (box->shown()) open << Sheet(box).Everything();
    }
    // Of the slips of news only those that tell that the computer has played for this player
    const QString isPlayed = Translate("notif-played by computer").section("{0}", 0, 0);
    for (const Sheet& news : Sheet::With("notifications").Rows("notifications")) {
        const QString text = news.Read("description_text");
        if (text.startsWith(isPlayed)) open << text;
    }
    for (const QString& text : open) {
        if (!open_.contains(text)) TellTable(kReads, text);
    }
    open_ = open;
}

void Boxes::ExpectToBeAsked() {
    expectsUntil_ = Clock::RealTimeIn(5);
}

bool Boxes::Answer() {
    const Sheet question = Sheet::With("yes_button");
    if (!question) {
        question_.clear();
        if (const Sheet box = Sheet::With("message_Text")) box.Press("close_button");
        if (const Sheet news = Sheet::With("name1")) news.Press("close_button");
        return false;
    }
    const double now = Clock::RealTime();
    const bool isExpected = now < expectsUntil_;
    if (std::exchange(question_, question.Everything()) != question.Everything()) asked_ = now;
    if (now < asked_ + (!isExpected && answer_ == EveningPlan::Late ? kAnswersLate : kReadsBox)) return true;
    const bool isYes = isExpected || answer_ != EveningPlan::No;
    if (!isExpected) answer_ = EveningPlan::Yes;
    TellTable(kDoes, isYes ? "answers yes" : "answers no");
    question.Press(isYes ? "yes_button" : "no_button");
    return true;
}
