// Names of the properties of rooms and their members.
#pragma once

#include <QJsonObject>

namespace RoomProperties {

// What the list of rooms shows. The host's name and whether there is a password are the service's word.
inline constexpr char SCENARIO[] = "Scn", DESCRIPTION[] = "Desc", GAME_SETTINGS[] = "Sttgs";
inline constexpr char MODS[] = "Mds", MODS_SIGNATURES[] = "MdSg";  // those that change rules, a line each
inline constexpr char CATALOGUES[] = "Ctlg";  // the hash of those that the host's game ships with
inline constexpr char SALT[] = "Slt";         // of its password, or empty
// For members alone
inline constexpr char PASSWORD[] = "Pwd";  // its lock: the next host of the war keeps it
inline constexpr char PLAYERS[] = "Plrs", COUNTRIES[] = "Ctrys", AIS[] = "AIs";  // a nation each
inline constexpr char FIRST[] = "Frst";                                          // the nation that begins
inline constexpr char SCENE[] = "Scene";  // to which the master has led the members
inline constexpr char SINCE[] = "Since";  // when the room was made, by the service's clock
// The number of a war that the host has played before: others may be looking for it. Only they read it, so
// nobody else can call them to a room of his own.
inline constexpr char WAR[] = "War";
// The people who have led a nation in the room's war: by account, each with his `name` and his own `nation`,
// if he has one, or with neither once the host has removed him. The room is always open to the others, also
// to one who `hasSurrendered`, for whom nobody waits.
inline constexpr char PEOPLE[] = "Ppl";
inline constexpr char TURN[] = "Turn";       // of the offered game
inline constexpr char EVENINGS[] = "Evngs";  // of its war, as GameData::evenings
inline constexpr char TURN_OF[] = "TrnOf";   // for whom the battle waits, by account
// Of a member
inline constexpr char NAME[] = "Nm";  // the nation that the member has chosen, or empty
inline constexpr char IS_READY[] = "Rdy";
// For how many minutes the others still wait for a member who touches nothing
inline constexpr char AWAY[] = "Aw";
inline constexpr char REACHED[] = "Rchd";  // how far the member's latest save of the room's war has come

}  // namespace RoomProperties

void Merge(QJsonObject& into, const QJsonObject& changes);  // null takes a property away
