-- The tutorial: a finger shows what to do, until the player has done it.
Guide = {}

local UtilLua = Orvan.UtilLua
local kStop, kStep = 1, 2 -- states of the guide
local kScene = 2          -- it searches for an object of the scene
local guide, isMade, pointer = UtilLua.GetGuideMgr(), false, nil
local waiting -- the battle that waits for the player

-- Shows how to drag the tower's skill onto the monster. The battle waits for that, but not for ever. To be
-- called in a routine.
function Guide.DragSkill(battle, tower, monster)
    local isOver, from, to = false, tower.ID, monster.ID
    if not isMade then
        isMade = true
        guide:Init({}) -- from here on it is dark
        UtilLua.LoadGo("UI/Battle/Guide.prefab", function(object)
            pointer = object
            Orvan.UtilGameObject.AddChild(guide._rectTouch.gameObject, pointer)
        end)
    end
    while not pointer do Routine.Wait() end
    Notify.Listen("GuideEventOver", function() isOver = true end) -- the skill has been cast
    Notify.Listen("GuideTouchBg", function() isOver = true end)   -- the player wants no help

    -- Above all else the tower and the way to the monster. While the player drags, the field is dark without that.
    local function point(isPointing)
        guide:SetBgAlpha(isPointing and 0.4 or 0)
        if not isPointing then return guide:_clearSceneTarget() end
        guide:_doSceneTarget()
        guide:TryDoFingerAnim(pointer.transform:Find("finger").gameObject)
    end
    Notify.Listen("GuideSetFocus", point)

    waiting = battle
    battle:PauseBattle()
    guide:SetActiveRoot(true)
    guide:SetGuideState(kStep)
    guide:_doSearching("Scene/Entity/" .. from, kScene, "", "") -- views are named by their entities' ids
    guide:_doSceneTarget()
    guide:_setTouchSize(90, 170)
    guide:_doSceneNormal(0, 15)
    guide:SetAppointedGuideAttrID(to)
    point(true)
    local patience = VexelEngine.Time.time + 12
    repeat Routine.Wait() until isOver or VexelEngine.Time.time > patience
    Guide.Stop()
end

-- Ends the step that is shown, if any.
function Guide.Stop()
    if not isMade then return end
    guide:_clearSceneTarget()
    guide:_doStop()
    guide:SetGuideState(kStop)
    guide:SetAppointedGuideAttrID(-1)
    if waiting then waiting:ResumeBattle() end
    waiting = nil
    for _, event in ipairs({"GuideEventOver", "GuideTouchBg", "GuideSetFocus"}) do Notify.Listen(event, nil) end
end
