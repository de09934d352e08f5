#include "engine/render/UiPainter.h"

#include <algorithm>

#include "base/Text.h"
#include "engine/SceneObject.h"
#include "engine/device/Gui.h"
#include "engine/device/Screen.h"
#include "engine/render/View.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Font.h"
#include "engine/ui/Text.h"
#include "engine/ui/UiScene.h"
#include "engine/ui/UiSpace.h"

namespace Orvan {
namespace {

constexpr float kMaxGlyphSize = 256; // pixels; larger ones are stretched

// Calls back for each surface of the mesh with its corners. Two triangles of one rectangle are one surface.
template <class Call>
void ForEachFace(const UiMesh& mesh, const Placement& place, Polygon& face, Call&& call) {
    const std::vector<int>& t = mesh.triangles;
    const auto corner = [&](std::size_t i) {
        const UiVertex& one = mesh.vertices.at(static_cast<std::size_t>(t[i]));
        return Vertex{place(one.position.ToVec3()), one.uv, one.color};
    };
    for (std::size_t i = 0; i + 2 < t.size(); i += 3) {
        face.assign({corner(i), corner(i + 1), corner(i + 2)});
        if (i + 5 < t.size() && t[i + 3] == t[i + 2] && t[i + 5] == t[i]) {
            face.push_back(corner(i + 4));
            i += 3;
        }
        call();
    }
}

} // namespace

void UiPainter::Draw(const UiElement& element, const View& view) {
    if (!element.isVisible || element.alpha <= 0 || element.clip.width <= 0 || element.clip.height <= 0)
        return;
    const Graphic& graphic = *element.graphic;
    Style style{{}, nullptr, Look(graphic.GetMaterial())};
    style.look.tint.a *= element.alpha;
    if (const Outline* outline = graphic.GetComponent<Outline>(); outline && outline->IsEnabled()) {
        style.color = &outline->effectColor;
        const Vec2 far = outline->effectDistance;
        for (const Vec2 offset : {far, Vec2{far.x, -far.y}, Vec2{-far.x, far.y}, -far}) {
            style.offset = offset;
            Draw(element, view, style);
        }
        style.offset = {};
        style.color = nullptr;
    }
    Draw(element, view, style);
}

void UiPainter::Draw(const UiElement& element, const View& view, const Style& style) {
    const Graphic& graphic = *element.graphic;
    if (const Text* text = As<Text>(&graphic)) return DrawGlyphs(*text, element, view, style);
    const Texture* texture = graphic.MainTexture();
    SDL_Texture* image = texture ? mPainter.GetImages().Find(*texture, style.look.image) : nullptr;
    mMesh.Clear();
    graphic.BuildMesh(mMesh);
    for (UiVertex& one : mMesh.vertices) {
        one.position += style.offset;
        if (style.color)
            one.color = {style.color->r, style.color->g, style.color->b, style.color->a * one.color.a};
        one.color = one.color * style.look.tint;
    }
    ForEachFace(mMesh, Placement(graphic.GetTransform()), mPolygon, [&] {
        view.Project(mPolygon);
        DrawClipped(element, view, image);
    });
}

void UiPainter::DrawGlyphs(const Text& text, const UiElement& element, const View& view, const Style& style) {
    const Placement place(text.GetTransform());
    // How many pixels a unit of the text takes, so that characters are drawn in the size in which they
    // appear.
    const auto onScreen = [&](Vec2 point) {
        return UiSpace::ToScreen(place(point.ToVec3()), view.GetCamera());
    };
    const float scale = Vec2::Distance(onScreen({0, 1}), onScreen({0, 0}));
    if (!(scale > 0)) return;
    Font& font = text.font ? *text.font : Font::Default();
    for (const TextGlyph& glyph : text.Glyphs()) {
        const float wanted = static_cast<float>(glyph.size) * scale;
        const int size = static_cast<int>(std::round(std::clamp(wanted, 1.0f, kMaxGlyphSize)));
        const DrawnGlyph drawn = mPainter.GetImages().Find(font, glyph.code, size);
        if (!drawn.sheet) continue;
        const float unit = static_cast<float>(glyph.size) / static_cast<float>(size);
        const Rect ink{glyph.pen.x + style.offset.x + drawn.ink.x * unit,
                       glyph.pen.y + style.offset.y + drawn.ink.y * unit, drawn.ink.width * unit,
                       drawn.ink.height * unit};
        const Color own = style.color ? Color{style.color->r, style.color->g, style.color->b,
                                              style.color->a * glyph.color.a}
                                      : glyph.color;
        mMesh.Clear();
        mMesh.AddQuad(ink, drawn.uv, own * style.look.tint);
        ForEachFace(mMesh, place, mPolygon, [&] {
            view.Project(mPolygon);
            DrawClipped(element, view, drawn.sheet);
        });
    }
}

void UiPainter::DrawClipped(const UiElement& element, const View& view, SDL_Texture* texture) {
    CutToPlace(mPolygon, element.clip);
    if (!element.mask) return mPainter.Draw(mPolygon, texture);
    for (const Polygon& shape : AreaOf(*element.mask, view)) {
        mPart = mPolygon;
        CutToShape(mPart, shape);
        mPainter.Draw(mPart, texture);
    }
}

const std::vector<Polygon>& UiPainter::AreaOf(const Mask& mask, const View& view) {
    if (const auto known = mAreas.find(&mask); known != mAreas.end()) return known->second;
    std::vector<Polygon> shapes;
    const Graphic& graphic = *mask.GetComponent<Graphic>();
    const Texture* texture = graphic.MainTexture();
    UiMesh mesh;
    graphic.BuildMesh(mesh);
    Polygon face;
    ForEachFace(mesh, Placement(mask.GetTransform()), face, [&] {
        view.Project(face);
        if (!texture) return shapes.push_back(face);
        for (const Rect& uv : mPainter.GetImages().Shape(*texture)) {
            shapes.push_back(face);
            CutToUv(shapes.back(), uv);
        }
    });
    if (const Mask* above = mask.Above()) {
        std::vector<Polygon> inner;
        for (const Polygon& outside : AreaOf(*above, view)) {
            for (const Polygon& shape : shapes) {
                inner.push_back(shape);
                CutToShape(inner.back(), outside);
            }
        }
        shapes.swap(inner);
    }
    std::erase_if(shapes, [](const Polygon& shape) { return shape.size() < 3; });
    return mAreas[&mask] = std::move(shapes);
}

void UiPainter::DrawRect(const Rect& place, const Rect& uv, Color color, SDL_Texture* texture) {
    mPolygon = {{{place.x, place.y, 0}, {uv.x, uv.y}, color},
                {{place.x, place.YMax(), 0}, {uv.x, uv.YMax()}, color},
                {{place.XMax(), place.YMax(), 0}, {uv.XMax(), uv.YMax()}, color},
                {{place.XMax(), place.y, 0}, {uv.XMax(), uv.y}, color}};
    CutToPlace(mPolygon, View(nullptr).Pixels());
    mPainter.Draw(mPolygon, texture);
}

void UiPainter::DrawGui() {
    constexpr Color kButton{0.15f, 0.15f, 0.15f, 0.8f};
    Font& font = Font::Default();
    for (const Gui::Item& item : Gui::Items()) {
        const float top = static_cast<float>(Screen::height) - item.place.y;
        const std::u16string text = ToUtf16(item.text);
        Vec2 pen{item.place.x, top - font.Ascent(item.fontSize)};
        if (item.kind == Gui::Item::ButtonItem) {
            DrawRect({item.place.x, top - item.place.height, item.place.width, item.place.height}, {},
                     kButton * item.color, nullptr);
            float width = 0;
            for (const char16_t unit : text)
                width += font.GetGlyph(unit, item.fontSize).advance;
            pen += {(item.place.width - width) / 2, (font.LineHeight(item.fontSize) - item.place.height) / 2};
        }
        for (const char16_t unit : text) {
            const DrawnGlyph glyph = mPainter.GetImages().Find(font, unit, item.fontSize);
            const Rect ink{pen.x + glyph.ink.x, pen.y + glyph.ink.y, glyph.ink.width, glyph.ink.height};
            if (glyph.sheet) DrawRect(ink, glyph.uv, item.color, glyph.sheet);
            pen.x += font.GetGlyph(unit, item.fontSize).advance;
        }
    }
}

} // namespace Orvan
