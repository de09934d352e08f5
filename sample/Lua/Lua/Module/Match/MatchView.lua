-- The screen of a match: also the energy of the player's team and a button for each of its heroes.
MatchView = class(BattleView)

local Kind, kHeroes = View.Kind, 5
local isAuto = false -- as the player left it in the last match
local widgets = {"img_energy", "btn_auto", "txt_auto"}
for place = 1, kHeroes do
    for _, part in ipairs({"btn_hero", "btn_ask", "img_face", "img_wait", "img_hp", "txt_cost"}) do
        widgets[#widgets + 1] = part .. place
    end
end

function MatchView:BuildUI()
    BattleView.BuildUI(self, unpack(widgets))
    self:OnClick("btn_auto", function() self:SetAuto(not isAuto) end)
    for place = 1, kHeroes do
        self:OnClick("btn_hero" .. place, function() self.game.cast(place) end)
        self:OnClick("btn_ask" .. place, function() self.game.ask(place) end)
    end
end

-- `game` has also `auto(isOn)`, `cast(place)`, `ask(place)` for a hero who can't cast, and the sprites of the heroes'
-- `faces`.
function MatchView:Show(game)
    BattleView.Show(self, game)
    for place, face in ipairs(game.faces) do self.loader:SetImg(self["img_face" .. place .. "_hash"], face) end
    self:SetAuto(isAuto)
end

function MatchView:SetAuto(isOn)
    isAuto = isOn
    self.game.auto(isAuto)
    self.loader:SetTxt(self.txt_auto_hash, isAuto and "Auto on" or "Auto off")
end

-- `energy` and the hero's `hp` and `ready` go from 0 to 1.
function MatchView:SetEnergy(energy) self.loader:SetImgFillAmount(self.img_energy_hash, energy) end

function MatchView:SetHero(place, hero)
    local function hash(part) return self[part .. place .. "_hash"] end
    self.loader:SetImgFillAmount(hash("img_hp"), hero.hp)
    self.loader:SetImgFillAmount(hash("img_wait"), hero.hp > 0 and 1 - hero.ready or 1)
    self.loader:SetTxt(hash("txt_cost"), hero.cost)
    self.loader:SetEnable(Kind.btn, hash("btn_hero"), hero.canCast)
    self.loader:SetVisible(Kind.btn, hash("btn_ask"), not hero.canCast) -- it lies over the other one
end
