/*
 * Keeps the tasks noted for later and the number of the last question. A guest's Ask raises the
 * number, the master takes it over in HearQuestion and gives it back through Answer, and
 * HearAnswer compares it.
 */
#include "calls/masters_events.h"

#include "core/of_battle.h"
#include "ports/peers.h"

#include <QJsonArray>

#include <utility>

using Peers::MastersEvents;

static OfBattle<MastersEvents> theMastersEvents;

MastersEvents& MastersEvents::now() {
    return *theMastersEvents;
}

bool MastersEvents::areRunHere() const {
    return isAlone_ || !IsRealtimeMultiplayer() || IsMasterClient();
}

void MastersEvents::Note(const Task& task) {
    noted_.push_back(task);
}

std::vector<MastersEvents::Task> MastersEvents::TakeNoted() {
    // Leaves an empty list behind, so tasks noted while these are carried out wait for the next
    // call.
    return std::exchange(noted_, {});
}

void MastersEvents::GoOnAlone() {
    isAlone_ = true;
}

void MastersEvents::BeginTurn() {
    noted_.clear();
    // The number itself isn't reset, so a late answer can't match a newer question.
    isAsked_ = false;
}

int32_t MastersEvents::Ask() {
    isAsked_ = true;
    return ++question_;
}

void MastersEvents::HearQuestion(int32_t question) {
    question_ = question;
    isAsked_ = true;
}

int32_t MastersEvents::Answer() {
    isAsked_ = false;
    return question_;
}

void MastersEvents::HearAnswer(int32_t question) {
    noted_.clear();
    // After questions 4 and 5, an answer to 4 leaves the guest waiting; only 5 ends it.
    isAsked_ &= question != question_;
}

QJsonObject MastersEvents::Write() const {
    QJsonArray tasks;
    for (const Task& task : noted_)
        tasks.append(QJsonArray{int(task.kind), task.event, task.nation.text(), task.loser.text()});
    return {{"tasks", tasks}, {"question", question_}, {"isAsked", isAsked_}};
}

void MastersEvents::Read(const QJsonObject& written) {
    noted_.clear();
    for (const QJsonValue& task : written["tasks"].toArray())
        noted_.push_back(
            {Task::Kind(task[0].toInt()), task[1].toInt(), task[2].toString(), task[3].toString()});
    question_ = written["question"].toInt();
    isAsked_ = written["isAsked"].toBool();
}
