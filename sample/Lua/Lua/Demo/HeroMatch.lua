-- A match of heroes, 5 against 5, that plays by itself. Then it is watched again from its record.
HeroMatch = {}

local UtilLua = Orvan.UtilLua
local kDamage = {physical = 1, magic = 2}

local heroes = { -- `skill` and `active` are rows of Config/Json/Gen/CfgSkill.txt
    knight = {hp = 2600, attack = 70, damage = kDamage.physical, skill = 101, active = 104},
    rogue = {hp = 1700, attack = 110, damage = kDamage.physical, skill = 101, active = 104},
    archer = {hp = 1300, attack = 90, damage = kDamage.physical, skill = 102, active = 105},
    mage = {hp = 1200, attack = 100, damage = kDamage.magic, skill = 103, active = 105},
    priest = {hp = 1400, attack = 50, damage = kDamage.magic, skill = 103, active = 106},
}

local teams = { -- who stands where: `PVP_POS_DATA` in Config/ConfigOther.txt has the places
    {name = "red", "knight", "rogue", "archer", "mage", "priest"},
    {name = "blue", "knight", "knight", "archer", "archer", "priest"},
}

-- The damage is counted by this number of a hero.
local function numberOf(team, place) return team * 100 + place end

local function enter(pvp, team, place)
    local hero = heroes[teams[team][place]]
    local id = pvp:AddGenerals(place, team - 1, hero.attack, 0, 9000, 800, 0.1, 0, hero.hp, hero.hp, 0,
        hero.damage, 0, 1, 1)
    pvp:SetRoleConfigId(id, numberOf(team, place))
    pvp:AddSkill(id, hero.skill)
    pvp:AddSkill(id, hero.active)
end

-- Gives the outcome of a match: the same for the same seed. `record`: the casts of an earlier one, which is
-- then watched. To be called in a routine.
local function fight(seed, record)
    local pvp = UtilLua.GetPVP()
    pvp:Clear()
    pvp:SetRndSeed(seed)
    pvp:SetMaxTime(UtilLua.GetFrameByTime(90))
    for team in ipairs(teams) do
        for place in ipairs(teams[team]) do enter(pvp, team, place) end
    end
    for _, cast in ipairs(record or {}) do pvp:AddBattleEvent(cast.frame, cast.type, cast.argument) end

    local outcome = {casts = {}, damage = {}, hp = {}}
    Notify.Listen("PVPBattleEvent", function(frame, event)
        table.insert(outcome.casts, {frame = frame, type = event.Type, argument = event.Argument})
    end)
    Notify.Listen("PVPBattleEnd", function()
        outcome.winner, outcome.frames = pvp:IsWin() and 1 or 2, pvp.Now
    end)
    pvp:SetAutoFight(true)                           -- the first team casts by itself, too
    pvp:SetJumpFrame(UtilLua.GetFrameByTime(600))    -- fast; without it, the match takes its time
    pvp:Start(record ~= nil)
    repeat Routine.Wait() until outcome.winner

    Notify.Listen("PVPBattleEvent", nil)
    Notify.Listen("PVPBattleEnd", nil)
    UtilLua.GetPVPDamage(outcome.damage)
    for team in ipairs(teams) do
        for place in ipairs(teams[team]) do
            outcome.hp[numberOf(team, place)] = pvp:GetCurHp(team - 1, place)
        end
    end
    pvp:SetJumpFrame(0)
    pvp:Clear() -- all heroes are gone; the next match can be set up
    return outcome
end

local function isSame(a, b)
    if a.winner ~= b.winner or a.frames ~= b.frames then return false end
    for team in ipairs(teams) do
        for place in ipairs(teams[team]) do
            local hero = numberOf(team, place)
            if a.damage[hero] ~= b.damage[hero] or a.hp[hero] ~= b.hp[hero] then return false end
        end
    end
    return true
end

-- Plays the match and watches it again. To be called in a routine.
function HeroMatch.Play()
    local match = fight(7)
    print(("match: the %s team won after %.1f seconds"):format(teams[match.winner].name,
        match.frames / UtilLua.GetFramePerSecond()))
    for team, members in ipairs(teams) do
        for place, hero in ipairs(members) do
            print(("match: the %s %s did %d damage"):format(members.name, hero,
                match.damage[numberOf(team, place)] or 0))
        end
    end
    local again = fight(7, match.casts)
    print(("match: watched again, %d casts: it ended %s"):format(#match.casts,
        isSame(match, again) and "alike" or "differently"))
end
