// The latest calls of a room's battle, in their one order, for members who have missed some.
#pragma once

#include "online/records/room_bytes.h"
#include "service/realtime/link.h"

#include <deque>
#include <ranges>

class KeptCalls {
  public:
    struct Call {
        int member = 0, device = 0;
        QByteArray message;

        qsizetype cost() const { return message.size() + 100; }
        void Tell(int number, Link& to) const {
            QByteArray copy = message;
            if (member == number && device == to.device) SentFrom::MarkAsOwn(copy);
            to.SendBytes(copy);
        }
    };

    uint32_t count() const { return count_; }  // all calls of the battle, kept or not
    qsizetype cost() const { return cost_; }

    uint32_t NextNumber() { return ++count_; }
    void Keep(Call call) {
        cost_ += call.cost();
        calls_.push_back(std::move(call));
    }
    // Drops the oldest calls until the others cost no more than `most`.
    void Forget(qsizetype most) {
        while (cost_ > most) {
            cost_ -= calls_.front().cost();
            calls_.pop_front();
        }
    }

    // How many calls came after the one of that number. None if they aren't all kept, or there is no such
    // call.
    std::optional<qsizetype> CountSince(uint32_t heard) const {
        const qsizetype missed = qsizetype(count_) - heard;
        return missed >= 0 && missed <= std::ssize(calls_) ? std::optional(missed) : std::nullopt;
    }
    auto Last(qsizetype count) const { return std::ranges::subrange(calls_.end() - count, calls_.end()); }

  private:
    std::deque<Call> calls_;
    qsizetype cost_ = 0;
    uint32_t count_ = 0;
};
