#pragma once

#include <string>
#include <vector>

namespace Orvan {

// What a tag of a rich text does.
enum RichTextCode {
    RICHTEXT_EMOTE_BASE = 10000,    // <sprite=fire w=40 h=40 frame=4/>
    RICHTEXT_RES_PATH_BASE = 10200, // <res=path.png>
    RICHTEXT_COLOR_BASE = 20000, // <color=#RRGGBBAA>, or with one colour for the top and one for the bottom
    RICHTEXT_LINK_BASE = 20100,  // <url=argument>
    RICHTEXT_UNDER_LINE_BASE = 20200, // <u>
    RICHTEXT_LINK_END = 20300,
    RICHTEXT_COLOR_END = 20400,
    RICHTEXT_UNDER_LINE_END = 20600,
    RICHTEXT_BOLD_BASE = 20700, // <b>
    RICHTEXT_BOLD_END = 20800,
    RICHTEXT_ITALIC_BASE = 20900, // <i>
    RICHTEXT_ITALIC_END = 21000,
    RICHTEXT_SIZE_BASE = 21100, // <size=30>
    RICHTEXT_SIZE_END = 21200,
    RICHTEXT_DELETE_LINE_BASE = 21300, // <d>
    RICHTEXT_DELETE_LINE_END = 21400
};

// Finds the tags of rich texts. Places and lengths count UTF-16 units.
class InlineTextUtil {
public:
    struct Tag {
        std::size_t place, length;
        int code;
        std::string parameter;       // what stands behind its "="; the name of a sprite
        float Width = 0, Height = 0; // of a sprite
        int Frame = 1;
    };

    struct Parsed {
        std::u16string text;   // as given, with a line break at the end and in place of every "<r>"
        std::vector<Tag> tags; // in the order of their places; one may begin inside of another
    };

    // Whatever is no well-formed tag is text.
    static Parsed Parse(std::u16string str, bool enableRichText);
};

} // namespace Orvan
