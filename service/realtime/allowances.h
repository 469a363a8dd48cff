// A token bucket for each account, shared by all of its lines: so much at once, and so much more each second.
#pragma once

#include <QUuid>

#include <algorithm>
#include <map>

class Allowances {
  public:
    Allowances(double atOnce, double aSecond) : atOnce_(atOnce), aSecond_(aSecond) {}

    // False when the account hasn't that much left; it keeps what it has then. Time is in milliseconds.
    bool Spend(const QUuid& account, double amount, qint64 now) {
        Purse& purse = purses_.try_emplace(account, Purse{atOnce_, now}).first->second;
        purse.left = LeftIn(purse, now);
        purse.at = now;
        if (purse.left < amount) return false;
        purse.left -= amount;
        return true;
    }
    void ForgetUntouched(qint64 now) {
        std::erase_if(purses_, [&](const auto& entry) { return LeftIn(entry.second, now) >= atOnce_; });
    }

  private:
    struct Purse {
        double left;
        qint64 at;
    };
    double LeftIn(const Purse& purse, qint64 now) const {
        return std::min(atOnce_, purse.left + aSecond_ * double(now - purse.at) / 1000);
    }

    const double atOnce_, aSecond_;
    std::map<QUuid, Purse> purses_;
};
