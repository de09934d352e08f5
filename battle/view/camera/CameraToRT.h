#pragma once

#include "core/MonoSingleton.h"
#include "engine/scene/Camera.h"
#include "ui/controls/ImageEx.h"

namespace Orvan {

// Stands on the camera of the floor. The floor is drawn anew in each frame, or once into a picture.
class CameraToRT : public SingletonBehaviour<CameraToRT> {
    ORVAN_TYPE(CameraToRT, SBehaviour)
    static void Describe(TypeInfo& type);

public:
    void SetHighQuality();
    void SetLowQuality();
    void SetCameraVisible(bool isVisible); // it goes 2 seconds after it was switched off
    void HideCamera() { mCamera->SetEnabled(false); }

    Ref<Texture> rt;       // the picture; empty until it is used
    Ref<RawImageEx> image; // shows it

protected:
    void InitMono() override;

private:
    Ref<Camera> mCamera;
};

// Shows in a raw image what a camera sees.
class RenderTextureMaker : public Behaviour {
    ORVAN_TYPE(RenderTextureMaker, Behaviour)
    static void Describe(TypeInfo& type);

public:
    Ref<Camera> reanderCameral;
    Ref<RawImage> image; // the one on the object when there is no other

private:
    void OnObjectCreated() override;
    void OnObjectStart() override;
};

} // namespace Orvan
