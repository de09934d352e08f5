-- The sample's game: shows the login window for a moment, then quits.
local UtilLua = Orvan.UtilLua

Starter = {}

-- `mode`: 0 for the normal game, else that of an editor.
function Starter.Init(mode)
    print("welcome, start mode " .. mode)
    Routine.Start(function()
        UtilLua.OpenFacade("Login", false, "guest")
        Routine.Wait(1)
        UtilLua.CloseFacade("Login")
        UtilLua.HideNativeView()
        Routine.Wait(1)
        UtilLua.UserQuit()
    end)
end

function Starter.Pause(paused)
    print(paused and "paused" or "resumed")
end

-- Messages of native code; type 0 tells of a reported failure.
function Starter.CSToLua(type, data) end

function Starter.Quit()
    print("goodbye")
end
