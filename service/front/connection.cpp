/*
 * Carries one client through reading, answering and sending, as state_ tells. Bytes go from Read
 * through Parse to http_parser, whose callbacks fill request_ and pause the parser at a complete
 * request or at a body that needs leave. OnRequest or AskForBody then queues a job with the front.
 * Its reply comes back through Send, and OnWritten follows it until the bytes are gone and reading
 * starts again. What a connection takes from the front's counts of bodies and replies it gives
 * back through ForgetRequest and ForgetReply, or passes on with the job.
 */
#include "service/front/connection.h"

#include "online/records/bytes_behind.h"
#include "service/problem.h"

#include <QDateTime>
#include <QLocale>

namespace {

constexpr qsizetype kChunk = 64 * 1024;
constexpr char kContinue[] = "HTTP/1.1 100 Continue\r\n\r\n";

Connection& Of(http_parser* parser) {
    return *static_cast<Connection*>(parser->data);
}

// Every reply tells the time: clients reckon by it when their login ends.
const QByteArray& DateLine() {
    // The line is formatted again only when the second has changed. It is kept without a lock, so
    // this is for the thread of the sockets alone.
    static QByteArray line;
    static qint64 second = 0;
    const qint64 now = QDateTime::currentSecsSinceEpoch();
    if (std::exchange(second, now) != now) {
        const QDateTime time = QDateTime::fromSecsSinceEpoch(now).toUTC();
        line = "Date: " + QLocale::c().toString(time, "ddd, dd MMM yyyy hh:mm:ss").toLatin1() + " GMT\r\n";
    }
    return line;
}

}  // namespace

Connection::Connection(WebFront& front, quint64 number, QTcpSocket* socket)
    : QObject(&front),
      front_(front),
      number_(number),
      socket_(socket),
      networks_(NetworksAround(HomeOf(socket->peerAddress()))),
      movedAt_(front.now_()),
      mostBody_(front.limits_.smallBody) {
    http_parser_init(&parser_, HTTP_REQUEST);
    parser_.data = this;
    socket_->setParent(this);
    // At most 256 KB wait here unread. Nothing is read while a request is being answered, so a
    // client that sends on is held back by the system.
    socket_->setReadBufferSize(4 * kChunk);
    socket_->setSocketOption(QAbstractSocket::LowDelayOption, 1);
    // A client makes progress whenever the system takes bytes for it. With a larger buffer that happens so
    // seldom that a slow reader seems to stand still.
    socket_->setSocketOption(QAbstractSocket::SendBufferSizeSocketOption, front.limits_.piece);
    connect(socket_, &QTcpSocket::readyRead, this, &Connection::Read);
    if (auto* tls = qobject_cast<QSslSocket*>(socket_)) {
        connect(tls, &QSslSocket::encryptedBytesWritten, this, &Connection::OnWritten);
    } else {
        connect(socket_, &QTcpSocket::bytesWritten, this, &Connection::OnWritten);
    }
    connect(socket_, &QTcpSocket::disconnected, this, [this] { front_.Close(*this); });
    Await(front_.limits_.seconds);
}

Connection::~Connection() {
    ForgetRequest();
    ForgetReply();
}

const http_parser_settings& Connection::Callbacks() {
    static const http_parser_settings callbacks = [] {
        http_parser_settings on;
        http_parser_settings_init(&on);
        on.on_url = [](http_parser* parser, const char* text, size_t size) {
            Of(parser).url_.append(text, qsizetype(size));
            return 0;
        };
        on.on_header_field = [](http_parser* parser, const char* text, size_t size) {
            if (QByteArrayView(text, qsizetype(size)).contains(' '))
                return 1;  // proxies disagree on what a space in a name means
            Connection& self = Of(parser);
            auto& headers = self.request_.headers.list;
            // A name may come in several parts. Only a part that follows a value, or the very
            // first, opens a new entry: "Ho" and "st" become one "Host".
            if (std::exchange(self.isValue_, false) || headers.empty()) headers.emplace_back();
            headers.back().first.append(text, qsizetype(size));
            return 0;
        };
        on.on_header_value = [](http_parser* parser, const char* text, size_t size) {
            Connection& self = Of(parser);
            self.isValue_ = true;
            self.request_.headers.list.back().second.append(text, qsizetype(size));
            return 0;
        };
        on.on_headers_complete = [](http_parser* parser) { return Of(parser).OnHeaders(); };
        on.on_body = [](http_parser* parser, const char* bytes, size_t size) {
            return Of(parser).OnBody(bytes, size);
        };
        on.on_message_complete = [](http_parser* parser) {
            Of(parser).isComplete_ = true;
            http_parser_pause(parser, 1);  // what follows is another request
            return 0;
        };
        return on;
    }();
    return callbacks;
}

void Connection::Read() {
    movedAt_ = front_.now_();
    while (state_ == Reading && socket_ && (socket_->bytesAvailable() > 0 || !unread_.isEmpty())) {
        // Only the first bytes of a request set this deadline. Later bytes of the head don't move
        // it, so a head that trickles in still has to be complete after `seconds`.
        if (head_.isEmpty() && url_.isEmpty()) Await(front_.limits_.seconds);  // another request begins
        if (unread_.isEmpty()) unread_ = socket_->read(kChunk);
        Parse();
    }
}

void Connection::Parse() {
    const QByteArray bytes = std::exchange(unread_, {});
    // Gathers the raw head until OnHeaders clears it. From then on url_ is filled and head_ is
    // empty, so the bytes of a body aren't kept twice.
    if (url_.isEmpty() || !head_.isEmpty()) head_ += bytes;
    const size_t parsed =
        http_parser_execute(&parser_, &Callbacks(), bytes.constData(), size_t(bytes.size()));
    if (state_ != Reading) return;  // refused on the way
    switch (HTTP_PARSER_ERRNO(&parser_)) {
        case HPE_OK:
            return;
        case HPE_PAUSED:
            http_parser_pause(&parser_, 0);
            // The parser stopped inside these bytes. The rest is parsed before anything newer is
            // taken from the socket.
            unread_ = bytes.mid(qsizetype(parsed));
            isComplete_ ? OnRequest() : AskForBody();
            return;
        case HPE_HEADER_OVERFLOW:
            Refuse(ReplyOf({431, "invalid_request"}));
            return;
        default:
            Refuse(ReplyOf({400, "invalid_request"}));
    }
}

int Connection::OnHeaders() {
    constexpr int kGoOn = 0, kStop = -1;
    const uint64_t size = parser_.content_length;
    // http_parser leaves the largest value in content_length when the request names no size, as
    // with a chunked body.
    const bool isKnown = size != std::numeric_limits<uint64_t>::max();
    const auto most = uint64_t(front_.limits_.body);
    request_.method = http_method_str(http_method(parser_.method));
    request_.path = QString::fromLatin1(url_);
    isWaiting_ = request_.headers.value("Expect").compare("100-continue", Qt::CaseInsensitive) == 0;
    request_.headers.remove("Expect");
    if (!parser_.upgrade) head_.clear();
    if (isKnown && size > most) {
        refusal_ = ReplyOf({413, "game_data_too_large"});
        // With a limit of 12 MB, a body of up to 48 MB is still read and thrown away, so that the
        // client gets to the reply. A larger one, or one that the client holds back until it has
        // leave, is refused at once.
        if (!isWaiting_ && size <= 4 * most) return kGoOn;
        Refuse(*refusal_);
        return kStop;
    }
    if (isKnown && size > uint64_t(mostBody_)) {
        // isComplete_ is still false, so this pause leads Parse to AskForBody and not to
        // OnRequest.
        http_parser_pause(&parser_, 1);  // until the service has decided on the body
    } else if (std::exchange(isWaiting_, false)) {
        socket_->write(kContinue);
    }
    return kGoOn;
}

int Connection::OnBody(const char* bytes, size_t size) {
    head_.clear();  // no WebSocket begins with a body
    if (refusal_) return 0;
    const auto pieces = [this] { return request_.body.size() / front_.limits_.piece; };
    // With pieces of 256 KB, a body that grows from 250 to 300 KB goes from 0 to 1 and earns more
    // time. From 300 to 310 KB it stays at 1 and earns none.
    const qsizetype before = pieces();
    request_.body.append(bytes, qsizetype(size));
    front_.bodies_ += qint64(size);
    // Once half of the memory is taken, nobody gets more time: some clients are slow on purpose.
    const bool hasTime = !account_.isNull() && front_.bodies_ < front_.limits_.allBodies / 2;
    if (hasTime && pieces() > before) Await(front_.limits_.seconds);
    const bool isTooLarge = request_.body.size() > mostBody_;
    if (account_.isNull()) {
        if (isTooLarge) http_parser_pause(&parser_, 1);  // the body came without its size
    } else if (isTooLarge) {
        Drop(ReplyOf({413, "game_data_too_large"}));
    } else if (front_.bodies_ > front_.limits_.allBodies) {
        Drop(ReplyOf({429, "too_many_requests"}));
    }
    return 0;
}

// Memory and the account's place are given back at once, though the client may go on sending.
// While refusal_ is set, OnBody ignores what comes, and OnRequest sends the refusal at the end.
void Connection::Drop(const WebReply& reply) {
    refusal_ = reply;
    front_.ForgetBody(std::exchange(account_, {}), request_.body.size());
    request_.body.clear();
}

// Asks whether the client may send its large body, before that fills the memory.
void Connection::AskForBody() {
    // The question has no body. What has already come of a body without a stated size stays in
    // request_.
    WebRequest question{request_.method, request_.path, request_.headers, {}};
    question.headers.set("Expect", "100-continue");
    state_ = Asking;
    deadline_ = kNever;
    front_.Queue({number_, std::move(question), address()});
}

void Connection::OnBodyAnswer(const FrontReply& reply) {
    state_ = Reading;
    Await(front_.limits_.seconds);
    if (reply.status != 100) {
        Drop(reply);
    } else if (!front_.AdmitBody(reply.admission.account)) {
        Drop(ReplyOf({429, "too_many_requests"}));
    } else {
        account_ = reply.admission.account;
        mostBody_ = std::min(front_.limits_.body, reply.admission.mostBody);
    }
    if (std::exchange(isWaiting_, false)) {
        // This client hasn't been told to send its body, so there is nothing to read away before
        // the refusal.
        if (refusal_) return Refuse(*refusal_);
        socket_->write(kContinue);
    }
    // Bytes that came during the question wait in unread_ or in the socket, and no further signal
    // need come for them.
    Read();
}

void Connection::ForgetRequest() {
    front_.ForgetBody(std::exchange(account_, {}), request_.body.size());
    request_ = {};
    refusal_.reset();
    mostBody_ = front_.limits_.smallBody;
    url_.clear();
    head_.clear();
    isValue_ = isComplete_ = false;
}

void Connection::OnRequest() {
    mustClose_ |= !http_should_keep_alive(&parser_);
    if (refusal_) return Refuse(*refusal_);
    state_ = Answering;
    deadline_ = kNever;
    const QByteArray head = parser_.upgrade ? head_ : QByteArray();
    // The body leaves with request_ and the place with account_, so ForgetRequest finds nothing to
    // give back here. The front does that once the job is answered.
    front_.Queue({number_, std::exchange(request_, {}), address(), std::exchange(account_, {})});
    ForgetRequest();
    head_ = head;
}

void Connection::ForgetReply() {
    // The reply is emptied in the same step, so a second call, as by the destructor after Cut,
    // subtracts 0.
    front_.replies_ -= std::exchange(reply_, {}).size;
}

void Connection::Cut() {
    ForgetReply();
    socket_->abort();
}

void Connection::Finish() {
    mustClose_ = true;
    if (state_ == Reading || state_ == Asking) front_.Close(*this);
}

void Connection::HandOver(const Admission& admission) {
    QTcpSocket* socket = std::exchange(socket_, nullptr);
    socket->disconnect(this);
    socket->setParent(nullptr);
    socket->setReadBufferSize(0);
    // ungetChar puts a byte in front of those that wait, so the head goes back from its end: for
    // "GET" first T, then E, then G.
    for (qsizetype i = head_.size(); i-- > 0;) socket->ungetChar(head_[i]);
    front_.onUpgrade(socket, admission);
    front_.Close(*this);
}

// Takes its own copy of the reply, because ForgetRequest resets refusal_, where the reply may come
// from.
void Connection::Refuse(WebReply reply) {
    mustClose_ = true;
    ForgetRequest();
    unread_.clear();
    Send(reply);
}

void Connection::Send(const FrontReply& reply) {
    if (!socket_) return;
    // This reply only decides on the body. The client gets its answer when the whole request has
    // been read.
    if (state_ == Asking) return OnBodyAnswer(reply);
    if (reply.status == 101 && front_.onUpgrade) {
        HandOver(reply.admission);
        return;
    }
    state_ = Sending;
    reply_ = {reply.body.size(), ++front_.lastReply_};
    front_.replies_ += reply_.size;
    head_.clear();
    const bool hasBody = reply.status != 204;
    QByteArray text =
        "HTTP/1.1 " + QByteArray::number(reply.status) + ' ' + ReasonOf(reply.status) + "\r\n" + DateLine();
    for (const auto& [name, value] : reply.headers.list) text += name + ": " + value + "\r\n";
    if (hasBody) text += "Content-Length: " + QByteArray::number(reply.body.size()) + "\r\n";
    if (mustClose_) text += "Connection: close\r\n";
    text += "\r\n";
    // A small body leaves in one write with its head. A larger one is written separately, which
    // spares a joined copy.
    if (hasBody && reply.body.size() <= kChunk) text += reply.body;
    socket_->write(text);
    if (hasBody && reply.body.size() > kChunk) socket_->write(reply.body);
    socket_->flush();
    OnWritten();
    // Comes after OnWritten, so that a reply that has gone out at once no longer counts against
    // the limit.
    front_.MakeRoomForReplies();
}

void Connection::OnWritten() {
    if (state_ != Sending) return;
    movedAt_ = front_.now_();
    Await(front_.limits_.seconds);  // the client reads on
    if (BytesBehind(*socket_) > 0) return;
    ForgetReply();
    if (mustClose_) {
        // state_ stays Sending, so no further request is read. If the client doesn't let the
        // connection end, the deadline set above does.
        socket_->disconnectFromHost();
        return;
    }
    state_ = Reading;
    Await(front_.limits_.idleSeconds);
    Read();
}
