// The program's log. Lines go to standard error and to whoever listens; a listener in a test reads what was
// said.
#pragma once

#include <QString>

#include <exception>
#include <functional>

namespace Log {

enum class Level { Debug, Info, Warning, Error };

void Write(Level level, const QString& text);
inline void Debug(const QString& text) {
    Write(Level::Debug, text);
}
inline void Info(const QString& text) {
    Write(Level::Info, text);
}
inline void Warning(const QString& text) {
    Write(Level::Warning, text);
}
inline void Error(const QString& text) {
    Write(Level::Error, text);
}

void SetThreshold(Level lowest);  // Info unless set

// Runs one step of the program. An error that the step lets out ends only that step and is written down.
template <typename Step>
bool Guard(const char* name, Step&& step) {
    try {
        step();
        return true;
    } catch (const std::exception& error) {
        Error(QString("%1 ended early: %2").arg(name, error.what()));
        return false;
    }
}

// Hears every line, those under the threshold too, while it lives.
class Listener {
  public:
    explicit Listener(std::function<void(Level, const QString&)> hear);
    ~Listener();
    Listener(const Listener&) = delete;
    Listener& operator=(const Listener&) = delete;

  private:
    int id_;
};

}  // namespace Log
