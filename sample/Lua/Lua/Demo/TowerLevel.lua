-- Plays a level of the tower battle: towers hold a wall against waves of monsters. The player drags a tower's
-- active skill, once it is charged, to where it should strike.
TowerLevel = {}

local UtilLua, Application = Orvan.UtilLua, VexelEngine.Application
local kPlainBar, kBossBar = 1, 3
local kReach = 12 -- how far the towers' active skills reach
local battle, state = UtilLua.GetBattleController(), UtilLua.GetBattleProxy()

local function buildMap(level)
    CfgNumPath = {[level.map] = {flag = 1}} -- the look of the map's walls
    battle:SetMap(level.map)
    battle:SetIsShowEndPoint(true)
    local paths = {}
    for path, points in ipairs(level.paths) do
        paths[path] = path
        for _, point in ipairs(points) do battle:AddAttackPath(path, point.x, 0, point.z) end
    end
    -- All paths end at one wall, which stands at the end of the first.
    local place = level.paths[1][#level.paths[1]]
    battle:AddWall(level.wall, paths, 1)
    battle:AddEndPoint(1, Vec3.New(place.x, 0, place.z), level.wall)
end

-- A bubble over the entity, until it dies.
local function say(entity, words)
    battle:GenBubble(words, 3, true, entity.ID, "bubble", 1, 0, 10, 0, 50, 230)
end

-- The towers that come in scenes, one after the other. The battle waits for a scene, and the scene for its dialogue.
local function introduce(game, arrivals)
    local isSpeaking, isOver
    game.listen("CutSceneWaitDrama", function() isSpeaking = true end)
    game.listen("FinishCutScene", function() isOver = true end)
    for _, arrival in ipairs(arrivals) do
        isSpeaking, isOver = false, false
        state.CutSceneResName = arrival.scene
        arrival.tower.ShowUp = 4
        battle:AddEntity(arrival.tower)
        repeat
            Routine.Wait()
            if isSpeaking then
                isSpeaking = false
                say(arrival.tower, arrival.says)
                Routine.Wait(2)
                battle:CutScene1DramaCallBack()
            end
        until isOver
    end
end

local function newTower(index, data)
    local tower = battle:GetTower(index, data.x, 0, data.z, data.damage)
    tower.ViewAssetPath = "Battle/Constellation/" .. data.name .. ".prefab"
    tower.UniqueId = index -- the battle counts its damage under this number
    tower.PhysicalAttack = data.attack
    tower.astro = 1 -- a sign of the stars: without one, nothing names its skill while it is aimed
    tower.AttackType = 1 -- it hits what has this type of defence
    tower:SetColliderSize(2, 6.5, 2, -3, 1) -- where fingers reach it: down to the picture of its skill
    battle:AddNormalSkill(tower, data.skill, 1, -1, -1) -- its range is that of the table
    if data.active then battle:AddActiveSkillByTower(tower, data.active, data.x, 0, data.z, 1, 1) end
    return tower
end

local function placeTowers(game, level)
    local towers, arrivals, others = {}, {}, {}
    for index, data in ipairs(level.towers) do
        local tower = newTower(index, data)
        towers[index] = tower
        if data.scene then
            arrivals[#arrivals + 1] = {tower = tower, scene = data.scene, says = data.says}
        else
            others[#others + 1] = tower
        end
    end
    game.start(function()
        introduce(game, arrivals)
        for _, tower in ipairs(others) do battle:AddEntity(tower) end -- scenes would hide them again
    end)
    return towers
end

local function newMonster(level, id)
    local data = level.monsters[id]
    local monster = battle:GetEnemy(id)
    monster.ViewAssetPath = "Battle/Role/" .. data.name .. ".prefab"
    monster:InitHp(data.hp)
    monster:SetMoveSpeed(data.speed)
    monster.PhysicalDefense = data.armour -- percent
    monster.DefenseType = 1
    monster.ConsumeLife = data.harm
    monster.Energy = data.energy
    monster.HpBarType = data.isBoss and kBossBar or kPlainBar
    if data.shape then monster:SetShapeShift(data.shape) end
    for _, skill in ipairs(data.skills or {}) do battle:AddNormalSkill(monster, skill, 1, -1, -1) end
    return monster
end

-- Gives all monsters. `begin` is called with the number of each wave when it comes.
local function sendWaves(level, begin)
    local monsters = {}
    for number, wave in ipairs(level.waves) do
        battle:RunFrame(UtilLua.GetFrameByTime(wave.at), function() begin(number) end)
        for i = 1, wave.count do
            local monster = newMonster(level, wave.monster)
            local frame = UtilLua.GetFrameByTime(wave.at + (i - 1) * wave.every)
            battle:SetEnemyData(monster, frame, wave.path, 0, nil)
            monsters[#monsters + 1] = monster
        end
    end
    return monsters
end

-- When a tower's skill is ready and reaches a monster, the tutorial shows how to cast it.
local function teach(game, towers, monsters)
    local function canHit(tower, monster)
        return not IsNull(monster) and monster.Hp > 0 and state:IsEntityInBattle(monster.ID)
            and Vec3.Distance(monster.PosCurrent, tower.PosCurrent) < kReach
    end
    local function findCast()
        for _, tower in ipairs(towers) do
            for _, monster in ipairs(tower:IsActiveSkillValidNow() and monsters or {}) do
                if canHit(tower, monster) then return tower, monster end
            end
        end
    end
    game.atEnd(Guide.Stop)
    game.start(function()
        local tower, monster
        repeat
            Routine.Wait()
            tower, monster = findCast()
        until tower
        Guide.DragSkill(battle, tower, monster)
    end)
end

local function report(level)
    local seconds = state.Datas.FrameCount / UtilLua.GetFramePerSecond()
    local hasWon = not state.Datas.comWallHP:IsEnd()
    local outcome = {hasWon = hasWon, result = hasWon and "won" or "lost", rows = {}}
    outcome.title = ("%s after %d seconds, wall %d of %d"):format(outcome.result, seconds, battle:GetEndPointHp(1),
        level.wall)
    for index, tower in ipairs(level.towers) do
        outcome.rows[index] = {tower.name, state.DamageRecord:GetDamageByUniqueId(index) .. " damage"}
    end
    return outcome
end

-- The last monster falls.
local function showVictory(game)
    UtilLua.GetAudioMgr():PlayAudio(Sound.Victory)
    game.hud:Tell("The gate holds")
    Routine.Wait(2)
end

-- The towers' energy leaves the fallen gate.
local function showDefeat(game)
    local hasSeen = false
    battle:PauseBattle() -- no more waves come
    game.hud:Tell("The gate has fallen")
    UtilLua.PlayLoserAnim(function() hasSeen = true end)
    repeat Routine.Wait() until hasSeen
end

local function play(game, level)
    game.atEnd(Stage.Show(level.field, Vec3.New(0, 16, -9), 62))
    game.atEnd(function() battle:Clear() end) -- all entities are gone; the next level can be built
    battle:Init() -- from here on, fingers reach the field
    buildMap(level)
    game.wave = 0
    function game.speed(times) state:SetSpeed(times) end
    function game.pause(isPaused) if isPaused then battle:PauseBattle() else battle:ResumeBattle() end end
    game.atEnd(function() UtilLua.CloseFacade("Level") end)
    UtilLua.OpenFacade("Level", false, game)
    repeat Routine.Wait() until game.hud

    local towers = placeTowers(game, level)
    local monsters = sendWaves(level, function(number)
        local wave = level.waves[number]
        game.wave = number
        game.hud:Tell(("Wave %d: %d × %s"):format(number, wave.count, level.monsters[wave.monster].name))
    end)
    if level.hint then game.hud:Tell(level.hint) end
    if level.hasTutorial then teach(game, towers, monsters) end

    state.IsCanSetFire = true -- a tap marks whom all towers prefer
    game.listen("BattleBossSummon", function(request)
        local monster = newMonster(level, request.MonsterId)
        battle:SetAttackPathForBossSummon(monster, request)
        monster.PosCurrent = request.SummonPos -- beside the boss
        battle:AddDelayEntity(monster)
    end)
    -- The battle never ends by itself: it asks whenever it might be over.
    local isOver = false
    game.listen("BattleCheckEnd", function()
        isOver = state.Datas.comWallHP:IsEnd() or state.IsAttackAllDead
    end)
    Application.targetFrameRate = 30 -- a frame is 1/30 second of the battle, however long it takes
    game.atEnd(function() Application.targetFrameRate = 0 end)
    battle:StartBattle()
    repeat
        game.hud:SetState(("Wave %d of %d\nWall %d of %d"):format(game.wave, #level.waves,
            battle:GetEndPointHp(1), level.wall))
        Routine.Wait()
    until isOver

    game.outcome = report(level)
    if game.outcome.hasWon then showVictory(game) else showDefeat(game) end
end

-- Plays the level to its end and gives the outcome; nil when the player leaves. To be called in a routine.
function TowerLevel.Play(level)
    return BattleView.Run(function(game) play(game, level) end)
end
