/*
 * Starts tweens on UI objects and hands them out as handles or plain pointers. How a value is read
 * and written lies with the functions of TweenValues; here the start, end, ease and completion are
 * chosen. MyTeener and MySequence wrap a tween for its holder, while AnimationMgr sets a start
 * value and hangs its callback on through CallOnce. Start values are read when a tween begins, not
 * when it is made, so a value to come back to has to be captured beforehand. Highlights share one
 * id, by which a running one is ended before the next reads the text.
 */
#include "ui/widgets/motion/TweenUtil.h"

#include <fmt/format.h>

#include "core/util/UtilObject.h"
#include "engine/ui/Image.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "ui/controls/GrayMgr.h"
#include "ui/widgets/motion/QorlTweens.h"
#include "ui/widgets/motion/TweenValues.h"

namespace Orvan {

ORVAN_DEFINE(MyTeener)
ORVAN_DEFINE(MySequence)
ORVAN_DEFINE(TweenUtil)

namespace {

constexpr const char* kHighlight = "TweenText";

// Calls the function as the tween completes, and lets go of it.
void CallOnce(Tween& tween, const ScriptFunction& f) {
    // The init capture makes a copy that is not const, as std::exchange has to write to it. The
    // closure is already empty when the function runs. An empty f adds no handler.
    if (f) tween.onComplete += [f = f]() mutable { std::exchange(f, {})(); };
}

TweenUtil::Teener Wrap(Tween* tween) {
    return std::make_shared<MyTeener>(tween);
}

// A text that is still green gets back what it had, or the next one would take that for its own.
void EndHighlight(const Text& text) {
    for (Tween* running : Tween::Find(&text, kHighlight))
        running->Kill(true);
}

// The text in green, until the sequence is over.
Sequence* Highlight(Text& text, const std::string& str) {
    // The color is captured before the text turns green, or green would be put back at the end.
    // The id lets EndHighlight find the sequence, and the Ref is checked because the text may be
    // gone by then.
    Sequence* sequence = Sequence::Create(&text);
    sequence->id = kHighlight;
    sequence->onComplete += [text = Ref(&text), color = text.color] {
        if (text) text->color = color;
    };
    text.color = Color::Green;
    text.text = str;
    return sequence;
}

} // namespace

void MyTeener::Kill() const {
    if (t) t->Kill();
}

void MyTeener::Pause() const {
    if (t) t->Pause();
}

void MyTeener::Play() const {
    if (t) t->Play();
}

// Drops every handler on the tween, not just one that was set here. With an empty f, none is left
// afterwards.
void MyTeener::OnComplete(const ScriptFunction& f) const {
    if (!t) return;
    t->onComplete.Clear();
    CallOnce(*t, f);
}

void MyTeener::SetEase(const AnimationCurve& curve) const {
    if (!t) return;
    // The curve comes into play through this kind of ease, so both are set together.
    t->ease = Ease::Curve;
    t->curve = curve;
}

// Unlike CallOnce, the lambda keeps its function after a call, so a sequence that is restarted can
// call it again.
void MySequence::AppendCallback(const ScriptFunction& f) {
    AddFun(f);
    seq->AppendCallback([f] { f(); });
}

void MySequence::OnComplete(const ScriptFunction& f) {
    AddFun(f);
    // Takes earlier handlers off the sequence; their functions still stay in mfuns until Clear()
    // is called on this object.
    seq->onComplete.Clear();
    seq->onComplete += [f] { f(); };
}

void MySequence::Pause() const {
    if (seq) seq->Pause();
}

void MySequence::Play() const {
    if (seq) seq->Play();
}

void MySequence::Kill() const {
    if (seq) seq->Kill();
}

void MySequence::Restart() const {
    if (seq) seq->Restart();
}

TweenUtil::Teener TweenUtil::PlayMove(SceneObject& object, const std::vector<Vec3>& pos, float duration) {
    Transform& place = object.GetTransform();
    // The path is built when the tween begins, from where the object is then. If the first point
    // is that very place, it is skipped, so the path has no stretch without length: at (0,0,0),
    // the points (0,0,0) and (10,0,0) give a path of two points, not three. Without points the
    // path is the current place alone, and the object stays there.
    return Wrap(TweenPlace(place, duration, [&place, pos]() -> Tween::Setter {
        std::vector<Vec3> points{place.LocalPosition()};
        const bool isThere = !pos.empty() && pos.front() == points.front();
        points.insert(points.end(), pos.begin() + (isThere ? 1 : 0), pos.end());
        return [&place, path = CurvedPath(std::move(points))](float part) {
            place.SetLocalPosition(path.At(part));
        };
    }));
}

TweenUtil::Teener TweenUtil::PlayMoveTo(SceneObject& object, const Vec3& pos, float duration) {
    return Wrap(TweenLocalPosition(object.GetTransform(), pos, duration));
}

TweenUtil::Teener TweenUtil::PlayColor(Graphic& graphic, const Vec3& endValue, float duration) {
    // Three numbers hold no alpha, so the end alpha is fixed at 0.
    return Wrap(TweenColor(graphic, {endValue.x, endValue.y, endValue.z, 0}, duration));
}

TweenUtil::Teener TweenUtil::PlayScale(SceneObject& object, const Vec3& endValue, float duration) {
    return Wrap(TweenScale(object.GetTransform(), endValue, duration));
}

// Starts from the angles that the transform reports as the tween begins; LocalEulerUI passes its
// own start instead.
void TweenUtil::PlayRoate(SceneObject& object, const Vec3& endValue, float duration) {
    Transform& place = object.GetTransform();
    TweenAngles(
        place, [&place] { return place.LocalEuler(); }, endValue, duration);
}

TweenUtil::Teener TweenUtil::TweenValue(Text& text, std::int64_t endValue, float duration) {
    return Wrap(TweenNumber(
        text,
        [&text] {
            // Read without the gray markup, as the tween begins. A text that is no whole 64-bit
            // number goes through the looser conversion of UtilObject.
            const std::string now = GrayText::Plain(text);
            const auto whole = ParseLong(now);
            return whole ? *whole : UtilObject::ToInt(Value(now));
        },
        endValue, [](std::int64_t value) { return ToText(value); }, duration));
}

// The text itself is not read, so it may hold anything before. The format is copied into the
// lambda, since the tween outlives the caller's string.
Tween* TweenUtil::TweenValueWithFormat(Text& text, std::int64_t startValue, std::int64_t endValue,
                                       const std::string& fmt, float duration) {
    return TweenNumber(
        text, [startValue] { return startValue; }, endValue,
        [fmt](std::int64_t value) { return Format(fmt, value); }, duration);
}

TweenUtil::Teener TweenUtil::TweenTimeValue(Text& text, int startValue, int endValue, float duration) {
    GrayText::SetPlain(text, ToText(startValue));
    // From 125 to 0 it counts down and begins with "02:05"; from 5 to 10 it counts up, but from 0.
    // There are no hours: 3600 is "60:00".
    const int from = endValue < startValue ? startValue : 0;
    Tween* tween = TweenNumber(
        text, [from] { return from; }, endValue,
        [](std::int64_t value) { return fmt::format("{:02}:{:02}", value / 60, value % 60); }, duration);
    // A clock has to tick evenly, so the ease is set to linear.
    tween->ease = Ease::Linear;
    return Wrap(tween);
}

void TweenUtil::TweenText(Text& text, const std::string& str, float zoomScale, float scaleTime) {
    // Comes before the scale is read: in the middle of a running zoom, the text would otherwise
    // take the zoomed scale for its own and keep it.
    EndHighlight(text);
    Transform& place = text.GetTransform();
    const Vec3 scale = place.LocalScale();
    Highlight(text, str)
        ->Append(TweenScale(place, scale * zoomScale, scaleTime))
        ->Append(TweenScale(place, scale, scaleTime));
}

void TweenUtil::TweenTextFont(Text& text, const std::string& str, int targetFontSize, float scaleTime) {
    EndHighlight(text);
    // text.fontSize is read while the sequence is put together, before the first tween changes it,
    // so the second one leads back to the old size. With a scaleTime of 0.1 the whole takes 0.1 +
    // 0.2 + 0.1 + 0.05 = 0.45 seconds, and the green lasts as long.
    Highlight(text, str)
        ->Append(TweenFontSize(text, targetFontSize, scaleTime))
        ->AppendInterval(0.2f)
        ->Append(TweenFontSize(text, text.fontSize, scaleTime))
        ->AppendInterval(0.05f);
}

Tween* TweenUtil::TweenSlider(Slider& slider, float targetValue, float totalTime) {
    // The caller gets the sequence around the tween, so stopping that stops the slider.
    return Sequence::Create(&slider)->Append(TweenSliderValue(slider, targetValue, totalTime));
}

void TweenUtil::TweenChildScale(SceneObject& object, int childIndex, float scale, float duration) {
    Transform& parent = object.GetTransform();
    if (childIndex >= parent.ChildCount()) return;
    const Ref child = parent.Child(childIndex);
    // Its own scale has to be read before the next line overwrites it.
    const Vec3 end = child->LocalScale();
    child->SetLocalScale(Vec3::One * scale);
    PlayScale(object, Vec3::One, duration);
    Sequence* sequence = Sequence::Create(&*child)->Append(TweenScale(*child, end, duration));
    sequence->onComplete += [child] {
        if (child) child->SetLocalScale(Vec3::One);
    };
}

void TweenUtil::TweenCanvasAlpha(SceneObject& object, float fromApha, float toAlpha, float duration) {
    // Begin takes the duration before the two alphas, unlike this method.
    QorlTweenCanvas::Begin(object, duration, fromApha, toAlpha);
}

void AnimationMgr::LocalMoveUI(SceneObject& go, const Vec3& ori, const Vec3& to, float duration,
                               Call onFinish) {
    go.GetTransform().SetLocalPosition(ori);
    // The handle is dropped after this line; the tween goes on without it and keeps the callback.
    CallOnce(*TweenUtil::PlayMoveTo(go, to, duration)->t, onFinish);
}

void AnimationMgr::LocalMoveAnchorUI(SceneObject& go, Vec2 ori, Vec2 to, float duration, Call onFinish) {
    // Set at once, so the tween finds it as its start when it begins.
    go.GetTransform().AddRect().anchoredPosition = ori;
    LocalMoveToAnchorUI(go, to, duration, onFinish);
}

void AnimationMgr::LocalMoveToAnchorUI(SceneObject& go, Vec2 to, float duration, Call onFinish) {
    CallOnce(*TweenAnchored(go.GetTransform(), to, duration), onFinish);
}

void AnimationMgr::LocalScaleUI(SceneObject& go, const Vec3& ori, const Vec3& to, float duration,
                                Call onFinish) {
    go.GetTransform().SetLocalScale(ori);
    CallOnce(*TweenScale(go.GetTransform(), to, duration), onFinish);
}

void AnimationMgr::LocalEulerUI(SceneObject& go, const Vec3& ori, const Vec3& to, float duration,
                                Call onFinish) {
    Transform& place = go.GetTransform();
    place.SetLocalEuler(ori);
    // The start is passed as given rather than read back from the rotation, where 360 and 0 are
    // the same: from 360 to 0 stays a full turn.
    CallOnce(*TweenAngles(
                 place, [ori] { return ori; }, to, duration),
             onFinish);
}

void AnimationMgr::MoveUI(SceneObject& go, const Vec3& ori, const Vec3& to, float duration, Call onFinish) {
    go.GetTransform().SetPosition(ori);
    CallOnce(*TweenPosition(go.GetTransform(), to, duration), onFinish);
}

void AnimationMgr::FadeImage(SceneObject& go, float ori, float to, float duration, Call onFinish) {
    Graphic& image = *Ref(go.GetComponent<Image>());
    // Copied with its red, green and blue, so that the color tween changes nothing but the alpha,
    // from ori to to.
    Color end = image.color;
    image.color.a = ori;
    end.a = to;
    CallOnce(*TweenColor(image, end, duration), onFinish);
}

void AnimationMgr::FollowTarget(SceneObject& go, const SceneObject& target, float duration, Call onFinish) {
    // The position is taken once, here; the target may move on or vanish without effect on the
    // tween.
    CallOnce(*TweenPosition(go.GetTransform(), target.GetTransform().Position(), duration), onFinish);
}

void AnimationMgr::Lerp(SceneObject& go, const Vec3& ori, const Vec3& to, float rate) {
    go.GetTransform().SetPosition(Vec3::Lerp(ori, to, rate));
}

} // namespace Orvan
