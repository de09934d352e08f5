-- A short level of the tower battle: three towers hold a wall against three waves. The player drags a tower's
-- active skill, once it is charged, to where it should strike.
TowerLevel = {}

local UtilLua, Application = Orvan.UtilLua, VexelEngine.Application
local kDamage = {physical = 1, magic = 2}
local kActiveSkill = 9 -- as the column skillType has it

local level = {
    map = 1,
    field = "Battle/Map/TowerField.prefab",
    wall = 20,
    paths = { -- from where monsters enter to the wall
        {{x = -14, z = 5}, {x = -4, z = 5}, {x = 2, z = 0}, {x = 12, z = 0}},
        {{x = -14, z = -5}, {x = -4, z = -5}, {x = 2, z = 0}, {x = 12, z = 0}},
    },
    monsters = { -- by id. `speed`: units a second; `harm`: what the wall loses; `energy`: for whoever kills it
        [1] = {name = "goblin", hp = 300, speed = 2, armour = 0, harm = 1, energy = 10},
        [2] = {name = "wolf", hp = 200, speed = 4, armour = 0, harm = 2, energy = 10},
        [3] = {name = "ogre", hp = 900, speed = 1.2, armour = 40, harm = 10, energy = 50},
    },
    towers = { -- `skill` and `active` are rows of Config/Json/Gen/CfgSkill.txt; `scene` introduces the tower
        {name = "archer", x = -2, z = 1, attack = 100, damage = kDamage.physical, skill = 1},
        {name = "mage", x = 4, z = -2, attack = 80, damage = kDamage.magic, skill = 2, active = 3,
         scene = "Battle/Scene/MageArrives.prefab", says = "I bring fire."},
        {name = "witch", x = 0, z = -2, attack = 20, damage = kDamage.magic, skill = 4}, -- she slows them
    },
    waves = { -- `at` and `every`: seconds
        {at = 1, monster = 1, path = 1, count = 5, every = 1},
        {at = 8, monster = 2, path = 2, count = 6, every = 0.7},
        {at = 16, monster = 3, path = 1, count = 1, every = 0},
        {at = 16, monster = 1, path = 2, count = 6, every = 1},
    },
}

local function build(battle)
    CfgNumPath = {[level.map] = {flag = 1}} -- the look of the map's walls
    battle:SetMap(level.map)
    battle:SetIsShowEndPoint(true)
    for path, points in ipairs(level.paths) do
        for _, point in ipairs(points) do battle:AddAttackPath(path, point.x, 0, point.z) end
    end
    -- Both paths end at one wall, which stands at the end of the first.
    local place = level.paths[1][#level.paths[1]]
    battle:AddWall(level.wall, {1, 2}, 1)
    battle:AddEndPoint(1, Vec3.New(place.x, 0, place.z), level.wall)
end

-- The battle waits for the scene, and the scene for its dialogue.
local function introduce(battle, tower, data)
    UtilLua.GetBattleProxy().CutSceneResName = data.scene
    tower.ShowUp = 4
    Notify.Listen("CutSceneWaitDrama", function()
        print(("level: the %s says: %s"):format(data.name, data.says))
        Routine.Start(function()
            Routine.Wait(2)
            battle:CutScene1DramaCallBack()
        end)
    end)
end

local function placeTower(battle, index, data)
    local tower = battle:GetTower(index, data.x, 0, data.z, data.damage)
    tower.ViewAssetPath = "Battle/Constellation/" .. data.name .. ".prefab"
    tower.UniqueId = index -- the battle counts its damage under this number
    tower.PhysicalAttack = data.attack
    tower.astro = 1 -- a sign of the stars: without one, nothing names its skill while it is aimed
    tower.AttackType = 1 -- it hits what has this type of defence
    battle:AddNormalSkill(tower, data.skill, 1, -1, -1) -- range and times are those of the table
    if data.active then battle:AddActiveSkillByTower(tower, data.active, data.x, 0, data.z, 1, 1) end
    if data.scene then introduce(battle, tower, data) end
    battle:AddEntity(tower)
end

local function sendMonster(battle, id, path, seconds)
    local data = level.monsters[id]
    local monster = battle:GetEnemy(id)
    monster.ViewAssetPath = "Battle/Role/" .. data.name .. ".prefab"
    monster:InitHp(data.hp)
    monster:SetMoveSpeed(data.speed)
    monster.PhysicalDefense = data.armour -- percent
    monster.DefenseType = 1
    monster.ConsumeLife = data.harm
    monster.Energy = data.energy
    battle:SetEnemyData(monster, UtilLua.GetFrameByTime(seconds), path, 0, nil)
end

-- Tells of the outcome, and gives it with the damage.
local function report(battle, state)
    local wall, record = state.Datas.comWallHP, state.DamageRecord
    local outcome = {result = wall:IsEnd() and "lost" or "won", damage = {}}
    outcome.title = ("%s after %.1f seconds, wall %d of %d"):format(outcome.result,
        state.Datas.FrameCount / UtilLua.GetFramePerSecond(), battle:GetEndPointHp(1), level.wall)
    print("level: " .. outcome.title)
    for i = 0, record:GetMonsterRecordCountAndInitList() - 1 do
        print(("level: %d x %s killed"):format(record:GetMonsterKillCount(i),
            level.monsters[record:GetMonsterKillId(i)].name))
    end
    for index, tower in ipairs(level.towers) do
        outcome.damage[index] = {tower.name, record:GetDamageByUniqueId(index)}
        print(("level: the %s did %d damage"):format(unpack(outcome.damage[index])))
    end
    for i = 0, record:GetSkillTypeCastedCountAndInitList() - 1 do
        if record:GetSkillType(i) == kActiveSkill then
            print(("level: %d active skills cast"):format(record:GetSkillTypeCount(i)))
        end
    end
    return outcome
end

-- Plays the level to its end and gives the outcome. To be called in a routine.
function TowerLevel.Play()
    local battle, state = UtilLua.GetBattleController(), UtilLua.GetBattleProxy()
    local leaveField = Stage.Show(level.field, Vec3.New(0, 16, -11), 62)
    battle:Init() -- from here on, fingers reach the field
    build(battle)
    for index, tower in ipairs(level.towers) do placeTower(battle, index, tower) end
    for number, wave in ipairs(level.waves) do
        for i = 1, wave.count do sendMonster(battle, wave.monster, wave.path, wave.at + (i - 1) * wave.every) end
        battle:RunFrame(UtilLua.GetFrameByTime(wave.at), function()
            print(("level: wave %d, %d x %s"):format(number, wave.count, level.monsters[wave.monster].name))
        end)
    end

    battle:RunFrame(UtilLua.GetFrameByTime(10), function() Starter.TakePicture("level", 1) end)

    -- The battle never ends by itself: it asks whenever it might be over.
    local isOver = false
    Notify.Listen("BattleCheckEnd", function()
        isOver = state.Datas.comWallHP:IsEnd() or state.IsAttackAllDead
    end)
    Application.targetFrameRate = 30 -- a frame is 1/30 second of the battle, however long it takes
    battle:StartBattle()
    repeat Routine.Wait() until isOver

    Notify.Listen("BattleCheckEnd", nil)
    Notify.Listen("CutSceneWaitDrama", nil)
    local outcome = report(battle, state)
    if not state.Datas.comWallHP:IsEnd() then UtilLua.GetAudioMgr():PlayAudio(Sound.Victory) end
    Application.targetFrameRate = 0
    battle:Clear() -- all entities are gone; the next level can be built
    leaveField()
    return outcome
end
