// One client's connection: requests come in one after the other, each is answered before the next is read.
#pragma once

#include "service/front/web_front.h"
#include "service/networks.h"

#include <QTcpSocket>

#include <http_parser.h>
#include <limits>
#include <optional>

class Connection : public QObject {
  public:
    Connection(WebFront& front, quint64 number, QTcpSocket* socket);
    ~Connection() override;

    void Send(const FrontReply& reply);
    void Finish();  // closes after the request that is being answered
    struct Reply {
        qint64 size = 0;
        quint64 number = 0;
    };
    const Reply& reply() const { return reply_; }  // the reply that is being sent
    void Cut();                                    // breaks off the reply, whose memory is needed
    bool IsLate() const { return front_.now_() >= deadline_; }
    quint64 number() const { return number_; }
    const QString& address() const { return networks_.front().name; }
    const std::vector<Network>& networks() const { return networks_; }
    qint64 movedAt() const { return movedAt_; }  // when bytes last came or went

  private:
    static const http_parser_settings& Callbacks();
    void Read();
    void Parse();
    int OnHeaders();
    int OnBody(const char* bytes, size_t size);
    void OnRequest();
    void AskForBody();
    void OnBodyAnswer(const FrontReply& reply);
    void OnWritten();
    void Refuse(WebReply reply);                // replies, then closes the connection
    void Drop(const WebReply& reply);           // reads the body without keeping it, and replies then
    void HandOver(const Admission& admission);  // gives the socket away (WebFront::onUpgrade)
    void Await(int seconds) { deadline_ = front_.now_() + qint64(seconds) * 1000; }
    void ForgetRequest();
    void ForgetReply();

    WebFront& front_;
    const quint64 number_;
    QTcpSocket* socket_;
    const std::vector<Network> networks_;
    static constexpr qint64 kNever = std::numeric_limits<qint64>::max();
    qint64 deadline_ = kNever;
    qint64 movedAt_;
    http_parser parser_;
    QByteArray unread_;  // bytes of the next request that came with the last
    QByteArray head_;    // the request's head as it came: a WebSocket reads it again
    WebRequest request_;
    QByteArray url_;
    bool isValue_ = false;  // the parser is in a header's value, not in its name
    bool isComplete_ = false;
    enum { Reading, Asking, Answering, Sending } state_ = Reading;
    qint64 mostBody_;
    QUuid account_;  // of the client, while it sends a large body
    std::optional<WebReply>
        refusal_;             // is sent once the body has come, since the client hears nothing before
    bool isWaiting_ = false;  // the client asks for leave before it sends the body
    Reply reply_;
    bool mustClose_ = false;  // the connection ends after the reply
};
