-- The ground that a demonstration takes place on.
Stage = {}

local UtilLua = Orvan.UtilLua

-- Shows the model; the battle's camera looks down on it until the function that this gives is called.
function Stage.Show(model)
    local camera = VexelEngine.SceneObject.Find("MainCamera").transform
    local place, angles, ground = camera.position, camera.euler, nil
    camera.position, camera.euler = Vec3.New(0, 15, -10), Vec3.New(52, 0, 0)
    UtilLua.LoadGo(model, function(object) ground = object end)
    return function()
        camera.position, camera.euler = place, angles
        if ground then UtilLua.UnLoadGo(ground) end
    end
end
