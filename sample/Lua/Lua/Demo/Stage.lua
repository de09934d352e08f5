-- The ground that a demonstration takes place on.
Stage = {}

local UtilLua = Orvan.UtilLua
local kFixedView = 3 -- fingers don't move the camera

-- Shows the model, until the function that this gives is called. The battle's camera looks down on it from
-- `position`, by that many degrees.
function Stage.Show(model, position, degrees)
    UtilLua.GetMainCam():SetCameraParams(position.x, position.y, position.z, degrees, 0, 0, kFixedView, 60, 0, 0, 0, 0,
        60, 60)
    local ground
    UtilLua.LoadGo(model, function(object) ground = object end)
    return function()
        if ground then UtilLua.UnLoadGo(ground) end
    end
end
