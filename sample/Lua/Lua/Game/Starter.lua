-- The sample's game: the login screen, then a menu of battles.
local UtilLua = Orvan.UtilLua

Starter = {}

-- `mode`: 0 for the normal game, else that of an editor.
function Starter.Init(mode)
    print("welcome, start mode " .. mode)
    Sound.Apply()
    UtilLua.GetAudioMgr():PlayBgById(Sound.Music, true)
    UtilLua.OpenFacade("Login", false, "guest", function(name, hero)
        print(("%s plays as %s"):format(name, hero))
        Routine.Start(function()
            Routine.Wait() -- the login window goes first
            Tour.Play()
            UtilLua.UserQuit()
        end)
    end)
    UtilLua.HideNativeView()
end

function Starter.Pause(paused)
    print(paused and "paused" or "resumed")
end

-- Messages of native code; type 0 tells of a reported failure.
function Starter.CSToLua(type, data) end

function Starter.Quit()
    print("goodbye")
end
