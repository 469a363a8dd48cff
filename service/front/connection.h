// One client's connection: requests come in one after the other, each is answered before the next is read.
#pragma once

#include "service/front/web_front.h"

#include <QDeadlineTimer>
#include <QTcpSocket>

#include <http_parser.h>

class Connection : public QObject {
  public:
    Connection(WebFront& front, quint64 number, QTcpSocket* socket);
    ~Connection() override;

    void Send(const WebReply& reply);
    bool IsLate() const { return deadline_.hasExpired(); }
    quint64 number() const { return number_; }
    const QString& address() const { return address_; }

  private:
    static const http_parser_settings& Callbacks();
    void Read();
    void Parse();
    int OnHeaders();
    int OnBody(const char* bytes, size_t size);
    void OnRequest();
    void OnWritten();
    void Refuse(int status, const char* name);  // and close
    void HandOver(const WebReply& reply);       // to whoever talks by WebSocket
    void Await(int seconds) { deadline_.setRemainingTime(qint64(seconds) * 1000); }
    void ForgetRequest();

    WebFront& front_;
    const quint64 number_;
    QTcpSocket* socket_;
    const QString address_;
    QDeadlineTimer deadline_;
    http_parser parser_;
    QByteArray unread_;  // that came with the request before
    QByteArray head_;    // as it came: a WebSocket begins with reading it again
    WebRequest request_;
    QByteArray url_;
    bool isValue_ = false;  // of a header, not its name
    enum { Reading, Answering, Sending } state_ = Reading;
    bool isTooLarge_ = false;  // its body is read and dropped, so that the client hears the reply
    bool mustClose_ = false;   // after the reply
};
