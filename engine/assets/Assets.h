#pragma once

#include "engine/SceneObject.h"
#include "engine/assets/AudioClip.h"
#include "engine/assets/Texture.h"

namespace Orvan {

// A text or any other file that the engine hands out as it is.
class TextAsset : public EngineObject {
    ORVAN_TYPE(TextAsset, EngineObject)

public:
    explicit TextAsset(Bytes content = {}) : mContent(std::move(content)) {}
    const Bytes& GetBytes() const { return mContent; }
    std::string Text() const; // without a byte-order mark

private:
    Bytes mContent;
};

// A named part of a texture, in pixels from its lower left corner.
class Sprite : public EngineObject {
    ORVAN_TYPE(Sprite, EngineObject)

    static void Describe(auto& type) {
        type.Field("texture", &Sprite::texture)
            .Field("rect", &Sprite::rect)
            .Field("border", &Sprite::border)
            .Field("pivot", &Sprite::pivot)
            .Field("padding", &Sprite::padding)
            .Field("vertices", &Sprite::vertices)
            .Field("triangles", &Sprite::triangles);
    }

public:
    Ref<Texture> texture;
    Rect rect;
    Vec4 border{0, 0, 0, 0};  // left, bottom, right, top: kept unstretched
    Vec2 pivot{0.5f, 0.5f};   // as a fraction of the size
    Vec4 padding{0, 0, 0, 0}; // of its edges that are transparent: left, bottom, right, top
    // A shape close around the picture, in pixels of `rect`. Empty: the whole of it
    std::vector<Vec2> vertices;
    std::vector<int> triangles;

    Rect Uv() const; // of its texture; the whole one when it has none
};

// Base of records that are made in an editor and loaded as assets. The described fields of a derived
// class are the keys of its JSON file, whose "type" is the class's full name.
class DataAsset : public EngineObject {
    ORVAN_TYPE(DataAsset, EngineObject)
};

// A curve that is shared as an asset.
class CurveAsset : public DataAsset {
    ORVAN_TYPE(CurveAsset, DataAsset)

    static void Describe(auto& type) { type.Field("curve", &CurveAsset::curve); }

public:
    AnimationCurve curve;
};

// A scene as its file has it. `Scenes` makes its objects.
class SceneAsset : public EngineObject {
    ORVAN_TYPE(SceneAsset, EngineObject)

    static void Describe(auto& type) { type.Field("top", &SceneAsset::top); }

public:
    Ref<SceneObject> top; // an inactive template whose children are the scene's objects

protected:
    void FinishDestroy() override;
};

} // namespace Orvan
