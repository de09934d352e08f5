#pragma once

#include "battle/hud/framework/UIPoolableFactory.h"

namespace Orvan {

// An item that shows one record: a value, or a `shared_ptr` that may be empty and that both sides may change.
template <class T> class UIPoolableBase : public UIPoolBase {
public:
    using Record = T;

    const T& Data() const { return _data; }

    void Set(T data) {
        _data = std::move(data);
        ShowRecord();
    }

    void Remove() override {
        _data = {};
        UIPoolBase::Remove();
    }

protected:
    bool IsVaildData() const override {
        if constexpr (requires { _data == nullptr; }) {
            return _data != nullptr;
        } else {
            return true;
        }
    }

    T _data{};
};

// The same with a call every frame while it is shown and its template has arrived.
template <class T> class UIPoolableUpdateBase : public UIPoolableBase<T> {
public:
    void OnFrame(const Value&) {
        if (this->IsCreated() && this->IsActiveAndEnabled()) OnUpdateFrame();
    }

protected:
    virtual void OnUpdateFrame() = 0;
    void OnObjectEnabled() override { timer.Start({this, &UIPoolableUpdateBase::OnFrame}); }
    void OnObjectDisabled() override { timer.Stop(); }

private:
    UpdateTimer timer;
};

} // namespace Orvan
