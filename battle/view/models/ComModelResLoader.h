#pragma once

#include "base/Queue.h"
#include "base/SlotMap.h"
#include "battle/view/quality/ShaderMgr.h"
#include "io/assets/ModelPoolMgr.h"

namespace Orvan {

// Where a body carries a part: the name of the child that it is attached to.
ORVAN_ENUM(eModelHangingPoint, _weaponLeft = 0, _weaponRight = 1, _Back = 2, _Float01 = 3, _Float02 = 4,
           _Float03 = 5, turn = 6, _chest = 7, _head = 8)

// Loads a model and then its weapons and decorations, one after the other, puts them together and hands over
// the body. Describe it, call `StartLoad`, and `Clear` in the end, at any time: that gives back all there is
// and drops what is on its way. Good for one model.
class ComModelResLoader : public Shared, public std::enable_shared_from_this<ComModelResLoader> {
    ORVAN_TYPE(ComModelResLoader, Shared)

public:
    using PartDict = SlotMap<std::string, std::string>; // hanging point's number -> asset path

    Orvan::ResourceRefType BodyType = ResourceRefType::Other;
    std::function<void(SceneObject& body)> Callback; // the model is complete; never comes when it is missing

    explicit ComModelResLoader(eModelShaderType shaderType) : _shaderType(shaderType) {}

    // For the scripts: calls back with the body and the loader.
    static std::shared_ptr<ComModelResLoader> NewRole(const std::string& roleResPath, const Vec3& posInit,
                                                      const ScriptFunction& callback, int type);

    void AddBaseAssets(const std::string& roleResPath, const Vec3& posInit);
    void AddMainAssets(const std::string& roleResPath, const Vec3& posInit, const PartDict& weaponDic);
    void AddWeapon(const std::string& key, const std::string& value) { WeaponDict.Set(key, value); }
    void AddDecoration(const std::string& key, const std::string& value) { DecorationDict.Set(key, value); }
    void AddDecoration(const PartDict& decorationDict) { DecorationDict = decorationDict; }
    void SetUseFarInitPos(bool isFar) { IsUseFarAwayInitPos = isFar; } // where the body waits for its parts
    void SetCheckDirty(ModelPoolMgr::OnCheckDirty onCheck) { mIsWanted = std::move(onCheck); }
    void StartLoad();

    SceneObject* GetView() const { return Body.get(); } // null until it arrives
    void AddTo(SceneObject& go, int hangingIndex);      // somebody else's object
    void SetWeaponVisible(bool show);
    void ChangeToBlack(bool isBlack);

    void UnloadDecoration(); // weapons, too
    void UnloadBody();
    void ClearWeaponList() { WeaponList.clear(); }
    void Clear();

private:
    struct ModelQueue {
        std::string ResPath;
        int Point; // eModelHangingPoint
    };

    // Null when there is no such model.
    using Arrived = void (ComModelResLoader::*)(SceneObject* go);
    void Load(const std::string& path, Orvan::ResourceRefType type, Arrived arrived);
    void OnBody(SceneObject* go);
    void OnPart(SceneObject* go);
    void LoadNext();
    void Complete();
    void Attach(SceneObject& part, const std::string& point) const;
    void ApplyBlack() const;

    eModelShaderType _shaderType;
    ModelPoolMgr::OnCheckDirty mIsWanted;
    std::string BodyPath;
    PartDict WeaponDict, DecorationDict;
    Vec3 PosInit;
    bool IsUseFarAwayInitPos = true;

    Ref<SceneObject> Body;
    std::vector<Ref<SceneObject>> WeaponList;                          // those attached
    SlotMap<std::string, std::vector<Ref<SceneObject>>> mPointToParts; // those loaded
    Queue<ModelQueue> mWaiting;
    std::string mPoint; // of the part on its way
    bool _isCleared = false;
    bool _isBlack = false;
};

} // namespace Orvan
