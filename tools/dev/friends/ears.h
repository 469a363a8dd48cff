// Hears what the table (table.h) says to a program that it has started, a line at a time.
#pragma once

#include <QByteArray>
#include <QSocketNotifier>

#include <functional>
#include <unistd.h>

class Ears {
  public:
    explicit Ears(const std::function<void(const QByteArray& line)>& hear) {
        QObject::connect(&input_, &QSocketNotifier::activated, [this, hear] {
            char words[4096];
            const auto size = read(0, words, sizeof words);
            if (size <= 0) return input_.setEnabled(false);
            heard_.append(words, size);
            for (qsizetype end; (end = heard_.indexOf('\n')) >= 0; heard_.remove(0, end + 1))
                hear(heard_.left(end));
        });
    }

  private:
    QSocketNotifier input_{0, QSocketNotifier::Read};
    QByteArray heard_;
};
