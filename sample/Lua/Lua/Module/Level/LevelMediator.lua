-- The screen of a tower battle: nothing but what every battle has.
local UtilLua = Orvan.UtilLua

LevelMediator = {}
local mediator, panel, view

function LevelMediator.InitUI(native)
    mediator, view = native, BattleView.New()
    panel = UtilLua.AddLuaView("UI/Battle/LevelView.prefab", view, mediator)
end

function LevelMediator.OnEnter(game)
    UtilLua.Open(panel, mediator)
    view:Show(game)
end

function LevelMediator.OnExit() UtilLua.Close(panel, mediator) end

function LevelMediator.Clear() mediator, panel, view = nil, nil, nil end
