-- The screen of a match: also the energy of the player's team and a button for each of its heroes.
MatchView = class(BattleView)

local Kind, kHeroes = View.Kind, 5
local isAuto = false -- as the player left it in the last match

-- One of the buttons, a part of the view with a template and a script of its own.
local HeroButton = class(View)

function HeroButton:Init(match, place) self.match, self.place = match, place end

function HeroButton:BuildUI()
    self:Use("btn_cast", "btn_ask", "img_face", "img_wait", "img_hp", "txt_cost")
    self:OnClick("btn_cast", function() self.match.game.cast(self.place) end)
    self:OnClick("btn_ask", function() self.match.game.ask(self.place) end)
end

-- `hp` and `ready` go from 0 to 1.
function HeroButton:Show(hero)
    self.loader:SetImgFillAmount(self.img_hp_hash, hero.hp)
    self.loader:SetImgFillAmount(self.img_wait_hash, hero.hp > 0 and 1 - hero.ready or 1)
    self.loader:SetTxt(self.txt_cost_hash, hero.cost)
    self.loader:SetEnable(Kind.btn, self.btn_cast_hash, hero.canCast)
    self.loader:SetVisible(Kind.btn, self.btn_ask_hash, not hero.canCast) -- it lies over the other one
end

function MatchView:BuildUI()
    BattleView.BuildUI(self, "img_energy", "btn_auto", "txt_auto", "rect_heroes")
    self:OnClick("btn_auto", function() self:SetAuto(not isAuto) end)
    self.heroes = {}
    for place = 1, kHeroes do
        local button = self.loader:AddPrefabChild(Kind.rect, self.rect_heroes_hash, "UI/Battle/HeroButton.prefab")
        self.heroes[place] = self.loader:AddUIComponent(button, HeroButton.New(self, place))
    end
end

-- `game` has also `auto(isOn)` unless it is watched, `cast(place)`, `ask(place)` for a hero who can't cast, and the
-- sprites of the heroes' `faces`.
function MatchView:Show(game)
    BattleView.Show(self, game)
    for place, face in ipairs(game.faces) do
        local button = self.heroes[place]
        button.loader:SetImg(button.img_face_hash, face)
    end
    self.loader:SetVisible(Kind.btn, self.btn_auto_hash, game.auto ~= nil)
    if game.auto then self:SetAuto(isAuto) end
end

function MatchView:SetAuto(isOn)
    isAuto = isOn
    self.game.auto(isAuto)
    self.loader:SetTxt(self.txt_auto_hash, isAuto and "Auto on" or "Auto off")
end

function MatchView:SetEnergy(energy) self.loader:SetImgFillAmount(self.img_energy_hash, energy) end -- 0 to 1
