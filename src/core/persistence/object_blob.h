// Object graphs as bytes: the one format of saves, settings, catalogues and messages between peers.
//
// Every failure is a StoredDataError; the caller keeps what it had.
//
//     const QByteArray bytes = Utils::ConvertObjectToByteArray(Boxed::borrow(GameData::Instance()));
//     const auto game = Utils::ConvertByteArrayToObject(bytes).to<std::shared_ptr<GameData>>();
//
//     Utils::ConvertObjectToByteArray(ArgumentList{unit, true, player->Name, int16_t(3)});
//     const auto args = Utils::ConvertByteArrayToObject(bytes).to<ArgumentList>();
//     if (args.size() == 4) Play(args[0].to<std::shared_ptr<Unit>>(), args[1].to<bool>());
#pragma once

#include "core/persistence/boxed.h"

#include <QByteArray>

namespace Utils {

// Compressed; reads plain streams as well.
QByteArray ConvertObjectToByteArray(const Boxed& object);
Boxed ConvertByteArrayToObject(const QByteArray& bytes);

// Plain streams: settings, catalogues, data stores of mods.
QByteArray ObjectToBlob(const Boxed& object);
Boxed BlobToObject(const QByteArray& bytes);

QByteArray Compress(const QByteArray& bytes);
QByteArray Decompress(const QByteArray& bytes);
// For files. The sum follows the end of the compressed stream, where other readers no longer look.
QByteArray WithCheckSum(const QByteArray& compressed);
void RefuseDamage(const QByteArray& bytes);  // throws if there is a sum and it is wrong

}  // namespace Utils
