#pragma once

#include <map>

#include "core/Main.h"
#include "core/UtilFile.h"
#include "engine/EngineLoop.h"
#include "engine/SceneObject.h"
#include "script/LuaMgr.h"
#include "script/OrvanLua.h"

namespace Orvan {

// The scripts as start-up brings them up, on a kernel that runs already; they end with it.
class GameScripts {
public:
    using Reader = OrvanLua::LoadFileHandler;

    // Files that are not in `files` come from the reader.
    explicit GameScripts(Reader reader = ReadSample) {
        OrvanLua::handler = [this, reader](const std::string& name) {
            const auto found = files.find(name);
            return found == files.end() ? reader(name) : UtilFile::StringToByte(found->second);
        };
        Behaviour* root = SceneObject::Create("Starter")->AddComponent<Behaviour>();
        const RoutineHandle bind = root->StartRoutine(mgr.LoadBind(root));
        while (!bind.IsDone())
            EngineLoop::Step(0.1f);
        root->StartRoutine(mgr.Init(root));
    }

    ~GameScripts() {
        Do("Starter = {Quit = function() end}");
        mgr.Shutdown();
        mgr.Dispose();
        OrvanLua::handler = nullptr;
    }

    template <class R = void> R Do(const std::string& chunk) {
        files["chunk"] = chunk;
        return mgr.GetState()->Call<R>("dofile", "chunk");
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

    static std::optional<Bytes> ReadSample(const std::string& name) {
        const std::string path = "sample/Lua/Lua/" + name + ".lua";
        if (!UtilFile::IsExistFile(path)) return std::nullopt;
        return UtilFile::ReadFileContent(path);
    }

    std::map<std::string, std::string> files;
    LuaMgr& mgr = LuaMgr::Instance();
};

} // namespace Orvan
