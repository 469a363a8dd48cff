// Doors through which a lower room calls a higher one. Each port is one function that a higher room may
// install; until then a call does nothing and gives the port's default. A PortRecorder hears every call, so
// that a test can read what was called in which order.
#pragma once

#include <QString>
#include <QStringList>

#include <functional>
#include <type_traits>
#include <utility>
#include <vector>

// How an argument looks in a recorder's lines. Records add an overload beside themselves.
inline QString PortText(const QString& text) {
    return '"' + text + '"';
}
inline QString PortText(bool flag) {
    return flag ? QStringLiteral("true") : QStringLiteral("false");
}
template <typename T>
QString PortText(const T& value) {
    if constexpr (std::is_enum_v<T>) {
        return QString::number(static_cast<long long>(value));
    } else if constexpr (std::is_arithmetic_v<T>) {
        return QString::number(value);
    } else if constexpr (std::is_convertible_v<const T&, const QString&>) {
        return PortText(static_cast<const QString&>(value));
    } else {
        return QStringLiteral("…");
    }
}

// Hears the calls of all ports while it lives.
class PortRecorder {
  public:
    PortRecorder() : outer_(std::exchange(current(), this)) {}
    ~PortRecorder() { current() = outer_; }
    PortRecorder(const PortRecorder&) = delete;
    PortRecorder& operator=(const PortRecorder&) = delete;

    const QStringList& calls() const { return calls_; }  // such as: Dialogs::ShowMessage("No money", 2)
    QStringList take() { return std::exchange(calls_, {}); }

    static PortRecorder*& current() {
        static PortRecorder* recorder = nullptr;
        return recorder;
    }
    void hear(const QString& call) { calls_ << call; }

  private:
    PortRecorder* outer_;
    QStringList calls_;
};

template <typename Signature>
class Port;

template <typename R, typename... Arguments>
class Port<R(Arguments...)> {
  public:
    using Function = std::function<R(Arguments...)>;

    explicit Port(const char* name, Function otherwise = {})
        : name_(name), otherwise_(std::move(otherwise)) {}
    Port(const Port&) = delete;
    Port& operator=(const Port&) = delete;

    // An empty function restores the default.
    void install(Function function) { installed_ = std::move(function); }

    R operator()(Arguments... arguments) const {
        if (auto* recorder = PortRecorder::current()) {
            recorder->hear(QString::fromUtf8(name_) + '(' + QStringList{PortText(arguments)...}.join(", ") +
                           ')');
        }
        const Function& function = installed_ ? installed_ : otherwise_;
        if (function) return function(std::forward<Arguments>(arguments)...);
        if constexpr (!std::is_void_v<R>) return R{};
    }

  private:
    const char* name_;
    Function otherwise_;
    Function installed_;
};

// The functions that one object installs; the ports have their defaults again when it goes. An object that is
// deleted after the next scene has installed its own functions must call End before; components do so by
// themselves.
class PortInstallations {
  public:
    PortInstallations() = default;
    ~PortInstallations() { End(); }
    PortInstallations(const PortInstallations&) = delete;
    PortInstallations& operator=(const PortInstallations&) = delete;

    template <typename Signature>
    void Install(Port<Signature>& port, typename Port<Signature>::Function function) {
        port.install(std::move(function));
        restore_.push_back([&port] { port.install({}); });
    }
    void End() {
        for (const auto& restore : std::exchange(restore_, {})) restore();
    }

  private:
    std::vector<std::function<void()>> restore_;
};
