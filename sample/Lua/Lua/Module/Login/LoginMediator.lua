-- The login window: when its view is there, is shown and goes. Each module has such a table.
require("Module/Login/LoginView")
local UtilLua = Orvan.UtilLua

LoginMediator = {}
local mediator, panel, view

-- The template is loaded: Config/Json/ModuleConfig.txt names it.
function LoginMediator.InitUI(native)
    mediator, view = native, LoginView.New()
    panel = UtilLua.AddLuaView("UI/Login/LoginView.prefab", view, mediator)
    print("login: view built")
end

-- With what the module was opened with; the first time, the view runs its `BuildUI` here.
function LoginMediator.OnEnter(name, play)
    print("login: hello " .. name)
    UtilLua.Open(panel, mediator)
    view:Greet(name, play)
end

function LoginMediator.OnReEnter(name, play)
    print("login: hello again " .. name)
    view:Greet(name, play)
end

function LoginMediator.OnExit()
    UtilLua.Close(panel, mediator)
    print("login: closed")
end

-- The view is gone. The next opening starts with `InitUI`.
function LoginMediator.Clear()
    mediator, panel, view = nil, nil, nil
end
