-- A match of heroes, 5 against 5. They fight by themselves; the player decides when the red ones use their active
-- skills. A match can be watched again from its record.
HeroMatch = {}

local UtilLua, Application = Orvan.UtilLua, VexelEngine.Application
local pvp = UtilLua.GetPVP()
local kDamage = {physical = 1, magic = 2}
local kMostEnergy, kSeconds = 5, 90

local heroes = { -- `skill` and `active` are rows of Config/Json/Gen/CfgSkill.txt
    knight = {hp = 2600, attack = 70, damage = kDamage.physical, skill = 101, active = 104},
    rogue = {hp = 1700, attack = 110, damage = kDamage.physical, skill = 101, active = 104},
    archer = {hp = 1300, attack = 90, damage = kDamage.physical, skill = 102, active = 105},
    mage = {hp = 1200, attack = 100, damage = kDamage.magic, skill = 103, active = 105},
    priest = {hp = 1400, attack = 50, damage = kDamage.magic, skill = 103, active = 106},
}

-- Who stands where: `PVP_POS_DATA` in Config/ConfigOther.txt has the places. Each match has another pair of teams.
local reds = {
    {"knight", "rogue", "archer", "mage", "priest"},
    {"knight", "knight", "mage", "archer", "priest"},
    {"rogue", "knight", "archer", "archer", "mage"},
}
local blues = {
    {"knight", "knight", "archer", "archer", "priest"},
    {"rogue", "rogue", "mage", "archer", "priest"},
    {"knight", "rogue", "mage", "mage", "archer"},
    {"knight", "rogue", "archer", "priest", "priest"},
}
local kBlueStrength = 0.95 -- of their attack and hit points: they cast without thinking, the player doesn't
local teams

-- The numbers of damage stand above the bars, as the camera sees it, and spread so that they can be read.
Orvan.Const.vPVP_SCENE_UI_OFFSET = Vec3.New(0, 0.3, 0.7)
Orvan.Const.vPVP_BUFF_OFFSET = Vec4.New(-1.2, 1.2, 0, 1.5)

-- The battle counts a hero's damage under this number.
local function numberOf(team, place) return team * 100 + place end

-- Gives the ids of the red heroes.
local function setUp(seed)
    teams = {reds[(seed - 1) % #reds + 1], blues[(seed - 1) % #blues + 1]}
    pvp:Clear()
    pvp:SetRndSeed(seed)
    pvp:SetMaxTime(UtilLua.GetFrameByTime(kSeconds))
    local red = {}
    for team, members in ipairs(teams) do
        for place, name in ipairs(members) do
            local hero, strength = heroes[name], team == 2 and kBlueStrength or 1
            local attack, hp = hero.attack * strength, hero.hp * strength
            local id = pvp:AddGenerals(place, team - 1, attack, 0, 9000, 800, 0.1, 0, hp, hp, 0, hero.damage, 0, 1, 1)
            pvp:SetRoleConfigId(id, numberOf(team, place))
            pvp:SetRoleIcon(id, "face_" .. name)
            pvp:SetRoleResPath(id, "Battle/Role/" .. name .. ".prefab")
            pvp:AddSkill(id, hero.skill)
            pvp:AddSkill(id, hero.active)
            if team == 1 then red[place] = id end
        end
    end
    return red
end

local function countAlive(team)
    local count = 0
    for place in ipairs(teams[team]) do
        if pvp:GetCurHp(team - 1, place) > 0 then count = count + 1 end
    end
    return count
end

local function showState(hud, red, isWatched)
    hud:SetState(("Red %d : %d Blue\n%d seconds left"):format(countAlive(1), countAlive(2),
        pvp:GetCurBattleTime() / UtilLua.GetFramePerSecond()))
    hud:SetEnergy((pvp:GetEnergyForAtkSide() + pvp:GetActiveSkillEnergyFrameRate(0)) / kMostEnergy)
    for place, id in ipairs(red) do
        local skill = pvp:GetActiveSkill(id)
        hud.heroes[place]:Show({hp = pvp:GetHpPercent(0, place), ready = skill and skill.CurCDPercent or 0,
            cost = skill and skill.CastEnergyCost or "",
            canCast = not isWatched and pvp:IsCanCastActiveSkillByRoleId(id)})
    end
end

-- The outcome, with what each hero did.
local function report(seconds)
    local hasWon, damage = pvp:IsWin(), {}
    local winner = hasWon and "red" or "blue"
    UtilLua.GetPVPDamage(damage)
    local outcome = {hasWon = hasWon, result = winner .. " won", rows = {}}
    outcome.title = ("the %s team won after %.1f seconds"):format(winner, seconds)
    for team, members in ipairs(teams) do
        for place, name in ipairs(members) do
            outcome.rows[#outcome.rows + 1] = {(team == 1 and "red " or "blue ") .. name,
                (damage[numberOf(team, place)] or 0) .. " damage"}
        end
    end
    return outcome
end

-- Why a red hero doesn't cast now.
local function whyNot(id, place)
    local name, skill = teams[1][place], pvp:GetActiveSkill(id)
    if pvp:GetHpPercent(0, place) <= 0 then return ("The %s has fallen"):format(name) end
    if skill and skill.CurCDPercent < 1 then return ("The %s still rests"):format(name) end
    if skill and pvp:GetEnergyForAtkSide() < skill.CastEnergyCost then
        return ("The %s needs %d energy"):format(name, skill.CastEnergyCost)
    end
    return ("The %s can't cast right now"):format(name)
end

-- With the record of an earlier fight, the `casts` of its outcome, that one is watched.
local function fight(game, seed, record)
    game.atEnd(Stage.Show("Battle/Map/Arena.prefab", Vec3.New(0, 17.5, -16.1), 55, 1.4))
    game.atEnd(function() pvp:Clear() end) -- all heroes are gone; the next fight can be set up
    local red, casts = setUp(seed), {}
    for _, cast in ipairs(record or {}) do pvp:AddBattleEvent(cast.frame, cast.type, cast.argument) end
    game.faces = {}
    for place, name in ipairs(teams[1]) do game.faces[place] = "face_" .. name end
    function game.speed(times)
        while pvp:GetBattleSpeed() < times do pvp:AddSpeed() end
        while pvp:GetBattleSpeed() > times do pvp:DelSpeed() end
    end
    function game.pause(isPaused) if isPaused then pvp:Pause() else pvp:Resume() end end
    if not record then function game.auto(isOn) pvp:SetAutoFight(isOn) end end
    function game.cast(place)
        if not record and pvp:IsCanCastActiveSkillByRoleId(red[place]) then pvp:CastHeroActiveSkill(red[place]) end
    end
    function game.ask(place) game.hud:Tell(record and "As it happened" or whyNot(red[place], place)) end
    game.atEnd(function() UtilLua.CloseFacade("Match") end)
    UtilLua.OpenFacade("Match", false, game)
    repeat Routine.Wait() until game.hud

    game.listen("PVPBattleEvent", function(frame, event)
        casts[#casts + 1] = {frame = frame, type = event.Type, argument = event.Argument}
    end)
    game.listen("PVPBattleEnd", function()
        game.outcome = report(pvp.Now / UtilLua.GetFramePerSecond())
        game.outcome.casts = casts
    end)
    Application.targetFrameRate = 30 -- a frame is 1/30 second of the fight, however long it takes
    game.atEnd(function() Application.targetFrameRate = 0 end)
    pvp:Start(record ~= nil)
    if record then
        game.hud:Tell("As it happened")
    elseif seed == 1 then
        game.hud:Tell("You lead the red heroes: tap one to cast")
    end
    repeat
        showState(game.hud, red, record ~= nil)
        Routine.Wait()
    until game.outcome
end

-- Plays a match and gives the outcome, which has a function to watch it again; nil when the player leaves. To be
-- called in a routine.
function HeroMatch.Play(seed)
    local outcome = BattleView.Run(function(game) fight(game, seed) end)
    if not outcome then return end
    function outcome.watch() return BattleView.Run(function(game) fight(game, seed, outcome.casts) end) end
    return outcome
end
