/*
 * Searches and changes headers in a plain list, where one shared match by name serves reading,
 * setting and removing, and turns status numbers into words from a fixed table.
 */
#include "online/records/web_message.h"

#include <algorithm>

namespace {

struct Status {
    int number;
    const char* reason;
};
constexpr Status kStatuses[] = {
    {101, "Switching Protocols"},
    {200, "OK"},
    {201, "Created"},
    {202, "Accepted"},
    {204, "No Content"},
    {400, "Bad Request"},
    {401, "Unauthorized"},
    {403, "Forbidden"},
    {404, "Not Found"},
    {405, "Method Not Allowed"},
    {408, "Request Timeout"},
    {409, "Conflict"},
    {413, "Content Too Large"},
    {415, "Unsupported Media Type"},
    {422, "Unprocessable Content"},
    {426, "Upgrade Required"},
    {429, "Too Many Requests"},
    {431, "Request Header Fields Too Large"},
    {500, "Internal Server Error"},
    {501, "Not Implemented"},
    {502, "Bad Gateway"},
    {503, "Service Unavailable"},
    {504, "Gateway Timeout"},
};

auto Named(const char* name) {
    // The lambda keeps the pointer, not a copy of the text, so it must not outlive the name.
    return [name](const auto& header) { return header.first.compare(name, Qt::CaseInsensitive) == 0; };
}

}  // namespace

QByteArray WebHeaders::value(const char* name) const {
    // If a name occurs more than once, the first entry in the list wins.
    const auto found = std::find_if(list.begin(), list.end(), Named(name));
    return found == list.end() ? QByteArray() : found->second;
}
void WebHeaders::set(const char* name, const QByteArray& value) {
    // Drops every entry of that name first, so that exactly one remains; it goes to the end of the
    // list.
    remove(name);
    list.emplace_back(name, value);
}
void WebHeaders::remove(const char* name) {
    std::erase_if(list, Named(name));
}

QByteArray ReasonOf(int status) {
    for (const Status& one : kStatuses) {
        if (one.number == status) return one.reason;
    }
    return {};
}
QByteArray StatusName(int status) {
    // 404 gives "NotFound"; a number outside the table gives an empty name.
    return status == 200 ? "OK" : ReasonOf(status).replace(" ", "");
}
