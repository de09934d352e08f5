-- The screen of a match of heroes.
require("Module/Match/MatchView")
local UtilLua = Orvan.UtilLua

MatchMediator = {}
local mediator, panel, view

function MatchMediator.InitUI(native)
    mediator, view = native, MatchView.New()
    panel = UtilLua.AddLuaView("UI/Battle/MatchView.prefab", view, mediator)
end

function MatchMediator.OnEnter(game)
    UtilLua.Open(panel, mediator)
    view:Show(game)
end

function MatchMediator.OnExit() UtilLua.Close(panel, mediator) end

function MatchMediator.Clear() mediator, panel, view = nil, nil, nil end
