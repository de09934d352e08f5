/*
 * Points to the script host in use, at first one whose look-ups are all empty, so that Get has an
 * object to return.
 */
#include "core/modules/ScriptHost.h"

namespace Orvan {
namespace {

class NoScripts : public ScriptHost {
    ScriptFunction FindFunction(std::string_view) override { return {}; }

    ScriptTable FindTable(std::string_view) override { return {}; }

    ScriptTable NewTable() override { return {}; }
};

NoScripts sNone;
ScriptHost* sHost = &sNone;

} // namespace

ScriptHost& ScriptHost::Get() {
    return *sHost;
}

void ScriptHost::Install(ScriptHost* host) {
    // The host isn't owned here: whoever installs it must install null before destroying it.
    sHost = host ? host : &sNone;
}

} // namespace Orvan
