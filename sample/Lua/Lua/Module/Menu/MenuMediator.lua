-- The menu. It is opened with the page that it is to show: `MenuView:Show` tells what is in it.
require("Module/Menu/MenuView")
local UtilLua = Orvan.UtilLua

MenuMediator = {}
local mediator, panel, view

function MenuMediator.InitUI(native)
    mediator, view = native, MenuView.New()
    panel = UtilLua.AddLuaView("UI/Menu/MenuView.prefab", view, mediator)
end

function MenuMediator.OnEnter(page)
    UtilLua.Open(panel, mediator)
    view:Show(page)
end

function MenuMediator.OnReEnter(page) view:Show(page) end

function MenuMediator.OnExit() UtilLua.Close(panel, mediator) end

function MenuMediator.Clear() mediator, panel, view = nil, nil, nil end
