/*
 * Lays out a text in its rectangle and makes a quad for each visible glyph. Read turns the string
 * into characters that carry their own size, style, colour and advance, with the tags taken out.
 * Break cuts these into lines for a given width, and Glyphs drops lines that don't fit, aligns the
 * rest and sets the pens that BuildMesh draws from. PreferredSize uses the same first two steps
 * and has to add up line heights as Glyphs does, or a layout would give the text the wrong room.
 */
#include "engine/ui/Text.h"

#include <algorithm>
#include <charconv>
#include <limits>

#include "engine/Transform.h"
#include "engine/ui/UiSpace.h"

namespace Orvan {

ORVAN_DEFINE(Text)

struct Text::Character {
    char32_t code;
    int size;
    FontStyle style;
    Color color;
    float advance;
};

struct Text::Line {
    std::size_t begin, end;
    float width = 0;
    int size = 0; // of its largest character
};

namespace {

constexpr float kEndless = std::numeric_limits<float>::max();

constexpr std::pair<std::string_view, Color> kColors[] = {
    {"white", Color::White}, {"black", Color::Black},  {"red", Color::Red},   {"green", {0, 0.5f, 0, 1}},
    {"blue", Color::Blue},   {"yellow", {1, 1, 0, 1}}, {"gray", Color::Gray}, {"grey", Color::Gray}};

// "#RRGGBB", "#RRGGBBAA" or a name; the colour around it for anything else.
Color ReadColor(std::string_view text, Color around) {
    for (const auto& [name, color] : kColors)
        if (name == text) return color;
    std::uint32_t number = 0;
    if (!text.starts_with('#') || (text.size() != 7 && text.size() != 9)) return around;
    const auto [end, failure] = std::from_chars(text.data() + 1, text.data() + text.size(), number, 16);
    // Reading stops at the first character that isn't a hex digit, so "#12G456" is refused as a
    // whole.
    if (failure != std::errc() || end != text.data() + text.size()) return around;
    // Six digits mean an opaque colour: FF8000 becomes FF8000FF.
    if (text.size() == 7) number = number << 8 | 0xFF;
    return Color::From({static_cast<std::uint8_t>(number >> 24), static_cast<std::uint8_t>(number >> 16),
                        static_cast<std::uint8_t>(number >> 8), static_cast<std::uint8_t>(number)});
}

// The styles that hold at a place of a text with tags.
class Styles {
public:
    Styles(int size, Color color) : mStyles{{"", size, color}} {}

    int Size() const { return std::min(mStyles.back().size, Font::kMaxSize); }
    FontStyle GetStyle() const { return mStyles.back().style; }
    Color GetColor() const { return mStyles.back().color; }

    // Takes what stands between "<" and ">". False when it is no tag but text.
    bool Take(std::string_view tag) {
        if (tag.starts_with('/')) {
            // Only the innermost open tag can be closed: if i was opened inside b, a closing b is
            // shown as text until i is closed. The first style is never taken off, so back() stays
            // valid.
            if (mStyles.size() < 2 || mStyles.back().name != tag.substr(1)) return false;
            mStyles.pop_back();
            return true;
        }
        const std::size_t equals = std::min(tag.find('='), tag.size());
        const std::string_view value = equals < tag.size() ? tag.substr(equals + 1) : std::string_view();
        Style style = mStyles.back();
        style.name = tag.substr(0, equals);
        if (style.name == "color") {
            style.color = ReadColor(value, style.color);
        } else if (style.name == "size") {
            // A value that isn't a number, or is too large for an int, leaves the size that held
            // before.
            std::from_chars(value.data(), value.data() + value.size(), style.size);
        } else if (style.name == "b") {
            style.style = style.style | FontStyle::Bold;
        } else if (style.name == "i") {
            style.style = style.style | FontStyle::Italic;
        } else {
            return false;
        }
        mStyles.push_back(style);
        return true;
    }

private:
    struct Style {
        // Points into the text being read, so a Styles must not outlive that string.
        std::string_view name;
        int size;
        Color color;
        FontStyle style = FontStyle::Normal;
    };

    std::vector<Style> mStyles;
};

} // namespace

void Text::Describe(TypeInfo& type) {
    type.Field("text", &Text::text)
        .Field("font", &Text::font)
        .Field("fontSize", &Text::fontSize)
        .Field("alignment", &Text::alignment)
        .Field("horizontalOverflow", &Text::horizontalOverflow)
        .Field("verticalOverflow", &Text::verticalOverflow)
        .Field("lineSpacing", &Text::lineSpacing)
        .Field("supportRichText", &Text::supportRichText);
}

std::vector<Text::Character> Text::Read() const {
    std::vector<Character> characters;
    characters.reserve(text.size());
    Styles styles(fontSize, color);
    std::string_view rest = text;
    while (!rest.empty()) {
        if (const std::size_t end = rest.find('>');
            supportRichText && rest.front() == '<' && end < rest.size()) {
            if (styles.Take(rest.substr(1, end - 1))) {
                rest.remove_prefix(end + 1);
                continue;
            }
        }
        // The search starts at 1, since a "<" that was refused as a tag stands at 0 and would give
        // an empty run and an endless loop.
        const std::size_t run = std::min(rest.find('<', 1), rest.size());
        const std::u16string units = ToUtf16(rest.substr(0, run));
        rest.remove_prefix(run);
        for (std::size_t i = 0; i < units.size(); ++i) {
            const char32_t code = CharacterAt(units, i);
            const float advance =
                code == '\n' ? 0 : GetFont().GetGlyph(code, styles.Size(), styles.GetStyle()).advance;
            characters.push_back({code, styles.Size(), styles.GetStyle(), styles.GetColor(), advance});
        }
    }
    return characters;
}

std::vector<Text::Line> Text::Break(const std::vector<Character>& characters, float width) const {
    std::vector<Line> lines;
    Line line{0, 0, 0, fontSize};
    std::size_t space = 0; // after the last one of the line
    const auto finish = [&](std::size_t end) {
        line.end = end;
        line.width = 0;
        // An empty line still needs a height, so it takes the text's own font size.
        line.size = line.begin == end ? fontSize : 0;
        float length = 0;
        for (std::size_t i = line.begin; i < end; ++i) {
            length += characters[i].advance;
            if (characters[i].code != ' ') line.width = length;
            line.size = std::max(line.size, characters[i].size);
        }
        // Its last spaces count as far as there is room, but not where it has been broken.
        const bool isBroken = end < characters.size() && characters[end].code != '\n';
        // With 10 for each character and a width of 25, "ab " at the end of the text is 25 wide,
        // but only 20 where the next word was carried over.
        if (!isBroken) line.width = std::max(line.width, std::min(length, width));
        lines.push_back(line);
        line.begin = space = end;
    };
    float pen = 0;
    for (std::size_t i = 0; i < characters.size(); ++i) {
        const Character& one = characters[i];
        if (one.code == '\n') {
            finish(i);
            line.begin = space = i + 1;
            pen = 0;
            continue;
        }
        // A space never starts a new line, and each break leaves at least one character behind,
        // however narrow the room. The 0.01 lets rounding differences pass. It loops because what
        // is carried over may still be too long: at a width of 30, "a b" with 10 each and then a
        // character of 25 become three lines.
        while (pen + one.advance > width + 0.01f && i > line.begin && one.code != ' ') {
            // Breaks after the last space, or inside the word when the line has none.
            finish(space > line.begin ? space : i);
            pen = 0;
            for (std::size_t j = line.begin; j < i; ++j)
                pen += characters[j].advance;
        }
        pen += one.advance;
        if (one.code == ' ') space = i + 1;
    }
    // This also gives an empty text its one line, and adds the empty line after a final line
    // break.
    finish(characters.size());
    return lines;
}

Vec2 Text::PreferredSize() const {
    const bool isEndless = horizontalOverflow == TextOverflow::Overflow;
    const Measured now{text,        font,
                       fontSize,    isEndless ? kEndless : GetTransform().RectSize().x,
                       lineSpacing, supportRichText};
    // Colour is left out of the comparison, as it has no part in the size.
    if (mMeasured == now) return mPreferred;
    const std::vector<Character> characters = Read();
    mPreferred = {0, 0};
    for (const Line& line : Break(characters, kEndless))
        mPreferred.x = std::max(mPreferred.x, line.width);
    // The first line counts in full, the others times lineSpacing: two lines of 20 with a spacing
    // of 1.5 give 50.
    for (const Line& line : Break(characters, now.width))
        mPreferred.y += GetFont().LineHeight(line.size) * (mPreferred.y == 0 ? 1 : lineSpacing);
    mMeasured = now;
    return mPreferred;
}

LayoutSize Text::GetLayoutSize(Axis axis) const {
    // Unless the text may overflow sideways, its height follows from the present width, so the
    // width has to be set before the height is asked for.
    return {0, axis == Axis::Horizontal ? PreferredSize().x : PreferredSize().y, -1};
}

std::vector<TextGlyph> Text::Glyphs(std::vector<Vec2>* places) const {
    const Rect place = UiSpace::Local(GetTransform());
    const std::vector<Character> characters = Read();
    const bool isEndless = horizontalOverflow == TextOverflow::Overflow;
    std::vector<Line> lines = Break(characters, isEndless ? kEndless : place.width);
    float height = 0;
    for (std::size_t i = 0; i < lines.size(); ++i) {
        const float next = height + GetFont().LineHeight(lines[i].size) * (i == 0 ? 1 : lineSpacing);
        // The first line is kept even when it is too high for the rectangle.
        if (verticalOverflow == TextOverflow::Stop && i > 0 && next > place.height + 0.01f) {
            lines.resize(i);
            break;
        }
        height = next;
    }
    // The anchors are numbered in rows of three. MiddleRight is 5, so column is 2 / 2 = 1 and row
    // is 1 / 2 = 0.5: the shares of the free room left of and above the text.
    const auto column = static_cast<float>(static_cast<int>(alignment) % 3) / 2;
    const auto row = static_cast<float>(static_cast<int>(alignment) / 3) / 2;
    std::vector<TextGlyph> glyphs;
    glyphs.reserve(characters.size());
    float top = place.YMax() - (place.height - height) * row;
    for (std::size_t i = 0; i < lines.size(); ++i) {
        const Line& line = lines[i];
        const float lineHeight = GetFont().LineHeight(line.size);
        // The extra spacing goes above a line, and none above the first, which matches the height
        // added up before.
        if (i > 0) top -= lineHeight * (lineSpacing - 1);
        Vec2 pen{place.x + (place.width - line.width) * column, top - GetFont().Ascent(line.size)};
        // Keeps each place at the index of its character. A first line of 2 leaves 3 places: if it
        // was broken, the next begins at 2 and the third is dropped; after a line break it begins
        // at 3 and all stay.
        if (places) places->resize(line.begin); // where a line has been broken, the next one's place counts
        for (std::size_t j = line.begin; j < line.end; ++j) {
            const Character& one = characters[j];
            if (places) places->push_back(pen);
            if (one.code != ' ') glyphs.push_back({one.code, one.size, one.style, pen, one.color});
            pen.x += one.advance;
        }
        if (places) places->push_back(pen);
        top -= lineHeight;
    }
    return glyphs;
}

void Text::BuildMesh(UiMesh& mesh) const {
    for (const TextGlyph& one : Glyphs()) {
        Rect ink = GetFont().GetGlyph(one.code, one.size, one.style).Ink();
        ink.x += one.pen.x;
        ink.y += one.pen.y;
        mesh.Add({{{{ink.x, ink.YMax()}, {0, 1}, one.color},
                   {{ink.XMax(), ink.YMax()}, {1, 1}, one.color},
                   {{ink.XMax(), ink.y}, {1, 0}, one.color},
                   {{ink.x, ink.y}, {0, 0}, one.color}}},
                 {&GetFont(), one.code, one.size, one.style});
    }
}

} // namespace Orvan
