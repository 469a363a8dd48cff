/*
 * Translates label markup into the rich text that the screen draws, or into plain text. A Reader
 * walks the text once and calls back for each character and tag; ToScreen and ToPlain differ in
 * what their callbacks write. Whatever isn't a well-formed tag is read as ordinary characters, so
 * a stray angle bracket simply shows.
 */
#include "host/controls/markup.h"

#include <QUrl>

#include <array>
#include <functional>

namespace {

struct Tag {
    QStringView name;
    bool takesValue;
};
constexpr std::array<Tag, 5> kTags = {
    {{u"b", false}, {u"i", false}, {u"u", false}, {u"color", true}, {u"link", true}}};

struct Entity {
    QStringView name;
    QChar character;
};
constexpr std::array<Entity, 4> kEntities = {
    {{u"&lt;", '<'}, {u"&gt;", '>'}, {u"&amp;", '&'}, {u"&quot;", '"'}}};

// The character at the place, and how many characters spell it.
std::pair<QChar, int> CharacterAt(QStringView text, qsizetype place) {
    if (text[place] == '&') {
        for (const auto& entity : kEntities) {
            if (text.mid(place).startsWith(entity.name)) return {entity.character, int(entity.name.size())};
        }
    }
    return {text[place], 1};
}

QString Unescape(QStringView text) {
    QString plain;
    for (qsizetype place = 0; place < text.size();) {
        // Steps over the whole entity, so its result is not read again: an escaped ampersand
        // followed by "lt;" stays text and doesn't become a bracket.
        const auto [character, length] = CharacterAt(text, place);
        plain += character;
        place += length;
    }
    return plain;
}

bool IsColor(QStringView value) {
    // Exactly a # and six hex digits. ToScreen puts the value into an attribute as it is, so a
    // quote must not get through here.
    return value.size() == 7 && value[0] == '#' && std::all_of(value.begin() + 1, value.end(), [](QChar c) {
               return (c >= '0' && c <= '9') || (c.toLower() >= 'a' && c.toLower() <= 'f');
           });
}

// Reads the text once. Characters and tags go to the two functions; open tags are closed in their order.
struct Reader {
    std::function<void(QChar)> onCharacter;
    std::function<void(const Tag& tag, const QString& value)> onOpen;
    std::function<void(const Tag& tag)> onClose;
    std::vector<const Tag*> open;

    // The length of the tag at the start of the text, or 0 when that is no tag of labels.
    qsizetype ReadTag(QStringView text) {
        const qsizetype end = text.indexOf('>');
        // Covers a missing closing bracket, where end is -1, and an empty pair, where it is 1.
        if (end < 2) return 0;
        QStringView inside = text.mid(1, end - 1);
        const bool closes = inside.startsWith('/');
        if (closes) inside = inside.mid(1);
        const qsizetype equals = inside.indexOf('=');
        const QStringView name = equals < 0 ? inside : inside.left(equals);
        const auto tag = std::find_if(kTags.begin(), kTags.end(), [&](auto& one) {
            return one.name.compare(name, Qt::CaseInsensitive) == 0;
        });
        if (tag == kTags.end()) return 0;
        if (closes) {
            // Only the innermost open tag can be closed. If b and then i are open, a closing b is
            // shown as text.
            if (open.empty() || open.back() != &*tag || equals >= 0) return 0;
            open.pop_back();
            onClose(*tag);
            return end + 1;
        }
        // A value must be there exactly when the tag takes one: "color" alone and "b=1" are both
        // text.
        if (tag->takesValue != (equals >= 0)) return 0;
        // The first closing bracket ends the tag, so a link that contains one has to spell it as
        // an entity, which is resolved here.
        const QString value = equals < 0 ? QString() : Unescape(inside.mid(equals + 1));
        if (tag->name == u"color" && !IsColor(value)) return 0;
        open.push_back(&*tag);
        onOpen(*tag, value);
        return end + 1;
    }

    void Read(QStringView text) {
        for (qsizetype place = 0; place < text.size();) {
            if (text[place] == '<') {
                // A length of 0 means that no callback ran and the open tags are unchanged, so the
                // bracket can be read as a character.
                if (const qsizetype length = ReadTag(text.mid(place))) {
                    place += length;
                    continue;
                }
            }
            const auto [character, length] = CharacterAt(text, place);
            onCharacter(character);
            place += length;
        }
        for (; !open.empty(); open.pop_back()) onClose(*open.back());
    }
};

}  // namespace

QString Markup::Escape(const QString& text) {
    QString escaped = text;
    // The ampersand goes first, or those of the new entities would be escaped again. A closing
    // bracket can stay, since it starts no tag.
    return escaped.replace('&', "&amp;").replace('<', "&lt;");
}

QString Markup::ToScreen(const QString& text, QStringList* links) {
    QString screen;
    // True at the start so that a leading space is kept. Of three spaces in a row after a letter,
    // the first is written plain and the other two as no-break ones.
    bool afterSpace = true;
    Reader reader;
    reader.onCharacter = [&](QChar character) {
        if (character == '\n') {
            screen += "<br>";
        } else if (character == QChar::Nbsp || (character == ' ' && afterSpace)) {
            screen += "&nbsp;";  // the screen would join spaces, and end lines at no-break ones
        } else {
            screen += QString(character).toHtmlEscaped();
        }
        afterSpace = character == ' ' || character == '\n';
    };
    reader.onOpen = [&](const Tag& tag, const QString& value) {
        if (tag.name == u"color") {
            screen += "<font color=\"" + value + "\">";
        } else if (tag.name == u"link") {
            // The link's value stays out of the rich text, which carries its index in the list: 0
            // for the first, 1 for the second. The size must be read before the value is added.
            // Without a list every link gets 0.
            screen += "<a href=\"" + QString::number(links ? links->size() : 0) + "\">";
            if (links) *links << value;
        } else {
            screen += '<' + tag.name.toString() + '>';
        }
    };
    reader.onClose = [&](const Tag& tag) {
        screen += tag.name == u"color"  ? QString("</font>")
                  : tag.name == u"link" ? QString("</a>")
                                        : "</" + tag.name.toString() + '>';
    };
    reader.Read(text);
    return screen;
}

QString Markup::ToPlain(const QString& text) {
    QString plain;
    Reader reader;
    reader.onCharacter = [&](QChar character) { plain += character; };
    reader.onOpen = [](const Tag&, const QString&) {};
    reader.onClose = [](const Tag&) {};
    reader.Read(text);
    return plain;
}

bool Markup::IsWebAddress(const QString& address) {
    const QUrl url(address, QUrl::StrictMode);
    // QUrl gives the scheme in lower case, so capitals in the address don't matter to the
    // comparison.
    return url.isValid() && (url.scheme() == "http" || url.scheme() == "https") && !url.host().isEmpty();
}
