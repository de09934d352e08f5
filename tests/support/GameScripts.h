#pragma once

#include "core/util/UtilFile.h"
#include "engine/EngineLoop.h"
#include "engine/SceneObject.h"
#include "script/LuaMgr.h"
#include "support/Scripts.h"

namespace Orvan {

// The scripts as start-up brings them up, on a kernel that runs already; they end with it.
class GameScripts : public ScriptFiles {
public:
    explicit GameScripts(Reader reader = ReadSample) : ScriptFiles(std::move(reader)) {
        Behaviour* root = SceneObject::Create("Starter")->AddComponent<Behaviour>();
        const RoutineHandle bind = root->StartRoutine(mgr.LoadBind(root));
        while (!bind.IsDone())
            EngineLoop::Step(0.1f);
        root->StartRoutine(mgr.Init(root));
    }

    ~GameScripts() { mgr.Dispose(); }

    static std::optional<Bytes> ReadSample(const std::string& name) {
        const std::string path = "sample/Lua/Lua/" + name + ".lua";
        if (!UtilFile::IsExistFile(path)) return std::nullopt;
        return UtilFile::ReadFileContent(path);
    }

    LuaMgr& mgr = LuaMgr::Instance();
};

} // namespace Orvan
