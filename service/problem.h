// Why a request is refused. Thrown by routes, answered as problem details (RFC 7807).
#pragma once

struct Problem {
    int status;
    const char* name;  // of the text that the client shows: "username_taken"
};
