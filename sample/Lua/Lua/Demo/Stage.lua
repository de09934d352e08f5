-- The ground that a battle takes place on, and the camera that looks at it.
Stage = {}

local UtilLua = Orvan.UtilLua
local kFixedView = 3 -- fingers don't move the camera

-- Shows the model, until the function that this gives is called. The battle's camera looks down on it from
-- `place`, by that many degrees. Screens whose width is less than `ratio` (1.775) times their height see it from
-- further away, so that nothing is cut off.
function Stage.Show(model, place, degrees, ratio)
    ratio = ratio or 1.775
    local ground, isOver
    UtilLua.LoadGo(model, function(object)
        ground = object
        if isOver then UtilLua.UnLoadGo(ground) end -- the player has left while it was loaded
    end)
    local middle = Vec3.New(place.x, 0, place.z + place.y / math.tan(math.rad(degrees)))
    local watch = Routine.Start(function()
        local shown
        while true do -- the player may change the window's size
            local screen = UtilLua.GetScreenSize()
            local distance = math.max(1, ratio * screen.y / screen.x)
            if distance ~= shown then
                local eye = middle + (place - middle) * distance
                UtilLua.GetMainCam():SetCameraParams(eye.x, eye.y, eye.z, degrees, 0, 0, kFixedView, 60, 0, 0, 0, 0,
                    60, 60)
                shown = distance
            end
            Routine.Wait()
        end
    end)
    return function()
        isOver = true
        Routine.Stop(watch)
        if ground then UtilLua.UnLoadGo(ground) end
    end
end
