// A measurement of `./dev bench`. Define one as a static in a file of its own; the command finds it:
//
//     const Measurement kPaths("paths", "searches on the large map", [](Report& report) {
//         report.time("one path", 1, [&] { FindPath(...); });  // aim: 1 ms
//     });
#pragma once

#include <QString>

#include <functional>
#include <vector>

class Report {
  public:
    // Calls `run` several times and prints the median in milliseconds, with the aim when there is one.
    double time(const QString& what, double aim, const std::function<void()>& run);
    void value(const QString& what, double value, const char* unit, double aim = 0);
    static double memory();                                    // megabytes that this process holds
    static double ownMemory(const QString& process = "self");  // the same without files that programs share
    int missed() const { return missed_; }                     // how many measurements missed their aims

  private:
    int missed_ = 0;
};

struct Measurement {
    using Run = void (*)(Report& report);

    Measurement(const char* name, const char* what, Run run) : name(name), what(what), run(run) {
        all().push_back(this);
    }

    const char* name;
    const char* what;
    Run run;

    static std::vector<const Measurement*>& all() {
        static std::vector<const Measurement*> measurements;
        return measurements;
    }
};
