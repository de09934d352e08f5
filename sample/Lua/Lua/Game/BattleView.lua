-- What every battle has on the screen: its state, its news, and buttons for speed, pause and leaving.
BattleView = class(View)

local speed = 1 -- as the player left it in the last battle

-- With the names of the widgets that only this view has.
function BattleView:BuildUI(...)
    self:Use("txt_state", "rect_news", "txt_news", "btn_speed", "txt_speed", "btn_pause", "txt_pause", "btn_leave", ...)
    self:OnClick("btn_speed", function() self:SetSpeed(3 - speed) end)
    self:OnClick("btn_pause", function() self:SetPaused(not self.isPaused) end)
    self:OnClick("btn_leave", function()
        self.game.leave()
        self:SetPaused(false)
    end)
end

-- Whether the call has gone well. Its error is reported, and ends nothing else.
local function try(call)
    local ok, failure = xpcall(call, debug.traceback)
    if not ok then
        Routine.Start(function()
            Routine.Wait()
            error(failure, 0)
        end)
    end
    return ok
end

-- Runs `play(game)` in a routine of its own until it ends or the player leaves, whatever it waits for by then, and
-- gives `game.outcome`. After an error the player can still leave. What has begun by `game.start` and `game.listen`
-- ends with the battle; `game.atEnd` takes what else is to be done then, the last first. To be called in a routine.
function BattleView.Run(play)
    local game, ends, isOver = {}, {}, false
    function game.leave() isOver = true end
    function game.atEnd(call) table.insert(ends, 1, call) end
    function game.start(call)
        local routine = Routine.Start(call)
        game.atEnd(function() Routine.Stop(routine) end)
    end
    function game.listen(event, call)
        Notify.Listen(event, call)
        game.atEnd(function() Notify.Listen(event, nil) end)
    end
    game.start(function()
        local ok = try(function() play(game) end)
        if ok or not game.hud then isOver = true end -- without the view nobody can leave
    end)
    repeat Routine.Wait() until isOver
    for _, call in ipairs(ends) do try(call) end
    return game.outcome
end

-- `game` has also the functions `speed(times)` and `pause(isPaused)`. It gets the view as its `hud`.
function BattleView:Show(game)
    self.game, self.isPaused = game, false
    game.hud = self
    self:SetSpeed(speed)
    self.loader:SetTxt(self.txt_pause_hash, "Pause")
    self:SetState("") -- not that of the last battle
    self:Tell("")
end

function BattleView:SetSpeed(times)
    speed = times
    self.game.speed(times)
    self.loader:SetTxt(self.txt_speed_hash, times .. " ×")
end

function BattleView:SetPaused(isPaused)
    if self.isPaused == isPaused then return end
    self.isPaused = isPaused
    self.game.pause(isPaused)
    self.loader:SetTxt(self.txt_pause_hash, isPaused and "Go on" or "Pause")
end

function BattleView:SetState(text) self.loader:SetTxt(self.txt_state_hash, text) end

-- The news go after some seconds; without any, they go at once.
function BattleView:Tell(news)
    if self.news then Routine.Stop(self.news) end
    self.loader:SetTxt(self.txt_news_hash, news)
    self.loader:SetVisible(View.Kind.rect, self.rect_news_hash, news ~= "")
    self.news = news ~= "" and Routine.Start(function()
        Routine.Wait(4)
        self:Tell("")
    end)
end
