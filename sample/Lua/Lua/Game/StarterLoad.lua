-- Runs first. Names the scripts that the game needs from the start, in the order in which they are loaded.
local UtilLua = Orvan.UtilLua

UtilLua.AddRequire("Game/Notify")
UtilLua.AddRequire("Game/Sound")
UtilLua.AddRequire("Game/View")
UtilLua.AddRequire("Game/BattleView")
UtilLua.AddRequire("Demo/Stage")
UtilLua.AddRequire("Demo/Guide")
UtilLua.AddRequire("Demo/Levels")
UtilLua.AddRequire("Demo/TowerLevel")
UtilLua.AddRequire("Demo/HeroMatch")
UtilLua.AddRequire("Demo/Tour")
UtilLua.FinishRequire(1)
