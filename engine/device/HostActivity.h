#pragma once

#include <deque>
#include <functional>
#include <map>
#include <string>

#include "base/Value.h"

namespace Orvan {

// The application that hosts the game on a phone. There is none here: every call is recorded and answered by
// `replies`, which tests and programs fill in.
class HostActivity {
public:
    struct Request {
        std::string method;
        ValueList values;
    };

    using Reply = std::function<Value(const ValueList& values)>;

    // What the method gives, or none. Throws `Error` for one that the host does not have.
    template <class... Args> static Value Call(const std::string& method, const Args&... values) {
        return Answer({method, {ToValue(values)...}});
    }

    static std::map<std::string, Reply> replies; // an empty one gives none
    static std::deque<Request> requests;         // the last thousand

private:
    static Value Answer(Request request);
};

} // namespace Orvan
