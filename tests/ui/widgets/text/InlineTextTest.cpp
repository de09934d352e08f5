/*
 * Checks the rich text from its tags to its mesh. The parser cases call InlineTextUtil::Parse
 * directly, while the others set a text on the RichText fixture and read back its lines, boxes,
 * link areas and image objects. Because the fixture's characters have a fixed size, each expected
 * coordinate can be worked out by hand from the box, the line height and the gap between
 * characters. The last test drops those exact numbers and only asks that random input yields
 * finite positions.
 */
#include "ui/widgets/text/InlineText.h"
#include "base/Random.h"
#include "engine/ui/UiSpace.h"
#include "ui/UiFixture.h"
#include "ui/controls/SpriteSheet.h"
#include "ui/widgets/text/ViewTexts.h"

namespace Orvan {
namespace {

// "code place+length parameter" of each tag.
Lines TagsOf(const std::string& text) {
    Lines tags;
    for (const InlineTextUtil::Tag& tag : InlineTextUtil::Parse(ToUtf16(text), true).tags)
        tags.push_back(Format("{0} {1}+{2} {3}", tag.code, tag.place, tag.length, tag.parameter));
    return tags;
}

// With true, the tag <r> turns into a line break; with false, tags stay in the text and none are
// reported. Either way the parser adds a line break at the end, which the expected strings
// include.
TEST(InlineTextUtil, FindsTagsThatAreWellFormed) {
    EXPECT_EQ(ToUtf8(InlineTextUtil::Parse(u"a<r>b", true).text), "a\nb\n");
    EXPECT_EQ(ToUtf8(InlineTextUtil::Parse(u"<r><b>", false).text), "<r><b>\n");
    EXPECT_THAT(InlineTextUtil::Parse(u"<r><b>", false).tags, IsEmpty());

    // Places and lengths count UTF-16 units of the input, so 漢 counts as one and the <b> behind it
    // starts at 1. A colour needs at least eight digits here: six are refused, while eight and
    // sixteen pass. The res tag reaches to the last ".png>" on its line, so two of them merge into
    // one tag of 27 units.
    const std::vector<std::pair<std::string, Lines>> cases{
        {"漢<b>x</b>", {"20700 1+3 ", "20800 5+4 "}},
        {"<B><color=#FF0000><color= #FF0000FF><size=><url=><sprite=a w=1>", {}},
        {"<color=#ff0000FF><color=#FF0000FF00FF00FF>",
         {"20000 0+17 ff0000FF", "20000 17+25 FF0000FF00FF00FF"}},
        {"<res=a.png> and <res=b.png> c", {"10200 0+27 a.png> and <res=b.png"}},
        {"<res=a.png\n>", {}},
        {"<sprite=a b  w=4 h=.5frame=2/>", {"10000 0+30 a b"}},
        {"<sprite=a w=40% h=4 frame=4/><sprite=b w=4 h=4 frame=4/>", {"10000 29+27 b"}}, // no number, so text
        {"<sprite=a w=4 h=4 frame=1.5/>", {}},
        {"<sprite=a w=4 h=99999 frame=1/>", {}},
        {"<sprite=a w=4 h=4 frame=99999999999/>", {}},
        {"<url=" + std::string(200, 'x') + ">", {"20100 0+206 " + std::string(200, 'x')}},
    };
    for (const auto& [text, tags] : cases)
        EXPECT_EQ(TagsOf(text), tags) << text;
}

class RichText : public UiFixture {
protected:
    void SetUp() override {
        UiFixture::SetUp();
        // The box is centred on its origin, so it spans -50 to 50 across and -30 to 30 upwards.
        // With 10 for a character and 2 for the gap, character i of a left-aligned line starts at
        // -50 + 12 * i.
        text = Add<InlineText>(Layer(ROOT_TOP), "txt_chat", {100, 60});
        // Characters of this font are boxes: 10 wide, from 5 below the base line to 15 above it.
        text->font = New<Font>();
        text->fontSize = 20;
        text->lineHeght = 20;
        text->offCharX = 2;
    }

    // Vertex 0 is the upper left corner and vertex 2 the lower right one. The result starts at the
    // lower left corner, as y grows upwards.
    static Rect BoxOf(const InlineText::CharData& one) {
        const Vec2 top = one.vertices[0].position, low = one.vertices[2].position;
        return {top.x, low.y, low.x - top.x, top.y - low.y};
    }

    // The characters of each line; "_" and "-" are bars.
    Lines Shown() const {
        Lines lines;
        for (const InlineText::LineData& line : text->Lines()) {
            std::string& shown = lines.emplace_back();
            for (const InlineText::CharData& one : line.charDatas) {
                shown += one.cType == InlineText::CharType::UnderWire    ? '_'
                         : one.cType == InlineText::CharType::DeleteWire ? '-'
                                                                         : static_cast<char>(one.code);
            }
        }
        return lines;
    }

    std::vector<Image*> Images() const { return text->GetSceneObject().GetComponentsInChildren<Image>(); }

    // The place is in the text's own coordinates, the same ones that BoxOf and the link areas use.
    void TapAt(Vec2 place) {
        Camera* ui = UICamera::Instance().UIMainCamera();
        Tap(UiSpace::ToScreen(text->GetTransform().ToWorld(place.ToVec3()), ui));
    }

    InlineText* text = nullptr;
};

TEST_F(RichText, AChatLineIsLaidOutAndItsLinkAnswers) {
    Lines calls;
    const ScriptFunction function = Noting(calls, "link");
    // Counted before the binding, so that the end of the test can tell whether Dispose has let go
    // of the function.
    const long references = function.GetBody().use_count();
    const auto view = std::make_shared<ComViewLoader>(&text->GetSceneObject());
    view->AddNames("txt_chat", txt_);
    view->LoadWidget();
    const int hash = ComViewLoader::GetHashNoLog("txt_chat");
    ViewTexts::BindRichTextHRefClick(*view, hash, function);
    ViewTexts::SetInlineTxt(*view, hash,
                            "ab<url=go home><u>cdefghij</u></url><color=#FF0000FF>r</color>"
                            "<sprite=fire_1 w=20 h=30 frame=4/><x>");
    // Eight characters take 8 * 12 - 2 = 94. A ninth would end at 106, beyond the 100 of the box,
    // so the line breaks after h. The height is 20 for the first line plus 30 for the one with the
    // image.
    EXPECT_EQ(ViewTexts::GetInlineTextPreferredWidth(*view, hash), 94);
    EXPECT_EQ(ViewTexts::GetInlineTextPreferredHeight(*view, hash), 50);

    ASSERT_THAT(Shown(), ElementsAre("abcdefgh_", "ij_r<x>"));
    const InlineText::LineData &first = text->Lines()[0], &second = text->Lines()[1];
    EXPECT_EQ(BoxOf(first.charDatas[0]), (Rect{-50, 10, 10, 20}));
    EXPECT_EQ(BoxOf(first.charDatas[7]), (Rect{34, 10, 10, 20}));
    EXPECT_EQ(BoxOf(first.charDatas[8]), (Rect{-26, 10, 70, 20})) << "the line under c to h";
    // A link that runs over two lines has an area in each of them. The area is as high as its
    // line, so the second one is 30 high although its characters are only 20.
    EXPECT_EQ(first.linkDatas[0].rect, (Rect{-26, 10, 70, 20}));
    // The image makes this line higher.
    EXPECT_EQ(BoxOf(second.charDatas[0]), (Rect{-50, -10, 10, 20}));
    EXPECT_EQ(BoxOf(second.charDatas[2]), (Rect{-50, -10, 22, 20}));
    EXPECT_EQ(BoxOf(second.charDatas[4]), (Rect{8, -10, 10, 20})) << "after the image";
    EXPECT_EQ(second.linkDatas[0].rect, (Rect{-50, -20, 22, 30}));
    EXPECT_EQ(second.charDatas[3].vertices[0].color, Color::Red);
    EXPECT_EQ(second.charDatas[4].vertices[0].color, Color::Black);

    ASSERT_EQ(Images().size(), 1u);
    const Transform& image = Images()[0]->GetTransform();
    // The letter r ends at -16, so after the gap the image covers -14 to 6 with its middle at -4.
    // Upwards it fills the second line, from -20 to 10, with its middle at -5.
    EXPECT_EQ(image.LocalPosition(), (Vec3{-4, -5, 0}));
    EXPECT_EQ(image.RectSize(), (Vec2{20, 30}));
    // The part of the name before "_1" becomes the prefix, and the frame parameter becomes the
    // count.
    EXPECT_EQ(image.GetComponent<SpriteSheet>()->Prefix, "fire");
    EXPECT_EQ(image.GetComponent<SpriteSheet>()->Count, 4);

    // This point lies below the characters, which end at -10, but still within the link's area.
    // The second tap hits the first line left of -26, where the link starts, so only one call is
    // expected.
    TapAt({-40, -15});
    TapAt({-40, 20}); // beside it
    EXPECT_THAT(calls, ElementsAre("link go home"));
    view->Dispose();
    EXPECT_EQ(function.GetBody().use_count(), references);
}

TEST_F(RichText, BreaksItsLinesAndPlacesThemByItsSettings) {
    const auto show = [&](const std::string& chat) {
        text->SetText(chat);
        return Shown();
    };
    text->GetTransform().AddRect().sizeDelta = {46, 60}; // as wide as four characters, which no longer fit
    EXPECT_THAT(show("abcdef"), ElementsAre("abc", "def"));
    EXPECT_THAT(show("abcdefghijkl"), ElementsAre("abc", "def", "ghi"))
        << "there is no room for a fourth one";
    // The preferred height counts all four lines of the last text, 4 * 20, although only three fit
    // into 60.
    EXPECT_EQ(text->PreferredSize().y, 80);
    // Closing tags without an opening one stay text and are broken like it. An opening tag without
    // an end, as in the next case, works up to the end of the text.
    EXPECT_THAT(show("</u></url></d>"), ElementsAre("</u", "></", "url"));
    EXPECT_THAT(show("<d>ab"), ElementsAre("ab-"));
    EXPECT_THAT(show("a<r><r>b"), ElementsAre("a", "", "b"));

    text->horizontalOverflow = text->verticalOverflow = TextOverflow::Overflow;
    text->alignment = TextAnchor::LowerRight;
    text->isAutoAdaptiveWidthHeight = true;
    show("abcdef");
    // The new size is only read after frames have run. It is 6 * 12 - 2 = 70 wide and one line
    // high.
    Step(2);
    EXPECT_THAT(Shown(), ElementsAre("abcdef"));
    EXPECT_EQ(text->GetTransform().RectSize(), (Vec2{70, 20}));
    text->isAutoAdaptiveWidthHeight = false;
    // The adaptive mode has shrunk the box to 70 by 20, so the old size is restored before the
    // alignment is checked. At the lower right the last character must end at 50 and stand on -30.
    text->GetTransform().AddRect().sizeDelta = {100, 60};
    Step();
    EXPECT_EQ(BoxOf(text->Lines()[0].charDatas[5]), (Rect{40, -30, 10, 20}));

    text->isNeedOutLine = true;
    UiMesh mesh;
    text->GetMesh(mesh);
    // Six characters with five entries each, as the outline is on.
    EXPECT_EQ(mesh.characters.size(), 30u);
    // A negative limit shows nothing, yet one empty line remains.
    text->maxChars = -1;
    Step();
    EXPECT_THAT(Shown(), ElementsAre(""));
}

TEST_F(RichText, ImagesAreSharedByAllTexts) {
    const std::string fire = "<sprite=fire w=5 h=5 frame=1/>";
    text->SetText(fire + fire + fire);
    // Three images exist now. One is destroyed behind the text's back, and the shorter text then
    // frees what it no longer needs, so the other text must get one of the two survivors and never
    // the destroyed one.
    const std::vector<Image*> images = Images();
    EngineObject::DestroyNow(&images[1]->GetSceneObject()); // by somebody else
    text->SetText(fire);
    auto* other = Add<InlineText>(Layer(ROOT_TOP), "other");
    other->SetText(fire);
    const auto* taken = other->GetSceneObject().GetComponentInChildren<Image>();
    EXPECT_TRUE(taken == images[0] || taken == images[2]);
    EXPECT_TRUE(taken->IsEnabled());

    text->GetSceneObject().SetActive(false);
    // The argument makes the search include inactive objects; without it the image of the hidden
    // text would not be found.
    EXPECT_FALSE(text->GetSceneObject().GetComponentInChildren<Image>(true)->IsEnabled());
    text->GetSceneObject().SetActive(true);
    Step();
    EXPECT_TRUE(text->GetSceneObject().GetComponentInChildren<Image>()->IsEnabled());

    text->SetEnabled(false);
    // A disabled text still gets its images when its content changes, but they must stay disabled
    // like the text itself.
    text->SetText(fire + fire);
    EXPECT_FALSE(text->GetSceneObject().GetComponentInChildren<Image>()->IsEnabled());
}

TEST_F(RichText, WhatStrangersWriteBreaksNothing) {
    // Pieces of tags, some of them valid only together with others, numbers too large for an int,
    // and incomplete UTF-8 sequences.
    constexpr const char* kParts[] = {
        "<sprite=",
        "fire_1",
        " w=",
        "40",
        "%",
        "1.5",
        " h=",
        "frame=",
        "/>",
        "<res=",
        ".png>",
        "<url=",
        "</url>",
        "<color=#",
        "00FF00FF",
        ">",
        "<u>",
        "</u>",
        "<size=",
        "2000000000",
        "</size>",
        "<b>",
        "<i>",
        "</b>",
        "<d>",
        "</d>",
        "<r>",
        "\n",
        "\t",
        " ",
        "a",
        "漢",
        "😀",
        "\xED",
        "\xF0\x9F",
        "999999999999999999999999999999999999999",
        "<sprite=x w=99999999999999999999999999999999999999 h=9 frame=2000000000/>"};
    text->font = nullptr; // a real one
    // The fixed seed gives the same lines on each run, so a failure can be repeated; the assertion
    // prints the line that caused it.
    Orvan::Random random(5);
    const auto pick = [&](int count) { return random.Range(0, count); };
    for (int i = 0; i < 10000; ++i) {
        std::string line;
        // The upper bound is excluded, as the index into kParts relies on it, so a line has 0 to
        // 23 parts.
        for (int parts = pick(24); parts > 0; --parts)
            line += kParts[pick(static_cast<int>(std::size(kParts)))];
        text->horizontalOverflow = static_cast<TextOverflow>(pick(2));
        text->verticalOverflow = static_cast<TextOverflow>(pick(2));
        text->alignment = static_cast<TextAnchor>(pick(9));
        text->maxChars = pick(200);
        text->isAutoAdaptiveWidthHeight = pick(2) == 0;
        text->SetText(line);
        UiMesh mesh;
        text->GetMesh(mesh);
        for (const UiVertex& one : mesh.vertices)
            ASSERT_TRUE(std::isfinite(one.position.x) && std::isfinite(one.position.y)) << line;
    }
}

} // namespace
} // namespace Orvan
