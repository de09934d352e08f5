// The tweens that templates can describe.

#include "base/Random.h"
#include "engine/device/Screen.h"
#include "engine/scene/Camera.h"
#include "engine/scene/SpriteRenderer.h"
#include "engine/ui/Image.h"
#include "ui/controls/GrayMgr.h"
#include "ui/widgets/motion/OrvanTweenAnimation.h"
#include "ui/widgets/motion/TweenShapes.h"
#include "ui/widgets/text/InlineText.h"

namespace Orvan {

using Kind = TweenAnimationKind;

namespace {

// Halves go to the even neighbour in the default rounding mode: 2.5 becomes 2, and 3.5 becomes 4.
Vec3 Whole(const Vec3& v) {
    return {std::nearbyint(v.x), std::nearbyint(v.y), std::nearbyint(v.z)};
}

// Of a rectangle: its anchored position, with its own depth.
Vec3 PlaceOf(Transform& place) {
    return place.Rect() ? place.Rect()->anchoredPosition.ToVec3(place.LocalPosition().z) : place.Position();
}

void SetPlace(Transform& place, const Vec3& value) {
    if (!place.Rect()) return place.SetPosition(value);
    // `depth` still carries the old x and y, so it is written before the anchored position, which
    // then has the last word on both.
    Vec3 depth = place.LocalPosition();
    depth.z = value.z;
    place.SetLocalPosition(depth);
    place.AddRect().anchoredPosition = value.ToVec2();
}

struct ColorAccess {
    std::function<Color()> get;
    std::function<void(const Color&)> set;
    // Without a getter the component has no colour that can be changed, and the callers build no
    // tween.
    explicit operator bool() const { return get != nullptr; }
};

ColorAccess ColorOf(Component& target) {
    // Both functions refer to the component's own field and hold no copy, so they may be used only
    // while the component lives. `Change` checks its owner before it calls the setter.
    const auto field = [](Color& color) {
        return ColorAccess{[&color] { return color; }, [&color](const Color& value) { color = value; }};
    };
    // Asked before `Renderer`, so that a sprite is coloured by its own field and not through a
    // material, even if it counts as a renderer too.
    if (auto* sprite = As<SpriteRenderer>(&target)) return field(sprite->color);
    if (auto* renderer = As<Renderer>(&target)) {
        // Fetched once, when the tween is built: a material that the renderer gets later is not
        // followed. One without `_Color` is read as white.
        const Ref<Material> material = renderer->GetMaterial();
        if (!material) return {};
        return {
            [material] { return material->Has("_Color") ? material->Get<Color>("_Color") : Color::White; },
            [material](const Color& value) { material->Set("_Color", Value(value)); }};
    }
    if (auto* image = As<Image>(&target)) return field(image->color);
    if (auto* text = As<Text>(&target)) return field(text->color);
    return {};
}

// Characters that stand for the last ones of a text.
std::string Scrambled(OrvanTweenAnimation::ScrambleMode mode, const std::string& own, int count) {
    using enum OrvanTweenAnimation::ScrambleMode;
    static const std::string upper = "ABCDEFGHIJKLMNOPQRSTUVWXYZ", lower = ToLower(upper),
                             digits = "0123456789";
    // In UTF-16 an index picks a whole letter even where the custom characters take several bytes
    // in UTF-8. The default, for `All`, joins letters of both cases and digits.
    const std::u16string from = ToUtf16(mode == Uppercase   ? upper
                                        : mode == Lowercase ? lower
                                        : mode == Numerals  ? digits
                                        : mode == Custom    ? own
                                                            : upper + lower + digits);
    std::u16string result;
    // `None` and an empty set of custom characters give an empty text, as does a count of 0 or
    // less.
    while (mode != None && !from.empty() && count-- > 0)
        result +=
            from[static_cast<std::size_t>(Random::Presentation().Range(0, static_cast<int>(from.size())))];
    return ToUtf8(result);
}

} // namespace

// From the begin value, or from what is there when the tween begins.
template <class T>
Tween* OrvanTweenAnimation::Change(Component& owner, std::function<T()> get,
                                   std::function<void(const T&)> set, const T& end,
                                   const std::type_identity_t<T>* begin) {
    // Copied, because `begin` may point to a local of the caller, as it does for `Scale`.
    const std::optional<T> start = begin ? std::optional(*begin) : std::nullopt;
    return Tween::Create(
        &GetSceneObject(), duration,
        [owner = Ref(&owner), get, set, end, start, isAdded = isRelative]() -> Tween::Setter {
            // Runs only when the setter is asked for, so a missing begin value is read from the
            // owner then. From 10 with an end of 30, half the way gives 20; if relative, 30 is the
            // way itself and half of it gives 25.
            const T from = start ? *start : get(), way = isAdded ? end : end - from;
            return [owner, set, from, way](float part) {
                if (owner) set(from + way * part);
            };
        });
}

Tween* OrvanTweenAnimation::Build() {
    Transform& own = GetTransform();
    switch (animationType) {
    case Kind::Move:
        return BuildMove();
    case Kind::LocalMove:
        return Change<Vec3>(
            own, [&own] { return own.LocalPosition(); },
            [&own, isWhole = optionalBool0](const Vec3& v) { own.SetLocalPosition(isWhole ? Whole(v) : v); },
            endValueV3, &beginValueV3);
    case Kind::Rotate: {
        auto* place = As<Transform>(target);
        return place ? Rotate(*place, false) : nullptr;
    }
    case Kind::LocalRotate:
        return Rotate(own, true);
    case Kind::Scale: {
        // With `optionalBool0` the single float counts for all three axes, and the vectors are
        // ignored.
        const Vec3 begin = optionalBool0 ? Vec3::One * beginValueFloat : beginValueV3;
        return Change<Vec3>(
            own, [&own] { return own.LocalScale(); }, [&own](const Vec3& v) { own.SetLocalScale(v); },
            optionalBool0 ? Vec3::One * endValueFloat : endValueV3, &begin);
    }
    case Kind::Color:
        return BuildColor();
    case Kind::Fade:
        return BuildFade();
    case Kind::Text:
        return BuildText();
    case Kind::None:
        return nullptr;
    default:
        // Depends on the order of the enum: what is left before `CameraAspect` are the punches and
        // shakes. A new kind without a case of its own lands in one of these two by its place.
        return animationType < Kind::CameraAspect ? BuildPath() : BuildCamera();
    }
}

Tween* OrvanTweenAnimation::BuildMove() {
    auto* place = As<Transform>(target);
    if (!place) return nullptr;
    return Change<Vec3>(
        *place, [place] { return PlaceOf(*place); },
        [place, isWhole = optionalBool0](const Vec3& v) { SetPlace(*place, isWhole ? Whole(v) : v); },
        endValueV3, &beginValueV3);
}

Tween* OrvanTweenAnimation::Rotate(Transform& place, bool isLocal) {
    const Quaternion begin = Quaternion::Euler(beginValueV3);
    Vec3 way = endValueV3;
    // True for the last two modes, whose end value is a turn to add and not an angle to reach.
    const bool isAdded = optionalRotationMode >= RotationMode::WorldAxisAdd;
    if (!isAdded && !isRelative) way = way - beginValueV3;
    if (optionalRotationMode == RotationMode::Fast && !isRelative) {
        // From 10 to 350 degrees the way is 340, which becomes -20. `FastBeyond360` skips this, so
        // a way of 720 stays two full turns.
        for (float* angle : {&way.x, &way.y, &way.z}) // the short way round
            *angle = std::remainder(*angle, 360.0f);
    }
    const auto turned = [=, from = beginValueV3, mode = optionalRotationMode](double part) {
        // Full turns are left out: after days of `Incremental` loops a float has no room for them.
        const auto angle = [part](float degrees) {
            return static_cast<float>(std::fmod(degrees * part, 360));
        };
        const Vec3 turn{angle(way.x), angle(way.y), angle(way.z)};
        // Multiplied from the left the turn goes about the axes of the world or parent, from the
        // right about the object's own. The remaining modes add up the angles themselves, always
        // from the begin value and not from the rotation found.
        if (mode == RotationMode::WorldAxisAdd) return Quaternion::Euler(turn) * begin;
        if (mode == RotationMode::LocalAxisAdd) return begin * Quaternion::Euler(turn);
        return Quaternion::Euler(from + turn);
    };
    return Tween::Create(&GetSceneObject(), duration, [=, place = Ref(&place)]() -> Tween::Setter {
        return [=](double part) {
            if (!place) return;
            isLocal ? place->SetLocalRotation(turned(part)) : place->SetRotation(turned(part));
        };
    });
}

Tween* OrvanTweenAnimation::BuildColor() {
    // Must come before `Change`, which copies the flag: relative colours would add the end to the
    // begin instead of moving towards it.
    isRelative = false;
    const ColorAccess color = ColorOf(*target);
    return color ? Change<Color>(*target, color.get, color.set, endValueColor, &beginValueColor) : nullptr;
}

Tween* OrvanTweenAnimation::BuildFade() {
    isRelative = false;
    ColorAccess color = ColorOf(*target);
    if (auto* text = As<InlineText>(target)) {
        // Set as soon as the tween is built, even if it still has a delay. `Change` gets no begin
        // value below, so a fade starts from the alpha it finds, which for this text is the one
        // set here.
        text->color.a = beginValueFloat;
        color = {[text] { return text->color; }, [text](const Color& value) { text->color = value; }};
    }
    if (!color) return nullptr;
    const auto fade = [color](float alpha) {
        // The colour is read anew at each step, so changes that others make to red, green and blue
        // in the meantime are kept.
        Color faded = color.get();
        faded.a = alpha;
        color.set(faded);
    };
    return Change<float>(
        *target, [color] { return color.get().a; }, fade, endValueFloat, nullptr);
}

Tween* OrvanTweenAnimation::BuildText() {
    auto* text = As<Text>(target);
    if (!text) return nullptr;
    const GrowingText end(endValueString, optionalBool0);
    const GrowingText begin(beginValueString, false);
    const std::u16string old = ToUtf16(beginValueString);
    return Tween::Create(
        &GetSceneObject(), duration,
        [=, text = Ref(text), mode = optionalScrambleMode, own = optionalString,
         isAdded = isRelative]() -> Tween::Setter {
            return [=](float part) {
                if (!text) return;
                // Of 5 letters, half the way is 2.5 and shows 2. The clamp is needed because an
                // ease may overshoot and give a part below 0 or above 1.
                const int count =
                    std::clamp(RoundEvenToInt(part * static_cast<float>(end.Length())), 0, end.Length());
                std::string shown = end.First(count);
                if (isAdded) {
                    shown = ToUtf8(old) + shown;
                } else if (mode != ScrambleMode::None) {
                    // Fills up the letters still to come, so that the text has its final length
                    // while it grows.
                    shown += Scrambled(mode, own, end.Length() - count);
                } else if (count < end.Length()) { // takes the place of the old one by and by
                    // "World" turning into "Hello" shows "Herld" after 2 letters. The `min`
                    // matters when the old text is shorter, as `substr` throws for a start beyond
                    // the end. Once all letters are there, a longer old text loses its rest too.
                    shown += ToUtf8(old.substr(std::min(old.size(), static_cast<std::size_t>(count))));
                }
                GrayText::SetPlain(*text, shown);
            };
        });
}

// Swings add to where the object is, so that several of them go together.
Tween* OrvanTweenAnimation::BuildPath() {
    const bool isShake = animationType >= Kind::ShakePosition;
    const bool isPosition = animationType == Kind::PunchPosition || animationType == Kind::ShakePosition;
    // Swings of the position move the `target`; those of rotation and scale work on the
    // component's own object.
    auto* place = isPosition ? As<Transform>(target) : &GetTransform();
    if (!place) return nullptr;
    const auto swing = [&](const Vec3& strength, void (*add)(Transform&, const Vec3&)) {
        const Swings swings = isShake ? Shake(strength, duration, optionalInt0, optionalFloat0)
                                      : Punch(strength, duration, optionalInt0, optionalFloat0);
        const bool isWhole = isPosition && optionalBool0;
        return Tween::Create(&GetSceneObject(), duration,
                             [=, place = Ref(place), ease = easeType, curve = easeCurve]() -> Tween::Setter {
                                 return [=, last = Vec3::Zero](float part) mutable {
                                     // Only the difference to the last offset is added: offsets of
                                     // 3 and then 1 move the object by 3 and then by -2, and
                                     // whatever else moves it is kept. Rounding comes before the
                                     // difference, so that its errors do not pile up.
                                     Vec3 offset = SwingAt(swings, part, ease, curve);
                                     if (isWhole) offset = Whole(offset);
                                     if (place) add(*place, offset - std::exchange(last, offset));
                                 };
                             });
    };
    if (animationType == Kind::PunchRotation || animationType == Kind::ShakeRotation) {
        return swing(endValueV3,
                     [](Transform& one, const Vec3& way) { one.SetLocalEuler(one.LocalEuler() + way); });
    }
    if (!isPosition) {
        return swing(endValueV3,
                     [](Transform& one, const Vec3& way) { one.SetLocalScale(one.LocalScale() + way); });
    }
    const auto move = [](Transform& one, const Vec3& way) {
        one.SetLocalPosition(one.LocalPosition() + way);
    };
    if (place->Rect()) { // in its plane; shaken rectangles do both
        Tween* anchored = swing(endValueV3.ToVec2().ToVec3(), move);
        if (!isShake) return anchored;
        // `CreateTween` sets the ease only of the tween it gets back, which is the second one.
        // Here the swings have the ease already, so applying another to the whole would bend it
        // twice.
        anchored->ease = Ease::Linear;
    }
    return swing(endValueV3, move);
}

Tween* OrvanTweenAnimation::BuildCamera() {
    auto* camera = As<Camera>(target);
    if (!camera) return nullptr;
    // Refers to the field inside the camera, which is also the owner, so nothing is written once
    // the camera is gone.
    const auto change = [&]<class T>(T& field, const T& begin, const T& end) {
        return Change<T>(
            *camera, [&field] { return field; }, [&field](const T& value) { field = value; }, end, &begin);
    };
    switch (animationType) {
    case Kind::CameraAspect:
        return change(camera->aspect, beginValueFloat, endValueFloat);
    case Kind::CameraBackgroundColor:
        return change(camera->background, beginValueColor, endValueColor);
    case Kind::CameraFieldOfView:
        return change(camera->fieldOfView, beginValueFloat, endValueFloat);
    case Kind::CameraOrthoSize:
        return change(camera->orthographicSize, beginValueFloat, endValueFloat);
    case Kind::CameraPixelRect:
    case Kind::CameraRect: {
        const bool isPixels = animationType == Kind::CameraPixelRect;
        const auto set = [=](const Vec4& v) {
            // Asked at each step, so a change of the screen's size is followed. On 1920 by 1080
            // pixels, a rectangle of 960, 0, 960, 1080 becomes 0.5, 0, 0.5, 1.
            const Vec2 size = isPixels ? Screen::Size() : Vec2::One;
            camera->viewport = {v.x / size.x, v.y / size.y, v.z / size.x, v.w / size.y};
        };
        // The getter may be null because a begin value is given, and `Change` then never calls it.
        return Change<Vec4>(*camera, nullptr, set, endValueRect, &beginValueRect);
    }
    default:
        return nullptr;
    }
}

} // namespace Orvan
