/*
 * Paints the elements of the user interface and the items of `Gui` as polygons for the `Painter`.
 * An element gets its style first; then its mesh is fetched, coloured, fitted with characters
 * drawn at the size they have on the screen, split into faces, projected, and cut to the clip
 * rectangle and the mask. `mMesh`, `mSheets`, `mPolygon` and `mPart` are workspaces that the next
 * drawing overwrites. `mAreas` keeps the shapes of a mask once they are known, for the elements
 * that follow.
 */
#include "engine/render/UiPainter.h"

#include <algorithm>

#include "base/Text.h"
#include "engine/SceneObject.h"
#include "engine/device/Gui.h"
#include "engine/device/Screen.h"
#include "engine/render/View.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Font.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/UiScene.h"
#include "engine/ui/UiSpace.h"

namespace Orvan {
namespace {

constexpr float kMaxGlyphSize = 256; // pixels; larger ones are stretched

// Calls back for each surface of the mesh with its corners in `face`, and tells the place of its first
// triangle. Two triangles of one rectangle are one surface.
template <class Call>
void ForEachFace(const UiMesh& mesh, const Placement& place, DrawnPolygon& face, Call&& call) {
    const std::vector<int>& t = mesh.triangles;
    const auto corner = [&](std::size_t i) {
        const UiVertex& one = mesh.vertices.at(static_cast<std::size_t>(t[i]));
        return Vertex{place(one.position.ToVec3()), one.uv, one.color};
    };
    for (std::size_t i = 0; i + 2 < t.size(); i += 3) {
        // Kept because `i` may move on to the second triangle below, while characters are found by
        // their first.
        const std::size_t first = i;
        face.assign({corner(i), corner(i + 1), corner(i + 2)});
        // The pattern 0 1 2 2 3 0. The indices alone decide; the places of the corners are not
        // compared.
        if (i + 5 < t.size() && t[i + 3] == t[i + 2] && t[i + 5] == t[i]) {
            face.push_back(corner(i + 4));
            i += 3;
        }
        call(first);
    }
}

DrawnPolygon CornersOf(const Rect& place, const Rect& uv = {}, const Color& color = {}) {
    return {{{place.x, place.y, 0}, {uv.x, uv.y}, color},
            {{place.x, place.YMax(), 0}, {uv.x, uv.YMax()}, color},
            {{place.XMax(), place.YMax(), 0}, {uv.XMax(), uv.YMax()}, color},
            {{place.XMax(), place.y, 0}, {uv.XMax(), uv.y}, color}};
}

// Marks the area's pixels whose middle lies in the shape; rows from the top.
void Mark(std::vector<Color32>& pixels, const Rect& area, const DrawnPolygon& shape) {
    constexpr float kSlack = 0.1f; // so that no rounding error parts neighbours
    const Rect bounds = BoundsOf(shape);
    const float top = std::min(area.YMax(), bounds.YMax());
    // Goes through the middles of the pixel rows, from the lowest that the shape can touch.
    for (float y = std::max(area.y, std::floor(bounds.y)) + 0.5f; y < top; ++y) {
        // Starts the wrong way round, so that a row which no side crosses marks nothing.
        float from = area.XMax(), to = area.x;
        for (std::size_t i = 0; i < shape.size(); ++i) {
            const Vec3 &a = shape[i].place, &b = shape[(i + 1) % shape.size()].place;
            // Only sides with one end below the row's middle and the other not below it count.
            // Level sides drop out, so the division cannot be by zero, and a corner exactly on the
            // middle is not lost. Filling between the outermost crossings suits convex shapes.
            if ((a.y < y) == (b.y < y)) continue;
            const float x = a.x + (b.x - a.x) * (y - a.y) / (b.y - a.y);
            from = std::min(from, x);
            to = std::max(to, x);
        }
        to = std::min(area.XMax(), to);
        // Heights grow upwards but rows are counted from the top: in an area from 0 to 4, the
        // height 0.5 belongs to row 3.
        const int row = static_cast<int>(area.YMax() - y) * static_cast<int>(area.width);
        // The first middle that is not left of the side, give or take the slack: 2.3 and 2.55 both
        // begin with the pixel whose middle is 2.5.
        for (float x = std::max(area.x, std::ceil(from - 0.5f - kSlack)) + 0.5f; x < to; ++x)
            pixels[static_cast<std::size_t>(row + static_cast<int>(x - area.x))].a = 255;
    }
}

// The screen's edge may have given a turned shape an upright side.
bool IsUpright(const DrawnPolygon& shape) {
    for (std::size_t i = 0; i < shape.size(); ++i) {
        const Vec3 side = shape[(i + 1) % shape.size()].place - shape[i].place;
        if (std::min(std::abs(side.x), std::abs(side.y)) >= 0.01f) return false;
    }
    return true;
}

// The whole pixels of the screen around the shapes.
Rect PixelsAround(const std::vector<DrawnPolygon>& shapes) {
    DrawnPolygon corners;
    for (const DrawnPolygon& shape : shapes)
        corners.insert(corners.end(), shape.begin(), shape.end());
    const Rect bounds = BoundsOf(corners);
    const float left = std::max(0.0f, std::floor(bounds.x)), low = std::max(0.0f, std::floor(bounds.y));
    const float right = std::min(Screen::Size().x, std::ceil(bounds.XMax()));
    const float top = std::min(Screen::Size().y, std::ceil(bounds.YMax()));
    // Shapes wholly off the screen would give negative sizes, which `FitPixels` would turn into
    // huge numbers of pixels.
    return {left, low, std::max(0.0f, right - left), std::max(0.0f, top - low)};
}

// Turned shapes would be rounded one by one, and leave gaps: rectangles of whole pixels take their place.
void FitPixels(std::vector<DrawnPolygon>& shapes) {
    // A single shape has no neighbour to part from, and upright ones share their edges after
    // rounding.
    if (shapes.size() < 2 || std::ranges::all_of(shapes, IsUpright)) return;
    const Rect area = PixelsAround(shapes);
    const int width = static_cast<int>(area.width), height = static_cast<int>(area.height);
    std::vector<Color32> pixels(static_cast<std::size_t>(width) * static_cast<std::size_t>(height),
                                {0, 0, 0, 0});
    for (const DrawnPolygon& shape : shapes)
        Mark(pixels, area, shape);
    shapes.clear();
    // The parts run from 0 to 1 and are scaled back to the screen: 0.25 of an area that is 8 wide
    // and begins at 100 lies at 102.
    for (const Rect& part : ShapeOf(pixels, width, height))
        shapes.push_back(CornersOf({area.x + part.x * area.width, area.y + part.y * area.height,
                                    part.width * area.width, part.height * area.height}));
}

} // namespace

void UiPainter::Draw(const UiElement& element, const View& view) {
    if (!element.isVisible || element.alpha <= 0 || element.clip.width <= 0 || element.clip.height <= 0)
        return;
    const Graphic& graphic = *element.graphic;
    Style style{{}, nullptr, Look(graphic.GetMaterial())};
    // Part of the tint, so that it fades the outline as well as the graphic itself.
    style.look.tint.a *= element.alpha;
    if (element.control) style.look.tint = style.look.tint * element.control->StateColor();
    if (const Outline* outline = graphic.GetComponent<Outline>(); outline && outline->IsEnabled()) {
        style.color = &outline->effectColor;
        const Vec2 far = outline->effectDistance;
        // Four copies, one towards each diagonal, drawn first so that the graphic covers them: a
        // distance of (1, -1) also gives (1, 1), (-1, -1) and (-1, 1).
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
    const Texture* texture = graphic.MainTexture();
    SDL_Texture* image = texture ? mPainter.GetImages().Find(*texture, style.look.image) : nullptr;
    // Fetched again for each copy of an outline, because the steps below change the mesh in place.
    graphic.GetMesh(mMesh);
    for (UiVertex& one : mMesh.vertices) {
        one.position += style.offset;
        // An outline replaces the colour but keeps the corner's alpha as a factor, so faint text
        // has a faint outline.
        if (style.color)
            one.color = {style.color->r, style.color->g, style.color->b, style.color->a * one.color.a};
        one.color = one.color * style.look.tint;
        // A gray image alone is not enough, since a coloured corner would tint it again. Pure red
        // becomes 0.3 in all three.
        if (style.look.image == ImageKind::Gray)
            one.color.r = one.color.g = one.color.b =
                one.color.r * 0.3f + one.color.g * 0.59f + one.color.b * 0.11f;
    }
    const Placement place(graphic.GetTransform());
    // Has to come before the faces are read: it moves corners, replaces their texture places and
    // fills `mSheets`.
    FitCharacters(place, view);
    std::size_t next = 0; // character
    ForEachFace(mMesh, place, mPolygon, [&](std::size_t triangle) {
        // A character takes six indices, and the list must be in the order of the mesh. At index
        // 6, a character that began at 0 is over and one that begins at 6 is current.
        while (next < mSheets.size() && mMesh.characters[next].first + 6 <= triangle)
            ++next;
        const bool isCharacter = next < mSheets.size() && mMesh.characters[next].first <= triangle;
        // Without this it would show as a filled rectangle, as the painter takes null for a plain
        // surface.
        if (isCharacter && !mSheets[next]) return; // it has no ink
        view.Project(mPolygon);
        DrawClipped(element, view, isCharacter ? mSheets[next] : image);
    });
}

void UiPainter::FitCharacters(const Placement& place, const View& view) {
    mSheets.clear();
    if (mMesh.characters.empty()) return;
    const auto onScreen = [&](Vec2 point) {
        return UiSpace::ToScreen(place(point.ToVec3()), view.GetCamera());
    };
    const float scale = Vec2::Distance(onScreen({0, 1}), onScreen({0, 0})); // pixels a unit
    for (const auto& [triangle, one] : mMesh.characters) {
        const float wanted = static_cast<float>(one.size) * scale;
        // Text of size 20 at a scale of 1.5 is drawn with 30. The comparison also sends zero and
        // not-a-number to 1, before anything is divided by the size.
        const int size = wanted > 1 ? static_cast<int>(std::round(std::min(wanted, kMaxGlyphSize))) : 1;
        const DrawnGlyph drawn = mPainter.GetImages().Find(*one.font, one.code, size, one.style);
        // Also when it is null: the places in this list must match those in `characters`.
        mSheets.push_back(drawn.sheet);
        // The ink rounded to pixels of the screen is not quite the one rounded to pixels of the text.
        const float unit = static_cast<float>(one.size) / static_cast<float>(size);
        // In units of the text, like the mesh; `unit` brings the drawn ink, measured in pixels, to
        // the same measure.
        const Rect ink = one.font->GetGlyph(one.code, one.size, one.style).Ink();
        const Vec2 shift{drawn.ink.x * unit - ink.x, drawn.ink.y * unit - ink.y};
        const Vec2 growth = drawn.ink.Size() * unit - ink.Size();
        const int* corners = &mMesh.triangles.at(triangle);
        for (int i = 0; i < 6; ++i) {
            // The two triangles share corners. Each may be changed only once, or it would be
            // shifted twice and its texture place converted twice.
            if (std::find(corners, corners + i, corners[i]) != corners + i) continue; // of both triangles
            UiVertex& corner = mMesh.vertices.at(static_cast<std::size_t>(corners[i]));
            // Must come before the next line, while the texture place still tells the corner's
            // place within the character: at 0 it is only shifted, at 1 it gets the whole growth
            // too.
            corner.position += shift + Vec2::Scale(growth, corner.uv);
            corner.uv = {drawn.uv.x + drawn.uv.width * corner.uv.x,
                         drawn.uv.y + drawn.uv.height * corner.uv.y};
        }
    }
}

void UiPainter::DrawClipped(const UiElement& element, const View& view, SDL_Texture* texture) {
    CutToPlace(mPolygon, element.clip);
    if (!element.mask) return mPainter.Draw(mPolygon, texture);
    for (const DrawnPolygon& shape : AreaOf(*element.mask, view)) {
        // A fresh copy for each shape, since cutting and drawing use it up.
        mPart = mPolygon;
        CutToShape(mPart, shape);
        mPainter.Draw(mPart, texture);
    }
}

const std::vector<DrawnPolygon>& UiPainter::AreaOf(const Mask& mask, const View& view) {
    if (const auto known = mAreas.find(&mask); known != mAreas.end()) return known->second;
    std::vector<DrawnPolygon> shapes;
    const Graphic& graphic = *mask.GetComponent<Graphic>();
    const Texture* texture = graphic.MainTexture();
    // Its own mesh and face, not the members: an element may be in the middle of drawing from
    // those when it asks for its mask.
    UiMesh mesh;
    graphic.GetMesh(mesh);
    DrawnPolygon face;
    ForEachFace(mesh, Placement(mask.GetTransform()), face, [&](std::size_t) {
        view.Project(face);
        // Without a texture the whole face lets things through; with one, only the parts of it
        // that are not quite transparent.
        if (!texture) return shapes.push_back(face);
        for (const Rect& uv : mPainter.GetImages().Shape(*texture)) {
            shapes.push_back(face);
            CutToUv(shapes.back(), uv);
        }
    });
    FitPixels(shapes);
    if (const Mask* above = mask.Above()) {
        std::vector<DrawnPolygon> inner;
        // What shows must lie in both masks, so each shape is cut with each one outside: 3 shapes
        // and 2 outside give up to 6. Pairs that don't meet are removed below.
        for (const DrawnPolygon& outside : AreaOf(*above, view)) {
            for (const DrawnPolygon& shape : shapes) {
                inner.push_back(shape);
                CutToShape(inner.back(), outside);
            }
        }
        shapes.swap(inner);
    }
    std::erase_if(shapes, [](const DrawnPolygon& shape) { return shape.size() < 3; });
    return mAreas[&mask] = std::move(shapes);
}

void UiPainter::DrawRect(const Rect& place, const Rect& uv, Color color, SDL_Texture* texture) {
    mPolygon = CornersOf(place, uv, color);
    CutToPlace(mPolygon, Screen::Area());
    mPainter.Draw(mPolygon, texture);
}

void UiPainter::DrawGui() {
    constexpr Color kButton{0.15f, 0.15f, 0.15f, 0.8f};
    Font& font = Font::Default();
    for (const Gui::Item& item : Gui::Items()) {
        // `Gui` counts from the top, the painter from the bottom: on a screen 600 high, an item at
        // 10 with a height of 20 reaches from 570 to 590.
        const float top = Screen::Size().y - item.place.y;
        const Rect place{item.place.x, top - item.place.height, item.place.width, item.place.height};
        if (item.kind == Gui::Item::TextureItem) {
            if (item.texture)
                DrawRect(place, item.part, item.color, mPainter.GetImages().Find(*item.texture));
            continue;
        }
        const std::u16string text = ToUtf16(item.text);
        // The pen stands on the base line, one ascent below the item's top.
        Vec2 pen{item.place.x, top - font.Ascent(item.fontSize)};
        if (item.kind == Gui::Item::ButtonItem) {
            DrawRect(place, {}, kButton * item.color, nullptr);
            float width = 0;
            for (const char16_t unit : text)
                width += font.GetGlyph(unit, item.fontSize).advance;
            // Centres the line. In a button 30 high, a line of 20 moves down by 5.
            pen += {(item.place.width - width) / 2, (font.LineHeight(item.fontSize) - item.place.height) / 2};
        }
        for (const char16_t unit : text) {
            if (unit == '\n') {
                pen = {item.place.x, pen.y - Gui::LineHeight(item.fontSize)};
                continue;
            }
            const DrawnGlyph glyph = mPainter.GetImages().Find(font, unit, item.fontSize, FontStyle::Normal);
            const Rect ink{pen.x + glyph.ink.x, pen.y + glyph.ink.y, glyph.ink.width, glyph.ink.height};
            // Characters without ink, such as spaces, draw nothing but still move the pen.
            if (glyph.sheet) DrawRect(ink, glyph.uv, item.color, glyph.sheet);
            pen.x += font.GetGlyph(unit, item.fontSize).advance;
        }
    }
}

} // namespace Orvan
