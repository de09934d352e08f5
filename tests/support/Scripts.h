#pragma once

#include <map>

#include "core/OrvanProfiler.h"
#include "engine/Console.h"
#include "script/OrvanLua.h"
#include "script/runtime/Binder.h"

namespace Orvan {

// An open VM whose script files are given as texts.
struct Scripts {
    Scripts() {
        OrvanLua::handler = [this](const std::string& name) -> std::optional<Bytes> {
            ++reads[name];
            const auto found = files.find(name);
            if (found == files.end()) return std::nullopt;
            return Bytes(found->second.begin(), found->second.end());
        };
    }

    ~Scripts() { OrvanLua::handler = nullptr; }

    // Runs a chunk and gives its first result.
    template <class R = void> R Do(const std::string& chunk) {
        files["chunk"] = chunk;
        return state->Call<R>("dofile", "chunk");
    }

    // The text of the error that a chunk ends with, without the way to it.
    std::string ErrorOf(const std::string& chunk) {
        try {
            Do(chunk);
        } catch (const ScriptException& failure) {
            const std::string text = failure.what();
            return text.substr(0, text.find("\nstack traceback:"));
        }
        return "no error";
    }

    std::map<std::string, std::string> files;
    std::map<std::string, int> reads;
    std::unique_ptr<Script::State> state = std::make_unique<Script::State>();
};

} // namespace Orvan
