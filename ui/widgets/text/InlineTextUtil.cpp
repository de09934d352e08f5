/*
 * Turns a text into its final line breaks and a list of the tags in it. `Parse` goes from one "<"
 * to the next, looks up in `kTagKinds` which kind begins there, and lets the reader of that kind
 * fill the `Tag` and give the place behind it. A reader that gives `kNone` leaves the piece as
 * text, and the search goes on at the next "<". Places count in the text with its breaks already
 * put in, so that text must not change once the search has begun.
 */
#include "ui/widgets/text/InlineTextUtil.h"

#include "base/Text.h"

namespace Orvan {
namespace {

using Utf16 = std::u16string_view;
using Tag = InlineTextUtil::Tag;

constexpr std::size_t kNone = Utf16::npos;
constexpr float kMaxSide = 4096; // of an image, so that no sum of them leaves the range of numbers

bool IsSpace(char16_t c) {
    return Utf16(u" \t\n\v\f\r\u0085\u00A0\u1680\u2028\u2029\u202F\u205F\u3000").find(c) != kNone ||
           (c >= 0x2000 && c <= 0x200A);
}

bool IsDigit(char16_t c) {
    return c >= '0' && c <= '9';
}

bool IsHexDigit(char16_t c) {
    return IsDigit(c) || (c >= 'a' && c <= 'f') || (c >= 'A' && c <= 'F');
}

// Reads on from a place of the text, or fails for good.
class Reader {
public:
    Reader(Utf16 text, std::size_t place) : mText(text), mPlace(place) {}

    std::size_t Place() const { return mPlace; } // `kNone` when it has failed

    // A failed step leaves `kNone`, and the later ones keep it, so a chain of calls needs just one
    // test of `Place()` at its end.
    Reader& Expect(Utf16 part) {
        if (mPlace != kNone) mPlace = mText.substr(mPlace).starts_with(part) ? mPlace + part.size() : kNone;
        return *this;
    }

    Reader& Spaces(std::size_t atLeast, std::size_t atMost) { return Run(IsSpace, atLeast, atMost); }

    // "40", "0.5", ".5"; also "40%", which the callers refuse
    Reader& Number(std::string& number) {
        // On "0.5" the first run takes "0", the point counts because a digit follows it, and the
        // second run takes "5". In "5." the point is left for the next step. With neither digits
        // nor a fraction the place has not moved, which is a failure; this is tested before the
        // "%", so a lone "%" is no number.
        const std::size_t first = mPlace;
        Run(IsDigit, 0, kNone);
        if (mPlace != kNone && mPlace + 1 < mText.size() && mText[mPlace] == '.' &&
            IsDigit(mText[mPlace + 1])) {
            ++mPlace;
            Run(IsDigit, 1, kNone);
        }
        if (mPlace == first) mPlace = kNone;
        if (mPlace != kNone && mPlace < mText.size() && mText[mPlace] == '%') ++mPlace;
        if (mPlace != kNone) number = ToUtf8(mText.substr(first, mPlace - first));
        return *this;
    }

private:
    Reader& Run(bool (*fits)(char16_t), std::size_t atLeast, std::size_t atMost) {
        if (mPlace == kNone) return *this;
        std::size_t end = mPlace;
        while (end < mText.size() && end - mPlace < atMost && fits(mText[end]))
            ++end;
        // Stops at `atMost` even if more would fit; what is left over must then suit the next
        // step. An `atMost` of `kNone` sets no limit in practice.
        mPlace = end - mPlace >= atLeast ? end : kNone;
        return *this;
    }

    const Utf16 mText;
    std::size_t mPlace;
};

// These read what follows the tag's beginning, and give the tag's end or `kNone`.

std::size_t ReadSprite(Utf16 text, std::size_t from, Tag& tag) {
    const std::size_t lineEnd = std::min(text.find('\n', from), text.size());
    // A name may hold blanks, so each place on the line is tried as its end, and the first one
    // behind which all the rest fits wins. In "<sprite=fire w=40 h=40 frame=4/>" that is the blank
    // behind "fire". The name has at least one unit and stays on its line, while a line break
    // counts as a blank before "w=" or "h=".
    for (std::size_t end = from + 1; end <= lineEnd; ++end) {
        std::string width, height, frame;
        const std::size_t tagEnd = Reader(text, end)
                                       .Spaces(1, kNone)
                                       .Expect(u"w=")
                                       .Number(width)
                                       .Spaces(1, kNone)
                                       .Expect(u"h=")
                                       .Number(height)
                                       .Spaces(0, 1)
                                       .Expect(u"frame=")
                                       .Number(frame)
                                       .Expect(u"/>")
                                       .Place();
        if (tagEnd == kNone) continue;
        const auto w = ParseFloat(width), h = ParseFloat(height);
        const auto frames = ParseInt(frame);
        // `Number` takes no sign, so a side cannot be negative and the upper limit is enough.
        if (w && h && frames && std::max(*w, *h) <= kMaxSide) {
            tag.parameter = ToUtf8(text.substr(from, end - from));
            tag.Width = *w;
            tag.Height = *h;
            tag.Frame = *frames;
        } else {
            tag.code = 0; // the whole of it is text
        }
        // The end is given even if the code is 0, so that `Parse` does not look for another sprite
        // inside of the refused one.
        return tagEnd;
    }
    return kNone;
}

std::size_t ReadPath(Utf16 text, std::size_t from, Tag& tag) {
    constexpr Utf16 kEnd = u".png>";
    // The last ".png>" before the line break ends the tag, so a path may itself contain ">". The
    // search covers the text before `from` too; the next line refuses a find there, and an empty
    // name.
    const std::size_t end = text.substr(0, text.find('\n', from)).rfind(kEnd);
    if (end == kNone || end <= from) return kNone;
    // Four more units keep ".png" and drop the ">": for "<res=a.png>" `from` is 5 and `end` is 6,
    // which gives "a.png" and 11 as the tag's end.
    tag.parameter = ToUtf8(text.substr(from, end + 4 - from));
    return end + kEnd.size();
}

// The parameter up to the next ">", when it has the right form.
template <bool (*IsRight)(Utf16)> std::size_t ReadParameter(Utf16 text, std::size_t from, Tag& tag) {
    const std::size_t end = text.find('>', from);
    if (end == kNone || !IsRight(text.substr(from, end - from))) return kNone;
    tag.parameter = ToUtf8(text.substr(from, end - from));
    return end + 1;
}

bool IsColor(Utf16 text) {
    return (text.size() == 8 || text.size() == 16) && std::all_of(text.begin(), text.end(), IsHexDigit);
}

bool IsSize(Utf16 text) {
    return !text.empty() && std::all_of(text.begin(), text.end(), IsDigit);
}

bool IsLink(Utf16 text) {
    return !text.empty();
}

struct TagKind {
    Utf16 begin;
    int code;
    std::size_t (*read)(Utf16 text, std::size_t from, Tag& tag) = nullptr; // null: there is no more to it
};

// No beginning here is the start of another one, so the order does not decide which kind is found.
// `Parse` uses the position of a kind as its index into `ends`.
constexpr TagKind kTagKinds[] = {
    {u"<sprite=", RICHTEXT_EMOTE_BASE, ReadSprite},
    {u"<res=", RICHTEXT_RES_PATH_BASE, ReadPath},
    {u"<color=#", RICHTEXT_COLOR_BASE, ReadParameter<IsColor>},
    {u"<url=", RICHTEXT_LINK_BASE, ReadParameter<IsLink>},
    {u"<u>", RICHTEXT_UNDER_LINE_BASE},
    {u"</url>", RICHTEXT_LINK_END},
    {u"</color>", RICHTEXT_COLOR_END},
    {u"</u>", RICHTEXT_UNDER_LINE_END},
    {u"<b>", RICHTEXT_BOLD_BASE},
    {u"</b>", RICHTEXT_BOLD_END},
    {u"<i>", RICHTEXT_ITALIC_BASE},
    {u"</i>", RICHTEXT_ITALIC_END},
    {u"<size=", RICHTEXT_SIZE_BASE, ReadParameter<IsSize>},
    {u"</size>", RICHTEXT_SIZE_END},
    {u"<d>", RICHTEXT_DELETE_LINE_BASE},
    {u"</d>", RICHTEXT_DELETE_LINE_END},
};

} // namespace

InlineTextUtil::Parsed InlineTextUtil::Parse(std::u16string str, bool enableRichText) {
    Parsed parsed{std::move(str) + u'\n', {}};
    if (!enableRichText) return parsed;
    // The break stands where the tag was, so searching on from the same place misses nothing.
    for (std::size_t place = 0; (place = parsed.text.find(u"<r>", place)) != kNone;)
        parsed.text.replace(place, 3, 1, '\n');
    const Utf16 text = parsed.text;
    std::array<std::size_t, std::size(kTagKinds)> ends{}; // of the last tag of each kind
    for (std::size_t place = text.find('<'); place != kNone; place = text.find('<', place + 1)) {
        const auto* kind = std::find_if(std::begin(kTagKinds), std::end(kTagKinds), [&](const TagKind& one) {
            return text.substr(place).starts_with(one.begin);
        });
        if (kind == std::end(kTagKinds)) continue;
        std::size_t& end = ends[static_cast<std::size_t>(kind - kTagKinds)];
        // The ends are kept for each kind apart: in "<url=a<b>" the link takes "a<b" as its
        // parameter, and the "<b>" in it still becomes a tag, but a second "<url=" in there would
        // not.
        if (place < end) continue; // it belongs to that one
        Tag tag{place, 0, kind->code, {}};
        const std::size_t from = place + kind->begin.size();
        const std::size_t found = kind->read ? kind->read(text, from, tag) : from;
        if (found == kNone) continue;
        end = found;
        // For "<size=30>x" the reader starts at 6, finds ">" at 8 and gives 9, so the length
        // covers the whole tag with both brackets.
        tag.length = found - place;
        if (tag.code) parsed.tags.push_back(std::move(tag));
    }
    return parsed;
}

} // namespace Orvan
