#pragma once

namespace Orvan {

// Makes a call when the scope is left, however that comes: `const Finally rest{[this] { mIsBusy = false; }};`
template <class Call> struct Finally {
    Call call;
    ~Finally() { call(); }
};
template <class Call> Finally(Call) -> Finally<Call>;

} // namespace Orvan
