-- A match of heroes, 5 against 5, that plays by itself. Then it is watched again from its record.
HeroMatch = {}

local UtilLua, Application = Orvan.UtilLua, VexelEngine.Application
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

-- The numbers of damage stand above the bars, as the camera sees it, and spread so that they can be read.
Orvan.Const.vPVP_SCENE_UI_OFFSET = Vec3.New(0, 1.2, 2.3)
Orvan.Const.vPVP_BUFF_OFFSET = Vec4.New(-1.2, 1.2, 0, 1.5)

-- Calls `call` with the team and place of each hero, and with its name.
local function forEachHero(call)
    for team, members in ipairs(teams) do
        for place, name in ipairs(members) do call(team, place, name) end
    end
end

-- The battle counts a hero's damage under this number.
local function numberOf(team, place) return team * 100 + place end

local function setUp(pvp, seed)
    pvp:Clear()
    pvp:SetRndSeed(seed)
    pvp:SetMaxTime(UtilLua.GetFrameByTime(90))
    pvp:SetAutoFight(true) -- the first team casts by itself, too
    forEachHero(function(team, place, name)
        local hero = heroes[name]
        local id = pvp:AddGenerals(place, team - 1, hero.attack, 0, 9000, 800, 0.1, 0, hero.hp, hero.hp, 0,
            hero.damage, 0, 1, 1)
        pvp:SetRoleConfigId(id, numberOf(team, place))
        pvp:SetRoleIcon(id, "face_" .. name)
        pvp:SetRoleResPath(id, "Battle/Role/" .. name .. ".prefab")
        pvp:AddSkill(id, hero.skill)
        pvp:AddSkill(id, hero.active)
    end)
end

-- The outcome: in lines of text, and what each hero did.
local function describe(pvp, seconds)
    local damage = {}
    UtilLua.GetPVPDamage(damage)
    local winner = teams[pvp:IsWin() and 1 or 2].name
    local outcome = {result = winner .. " won", damage = {}}
    outcome.title = ("the %s team won after %.1f seconds"):format(winner, seconds)
    local lines = {outcome.title}
    forEachHero(function(team, place, name)
        local hero, done = teams[team].name .. " " .. name, damage[numberOf(team, place)] or 0
        outcome.damage[#outcome.damage + 1] = {hero, done}
        lines[#lines + 1] = ("the %s did %d damage, %d hit points left"):format(hero, done,
            pvp:GetCurHp(team - 1, place))
    end)
    outcome.text = table.concat(lines, "\n")
    return outcome
end

-- Gives the outcome and a record of all casts. With the record of an earlier fight, that one is watched.
local function fight(seed, record)
    local pvp = UtilLua.GetPVP()
    setUp(pvp, seed)
    for _, cast in ipairs(record or {}) do pvp:AddBattleEvent(cast.frame, cast.type, cast.argument) end

    local outcome, casts = nil, {}
    Notify.Listen("PVPBattleEvent", function(frame, event)
        casts[#casts + 1] = {frame = frame, type = event.Type, argument = event.Argument}
    end)
    Notify.Listen("PVPBattleEnd", function()
        outcome = describe(pvp, pvp.Now / UtilLua.GetFramePerSecond())
    end)
    Application.targetFrameRate = 30 -- a frame is 1/30 second of the fight, however long it takes
    if record then pvp:SetJumpFrame(UtilLua.GetFrameByTime(90)) end -- 30 times as fast until then
    pvp:Start(record ~= nil)
    repeat Routine.Wait() until outcome

    Notify.Listen("PVPBattleEvent", nil)
    Notify.Listen("PVPBattleEnd", nil)
    Application.targetFrameRate = 0
    pvp:SetJumpFrame(0)
    pvp:Clear() -- all heroes are gone; the next fight can be set up
    return outcome, casts
end

-- Plays a match, watches it again and gives the outcome. To be called in a routine.
function HeroMatch.Play(seed)
    local leaveArena = Stage.Show("Battle/Map/Arena.prefab", Vec3.New(0, 17, -7.5), 64)
    Starter.TakePicture("match", 220)
    local outcome, casts = fight(seed)
    for line in outcome.text:gmatch("[^\n]+") do print("match: " .. line) end
    local again = fight(seed, casts)
    leaveArena()
    local how = outcome.text == again.text and "alike" or "differently"
    print(("match: watched again with its %d casts, it ended %s"):format(#casts, how))
    return outcome
end
