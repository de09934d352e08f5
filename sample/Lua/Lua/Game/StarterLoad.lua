-- Runs first. Names the scripts that the game needs from the start: one is loaded in each frame.
local UtilLua = Orvan.UtilLua

UtilLua.AddSeeFrame() -- shows the frame rate, and the errors that nobody catches
UtilLua.AddRequire("Game/Notify")
UtilLua.AddRequire("Game/Sound")
UtilLua.AddRequire("Game/View")
UtilLua.AddRequire("Demo/Stage")
UtilLua.AddRequire("Demo/TowerLevel")
UtilLua.AddRequire("Demo/HeroMatch")
UtilLua.AddRequire("Demo/Tour")
UtilLua.FinishRequire(1)
