#pragma once

#include <map>

#include "core/log/OrvanProfiler.h"
#include "engine/device/Console.h"
#include "script/OrvanLua.h"
#include "script/runtime/Binder.h"

namespace Orvan {

// Script files given as texts, and chunks for the open VM.
class ScriptFiles {
public:
    using Reader = OrvanLua::LoadFileHandler;

    // Files that are not in `files` come from the reader.
    explicit ScriptFiles(Reader reader) {
        OrvanLua::handler = [this, reader = std::move(reader)](const std::string& name) {
            ++reads[name];
            const auto found = files.find(name);
            if (found == files.end()) return reader(name);
            return std::optional<Bytes>(std::in_place, found->second.begin(), found->second.end());
        };
    }

    ~ScriptFiles() { OrvanLua::handler = nullptr; }

    // Runs a chunk and gives its first result.
    template <class R = void> R Do(const std::string& chunk) {
        files["chunk"] = chunk;
        return Script::State::Current()->Call<R>("dofile", "chunk");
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
};

// An open VM with no files but the given ones.
struct Scripts : ScriptFiles {
    Scripts() : ScriptFiles([](const std::string&) { return std::nullopt; }) {}
    std::unique_ptr<Script::State> state = std::make_unique<Script::State>();
};

} // namespace Orvan
