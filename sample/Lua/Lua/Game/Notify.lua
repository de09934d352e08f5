-- Gets the events that native code raises for the scripts.
Notify = {}

function Notify.CtrlCsToLua(key, ...) end

function Notify.ViewCsToLua(key, ...) end
