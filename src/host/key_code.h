// Keys and mouse buttons by the numbers that settings files hold. Printable keys have the number of the
// character that they give; letters that only some alphabets have, such as ö, come after kOtherLetters.
#pragma once

#include <QString>

#include <cstdint>

// clang-format off
#define KEY_CODES(X)                                                                                       \
    X(None, 0) X(Backspace, 8) X(Tab, 9) X(Clear, 12) X(Return, 13) X(Pause, 19) X(Escape, 27)             \
    X(Space, 32) X(Exclaim, 33) X(DoubleQuote, 34) X(Hash, 35) X(Dollar, 36) X(Percent, 37)                \
    X(Ampersand, 38) X(Quote, 39) X(LeftParen, 40) X(RightParen, 41) X(Asterisk, 42) X(Plus, 43)           \
    X(Comma, 44) X(Minus, 45) X(Period, 46) X(Slash, 47) X(Alpha0, 48) X(Alpha1, 49) X(Alpha2, 50)         \
    X(Alpha3, 51) X(Alpha4, 52) X(Alpha5, 53) X(Alpha6, 54) X(Alpha7, 55) X(Alpha8, 56) X(Alpha9, 57)      \
    X(Colon, 58) X(Semicolon, 59) X(Less, 60) X(Equals, 61) X(Greater, 62) X(Question, 63) X(At, 64)       \
    X(LeftBracket, 91) X(Backslash, 92) X(RightBracket, 93) X(Caret, 94) X(Underscore, 95)                 \
    X(BackQuote, 96) X(A, 97) X(B, 98) X(C, 99) X(D, 100) X(E, 101) X(F, 102) X(G, 103) X(H, 104)          \
    X(I, 105) X(J, 106) X(K, 107) X(L, 108) X(M, 109) X(N, 110) X(O, 111) X(P, 112) X(Q, 113) X(R, 114)    \
    X(S, 115) X(T, 116) X(U, 117) X(V, 118) X(W, 119) X(X, 120) X(Y, 121) X(Z, 122)                        \
    X(LeftCurlyBracket, 123) X(Pipe, 124) X(RightCurlyBracket, 125) X(Tilde, 126) X(Delete, 127)           \
    X(Keypad0, 256) X(Keypad1, 257) X(Keypad2, 258) X(Keypad3, 259) X(Keypad4, 260) X(Keypad5, 261)        \
    X(Keypad6, 262) X(Keypad7, 263) X(Keypad8, 264) X(Keypad9, 265) X(KeypadPeriod, 266)                   \
    X(KeypadDivide, 267) X(KeypadMultiply, 268) X(KeypadMinus, 269) X(KeypadPlus, 270) X(KeypadEnter, 271) \
    X(KeypadEquals, 272) X(UpArrow, 273) X(DownArrow, 274) X(RightArrow, 275) X(LeftArrow, 276)            \
    X(Insert, 277) X(Home, 278) X(End, 279) X(PageUp, 280) X(PageDown, 281) X(F1, 282) X(F2, 283)          \
    X(F3, 284) X(F4, 285) X(F5, 286) X(F6, 287) X(F7, 288) X(F8, 289) X(F9, 290) X(F10, 291) X(F11, 292)   \
    X(F12, 293) X(F13, 294) X(F14, 295) X(F15, 296) X(Numlock, 300) X(CapsLock, 301) X(ScrollLock, 302)    \
    X(RightShift, 303) X(LeftShift, 304) X(RightControl, 305) X(LeftControl, 306) X(RightAlt, 307)         \
    X(LeftAlt, 308) X(RightMeta, 309) X(LeftMeta, 310) X(AltGr, 313) X(Help, 315) X(Print, 316)            \
    X(SysReq, 317) X(Break, 318) X(Menu, 319) X(Mouse0, 323) X(Mouse1, 324) X(Mouse2, 325) X(Mouse3, 326)  \
    X(Mouse4, 327) X(Mouse5, 328) X(Mouse6, 329)
// clang-format on

enum class KeyCode : int32_t {
// The numbers are written out because settings files hold them: changing one gives saved keys
// another meaning. The same list fills the table of KeyName, so a new key needs one entry there.
#define KEY_CODE(name, number) name = number,
    // X(Tab, 9) becomes Tab = 9. Other code compares ranges of these numbers: A to Z, F1 to F15,
    // RightShift to LeftMeta, and from Mouse0 upwards. A key put into such a gap or range is
    // treated like its neighbours, as 312 would lie outside the modifiers but 305 within.
    KEY_CODES(KEY_CODE)
#undef KEY_CODE
};

// 65536, far above the last listed number, 329, so these letters can't clash with a listed key.
// They have no enumerator; the enum's fixed int32_t type can hold them all the same.
constexpr int32_t kOtherLetters = 0x10000;

// KeyLabel splits these names where a small letter meets a capital or a digit, so the spelling of
// a name decides what the player reads: LeftControl turns into "Left Control".
QString KeyName(KeyCode key);  // "Tab", "LeftBracket"; the bare number of a key without a name
