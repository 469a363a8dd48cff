// Why a request is refused. Thrown by routes, answered as problem details (RFC 7807).
#pragma once

#include "online/records/web_message.h"

struct Problem {
    int status;
    const char* name;  // of the text that the client shows: "username_taken"
};
WebReply ReplyOf(const Problem& problem, const QString& path = "");
