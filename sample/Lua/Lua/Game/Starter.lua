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
    Starter.TakePicture("login", 30)
end

-- Keeps a picture of the screen after so many frames: the game often runs where nobody sees it.
function Starter.TakePicture(name, frames)
    Routine.Start(function()
        for _ = 1, frames do Routine.Wait() end
        UtilLua.Capture(name .. ".png", nil)
        print(("a picture of the %s: %s"):format(name, UtilLua.GetReadCapturePath(name .. ".png")))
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
