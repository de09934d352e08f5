-- Base of the scripts that drive a view or a part of one.
View = class()

-- What widgets can be: `View.Kind.btn` is the kind of "btn_start".
View.Kind = Orvan.WidgetKind

-- To be called first in `BuildUI`, with the names of all widgets that the script uses. From then on
-- `self.btn_start_hash` stands for the widget "btn_start".
function View:Use(...)
    for _, name in ipairs({...}) do
        local kind = name -- the longest that fits: "tog_group_x" is a "tog_group", not a "tog"
        repeat kind = kind:match("(.+)_") until not kind or View.Kind[kind]
        if not kind then error(name .. " begins with no kind of widget", 2) end
        self.loader:AddNames(name, View.Kind[kind])
    end
    self.loader:LoadWidget()
    for _, name in ipairs({...}) do
        if not self[name .. "_hash"] then error("the view has no widget " .. name, 2) end
    end
end

-- The script of a button gets the view first.
function View:OnClick(name, call)
    if not call then error("no function is given for " .. name, 2) end
    self.loader:BindBtn(name, function(button) call(self, button) end)
end

-- The mediator of a module whose view shows what the module is opened with, by its `Show`.
function View.Mediator(class, template)
    local UtilLua, mediator, panel, view = Orvan.UtilLua, nil, nil, nil
    return {
        InitUI = function(native)
            mediator, view = native, class.New()
            panel = UtilLua.AddLuaView(template, view, mediator)
        end,
        OnEnter = function(...)
            UtilLua.Open(panel, mediator)
            view:Show(...)
        end,
        OnReEnter = function(...) view:Show(...) end,
        OnExit = function() UtilLua.Close(panel, mediator) end,
        Clear = function() mediator, panel, view = nil, nil, nil end,
    }
end
