#pragma once

#include "engine/scene/Animation.h"
#include "engine/scene/LineRenderer.h"
#include "engine/ui/Image.h"

namespace Orvan {

// Lets the animation events of templates play a clip of its object.
class EasyAnimation : public Behaviour {
    ORVAN_TYPE(EasyAnimation, Behaviour)

public:
    void PlayAnim(int /*go*/, const std::string& name) { _anim->Play(name); }

private:
    void OnObjectCreated() override { _anim = GetComponent<Animation>(); }

    Ref<Animation> _anim;
};

// Fills an image up to a part of it. It never empties one by and by.
class FillImageAnimation : public Behaviour {
    ORVAN_TYPE(FillImageAnimation, Behaviour)
    static void Describe(TypeInfo& type);

public:
    Ref<Image> img;
    float target = 1;
    float time = 0.3f; // seconds

    void Play(); // on from where it is

private:
    void OnObjectEnabled() override;
    void OnFrameUpdate() override;

    float ori = 0, speed = 0; // the part now, and what is added in a second
};

// Draws a line through points, one stretch after the other.
class TriangleAnimation : public Behaviour {
    ORVAN_TYPE(TriangleAnimation, Behaviour)
    static void Describe(TypeInfo& type);

public:
    Ref<LineRenderer> render; // hidden until the first time
    std::vector<Vec3> points;
    float Speed = 1; // stretches a second

    void Replay();

private:
    void OnObjectCreated() override { render->SetEnabled(false); }
    void OnFrameUpdate() override;

    float process = 0; // stretches that are drawn
};

// Fades the graphic on its object whenever that is shown.
class UIFade : public Behaviour {
    ORVAN_TYPE(UIFade, Behaviour)
    static void Describe(TypeInfo& type);

public:
    float delay = 0, duration = 0; // seconds
    float fromAlpha = 0, toAlpha = 0;

    void StartFade() { fading = true; }
    float TagetAlpha() const; // for the time that has passed

private:
    void OnObjectCreated() override { targetGraphic = GetComponent<Graphic>(); }
    void OnObjectEnabled() override;
    void OnFrameUpdate() override;

    Ref<Graphic> targetGraphic;
    float fadeTime = 0;
    bool fading = false;
};

} // namespace Orvan
