#pragma once

namespace Orvan {

// Makes a call when the scope is left, however that comes: `const Finally rest{[this] { mIsBusy = false; }};`
// What the call throws would end the program.
template <class Call> struct Finally {
    Call call;
    ~Finally() { call(); }
};
template <class Call> Finally(Call) -> Finally<Call>;

} // namespace Orvan
