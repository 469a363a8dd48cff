// What a client and the service's chat say to each other (line_message.h).
#pragma once

#include <QString>

#include <vector>

class RecordType;

namespace ChatMessages {

// A client says

struct Enter {
    static const RecordType& record();
    QString channel;
};
struct Leave {
    static const RecordType& record();
    QString channel;
};
struct Say {
    static const RecordType& record();
    QString channel;
    QString text;
};
struct Friends {
    static const RecordType& record();
    std::vector<QString> names;  // the client wants to hear whether these are there
};

// and hears

struct Sentence {
    static const RecordType& record();
    QString from;  // set by the service, not by the sender
    QString text;
};
struct Channel {
    static const RecordType& record();
    QString channel;
    std::vector<QString> people;
    std::vector<Sentence> said;  // the last
};
struct People {
    static const RecordType& record();
    QString channel;
    std::vector<QString> came, went;
};
struct Said {
    static const RecordType& record();
    QString channel;
    QString from;
    QString text;
};
struct Friend {
    static const RecordType& record();
    QString name;
    bool online = false;
};
struct Refused {
    static const RecordType& record();
    QString why;  // the key of a text
};

}  // namespace ChatMessages
