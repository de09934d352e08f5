-- The player's switch for sounds and music. The device remembers it.
Sound = {}

local UtilLua = Orvan.UtilLua
local kOff = "sound off" -- key of the stored setting

-- Rows of Config/Json/Gen/CfgAudio.txt.
Sound.Victory, Sound.Music = 4, 100

function Sound.IsOn() return UtilLua.GetCache():GetInt(kOff) == 0 end

function Sound.Switch(isOn)
    UtilLua.GetCache():SaveInt(kOff, isOn and 0 or 1)
    Sound.Apply()
end

-- To be called once at the start, too.
function Sound.Apply()
    local audio = UtilLua.GetAudioMgr()
    if Sound.IsOn() then
        audio:OpenSound()
        audio:OpenBg()
    else
        audio:CloseSound()
        audio:CloseBg()
    end
end
