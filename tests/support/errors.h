// Fails the test when the program logs an error: one that a callback lets out ends only that call, and would
// go unnoticed otherwise.
#pragma once

#include "base/log.h"

#include <QStringList>

#include <gtest/gtest.h>

class ErrorWatch {
  public:
    // What the test does on purpose, by words of its line.
    void Expect(const QString& words) { expected_ << words; }

  private:
    QStringList expected_;
    Log::Listener listener_{[this](Log::Level level, const QString& text) {
        const auto isIn = [&](const QString& words) { return text.contains(words); };
        if (level != Log::Level::Error || std::any_of(expected_.begin(), expected_.end(), isIn)) return;
        ADD_FAILURE() << "an error was logged: " << text.toStdString();
    }};
};
