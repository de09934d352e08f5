-- What every battle has on the screen: its state, its news, and buttons for speed, pause and leaving.
BattleView = class(View)

local speed = 1 -- as the player left it in the last battle

-- With the names of the widgets that only this view has.
function BattleView:BuildUI(...)
    self:Use("txt_state", "rect_news", "txt_news", "btn_speed", "txt_speed", "btn_pause", "txt_pause", "btn_leave", ...)
    self:OnClick("btn_speed", function() self:SetSpeed(3 - speed) end)
    self:OnClick("btn_pause", function() self:SetPaused(not self.isPaused) end)
    self:OnClick("btn_leave", function()
        self:SetPaused(false)
        self.game.leave()
    end)
end

-- `game` has the functions `speed(times)`, `pause(isPaused)` and `leave()`. It gets the view as its `hud`.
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
