#pragma once

#include "core/modules/BaseMono.h"
#include "ui/binder/ComViewLoader.h"

namespace Orvan {

// Base of native widgets that bind their own objects and show one record: a value, or a `shared_ptr` that may
// be empty.
template <class D> class UIComWithLoaderBase : public SBehaviour {
public:
    void SetData(D data) {
        _data = std::move(data);
        Refresh();
    }

    void Refresh() {
        if (!_loader) return;
        if constexpr (requires { _data == nullptr; }) {
            if (_data == nullptr) return;
        }
        OnRefresh();
    }

    // A component added to an object of the widget's tree, and found again by the object.
    template <class T> T* AddCom(SceneObject& go) {
        T* component = go.AddComponent<T>();
        _dictCom.Set(go.InstanceId(), component);
        return component;
    }

    // Throws `KeyNotFound` or `InvalidCast`.
    template <class T> T* GetCom(const SceneObject& go) const {
        return &Cast<T>(*_dictCom.Get(go.InstanceId()));
    }

protected:
    void InitMono() override {
        _loader = std::make_shared<ComViewLoader>(&GetSceneObject());
        OnAddNames();
        _loader->LoadWidget();
        OnInitFinish();
    }

    virtual void OnAddNames() = 0; // declares the widgets
    virtual void OnInitFinish() = 0;
    virtual void OnRefresh() = 0;

    std::shared_ptr<ComViewLoader> _loader;
    D _data{};

private:
    SlotMap<int, Ref<SBehaviour>> _dictCom;
};

// Base of the pooled items of the UI.
class UIBase : public BaseMono {
    ORVAN_TYPE(UIBase, BaseMono)

protected:
    UIBase() = default;
};

} // namespace Orvan
