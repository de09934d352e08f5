-- The ground that a demonstration takes place on.
Stage = {}

local UtilLua = Orvan.UtilLua

-- Shows the model. The battle's camera looks down on it from `position`, by that many degrees, until the function
-- that this gives is called.
function Stage.Show(model, position, degrees)
    local camera = VexelEngine.SceneObject.Find("MainCamera").transform
    local place, angles, ground = camera.position, camera.euler, nil
    camera.position, camera.euler = position, Vec3.New(degrees, 0, 0)
    UtilLua.LoadGo(model, function(object) ground = object end)
    return function()
        camera.position, camera.euler = place, angles
        if ground then UtilLua.UnLoadGo(ground) end
    end
end
