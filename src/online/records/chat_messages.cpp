/*
 * Describes the chat's messages as records, each with a lower-case name and its keys, in a static
 * that is built on the first call. Client and service have to agree on the keys, so a change here
 * concerns both.
 */
#include "online/records/chat_messages.h"

#include "core/persistence/record.h"

namespace ChatMessages {

const RecordType& Enter::record() {
    static const RecordType type =
        RecordType::of<Enter>("enter", RecordType::Structure, {Field("channel", &Enter::channel)});
    return type;
}

const RecordType& Leave::record() {
    static const RecordType type =
        RecordType::of<Leave>("leave", RecordType::Structure, {Field("channel", &Leave::channel)});
    return type;
}

// Has no "from": the service adds the speaker when it passes the text on as Said.
const RecordType& Say::record() {
    static const RecordType type = RecordType::of<Say>(
        "say", RecordType::Structure, {Field("channel", &Say::channel), Field("text", &Say::text)});
    return type;
}

const RecordType& Friends::record() {
    static const RecordType type =
        RecordType::of<Friends>("friends", RecordType::Structure, {Field("names", &Friends::names)});
    return type;
}

// Lies within Channel::said, where the channel is already known; Said comes alone and has to name
// it.
const RecordType& Sentence::record() {
    static const RecordType type = RecordType::of<Sentence>(
        "sentence", RecordType::Structure, {Field("from", &Sentence::from), Field("text", &Sentence::text)});
    return type;
}

// Gives the whole list of people at once, while People below gives just the changes to it.
const RecordType& Channel::record() {
    static const RecordType type =
        RecordType::of<Channel>("channel", RecordType::Structure,
                                {Field("channel", &Channel::channel), Field("people", &Channel::people),
                                 Field("said", &Channel::said)});
    return type;
}

const RecordType& People::record() {
    static const RecordType type = RecordType::of<People>(
        "people", RecordType::Structure,
        {Field("channel", &People::channel), Field("came", &People::came), Field("went", &People::went)});
    return type;
}

const RecordType& Said::record() {
    static const RecordType type = RecordType::of<Said>(
        "said", RecordType::Structure,
        {Field("channel", &Said::channel), Field("from", &Said::from), Field("text", &Said::text)});
    return type;
}

// Tells of one name only, though Friends asks about many in one message.
const RecordType& Friend::record() {
    static const RecordType type = RecordType::of<Friend>(
        "friend", RecordType::Structure, {Field("name", &Friend::name), Field("online", &Friend::online)});
    return type;
}

const RecordType& Refused::record() {
    static const RecordType type =
        RecordType::of<Refused>("refused", RecordType::Structure, {Field("why", &Refused::why)});
    return type;
}

}  // namespace ChatMessages
