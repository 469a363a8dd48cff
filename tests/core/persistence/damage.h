// Damages good bytes at random, to see what readers make of them. A longer search:
//
//     test_core --gtest_filter='*Damage*' --gtest_shuffle --gtest_repeat=10000
#pragma once

#include <QByteArray>

#include <gtest/gtest.h>
#include <random>

class Damage {
  public:
    unsigned throwDice(qsizetype sides) { return dice_() % unsigned(sides); }

    QByteArray to(QByteArray bytes) {
        for (unsigned changes = 1 + throwDice(4); changes && bytes.size() > 8; --changes) change(bytes);
        return bytes;
    }

  private:
    void change(QByteArray& bytes) {
        const qsizetype at = throwDice(bytes.size() - 4);
        switch (throwDice(6)) {
            case 0:
                bytes[at] = char(throwDice(256));
                break;
            case 1:
                bytes[at] = char(bytes[at] ^ 1 << throwDice(8));
                break;
            case 2:  // a small number, behind the mark of a reference when there is one: another object
                bytes.replace(bytes.indexOf('\x09', at) + 1, 4,
                              QByteArray{1, char(throwDice(256))} + char(throwDice(4)) + QByteArray(2, '\0'));
                break;
            case 3:
                bytes.remove(at, throwDice(20));
                break;
            case 4:
                bytes.insert(at, bytes.mid(throwDice(bytes.size()), throwDice(40)));
                break;
            default:
                bytes.replace(at, 4, QByteArray(4, throwDice(2) ? '\x7F' : '\xFF'));
        }
    }

    // The same each time unless the tests are shuffled.
    std::mt19937 dice_{unsigned(testing::UnitTest::GetInstance()->random_seed())};
};
