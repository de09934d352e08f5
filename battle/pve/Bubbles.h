#pragma once

#include <optional>
#include <string>
#include <vector>

#include "base/Math.h"
#include "base/Object.h"

namespace Orvan {

class AttributeBase;
class Transform;

// One speech bubble; times are seconds.
struct BubbleUnit : Shared {
    ORVAN_TYPE(BubbleUnit, Shared)

    std::string text;
    float duration = 0;
    int delay = 0;
    std::string icon;
    int scaleX = 0;
    float offsetX = 0, offsetY = 0;
    float poxXText = 0, poxYText = 0;
    float widthText = 0;
    std::string otherPath; // any text: the second kind of bubble
};

// The bubbles of an entity or of the level, as the scripts fill them in.
class BubbleData : public Shared {
    ORVAN_TYPE(BubbleData, Shared)

public:
    std::vector<BubbleUnit> BubbleUnits;

    void AddBubbleData(BubbleUnit unit) { BubbleUnits.push_back(std::move(unit)); }
};

// What the view of a bubble shows, and what it follows: an entity, an object of the scene, or nothing.
struct BattleBubbleData {
    std::string Txt;
    float Duration = 0;
    Ref<AttributeBase> Target;
    bool IsDeadDisappear = false;
    std::string Icon;
    int ScaleX = 1; // -1: mirrored, but for the text
    float OffsetX = 0, OffsetY = 0;
    float PosXText = 0, PosYText = 0;
    float WidthText = 0;
    std::optional<Vec3> ForcePos;
    bool IsSecondKind = false;
    Ref<Transform> TargetTS;
    bool IsFindSceneCam = false; // seen by the camera below the scene's event root
};

// Shows speech bubbles, one over an entity at most. Delays are the unit's own.
class SpeechBubbles {
public:
    static void GenBubble(const BubbleUnit& bubble, bool isDeadDisappear, int id);
    static void GenBubbleCSByData(const BubbleUnit& bubbleUnit, int entityId,
                                  bool isNeedDelay);                            // never in idle mode
    static void GenBubbleInPos(const BubbleUnit& bubble, const Vec3& scenePos); // over no entity
    static void GenBubbleCSOnTowerByEntityId(const BubbleUnit& bubbleUnit, int entityId);
    static void SetTowerRndBubbles(const BubbleData* bubbleData); // each one over a tower of its side
    static void SetTowerKillBubbles(std::shared_ptr<BubbleData> bubbles);
    static void GenTowerKillBubble(int atkId); // one of those
    static void AddEndPointBubbleEvent(const BubbleData* bubbles);
    static bool IsEntityHasBubble(int id);
    static void ClearBubbleByID(int id);
    static void ClearBubbleByBubble(int bubble); // it has ended by itself
    static void Forget();                        // all of them: the views are gone
};

} // namespace Orvan
