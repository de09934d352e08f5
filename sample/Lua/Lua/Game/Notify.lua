-- Gets the events that native code raises, and hands each to the script that listens to it.
Notify = {}

local listeners = {}

-- `call` runs at each event of that name from now on; nil ends that. core/modules/EventKeys.h has the names.
function Notify.Listen(event, call)
    listeners[Orvan.UtilLua.GetHash(event)] = call
end

function Notify.CtrlCsToLua(key, ...)
    if listeners[key] then listeners[key](...) end
end

Notify.ViewCsToLua = Notify.CtrlCsToLua
