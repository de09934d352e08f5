#pragma once

#include "core/SBehaviour.h"

namespace Orvan {

class PageIndex;

// Settings of a grid or a loop list, which stand on its object.
class WrapPrefabSize : public Behaviour {
    ORVAN_TYPE(WrapPrefabSize, Behaviour)
    static void Describe(TypeInfo& type);

public:
    enum class eScrollType { Horizontal, Verticle };
    enum class eCurTargeType { Center, Top };

    Vec2 CellSize, Spacing;
    eScrollType scrollType = eScrollType::Horizontal;   // of a loop list
    eCurTargeType curTargeType = eCurTargeType::Center; // where jumps and scrolls bring their target
    int maxPerLine = 1;           // columns of a vertical grid, rows of a horizontal one
    bool CenterAlignment = false; // in the middle of the viewport while the items do not fill it
    bool started = false;
    Ref<SceneObject> Template; // not used by grids
    Ref<SceneObject> DirectLeft,
        DirectRight;               // arrows to the start and to the end; as buttons they scroll a line
    bool IsReverseSibling = false; // earlier items are drawn later
    bool doScale = false;          // items get smaller away from the middle
    float minScale = 0.6f, maxScale = 1;
    bool IsReversDirection = false;     // a loop list grows from its end
    float speed = 3;                    // of animated scrolls
    float prefabScale = 1;              // of the items, unless their template has another scale than 1
    bool CreateChildInCoroutine = true; // not used: items are always made over several frames
    bool FillChildInCoroutine = false;
    float CoroutineWaitSeconds = 0; // 0: no pauses
    int CoroutineWaitCount = 1;     // items between two pauses
    bool IsCenter = false;          // the ends of a loop list can be brought to the middle
    AnimationCurve ScrollCurve;     // speed of animated scrolls; without keys: even
    int ForceChildCount = -1;       // lines of the pool; -1: as many as the viewport needs

private:
    void OnObjectStart() override;
};

// Settings of a paged list, which stand on its object.
class PageViewConfig : public SBehaviour {
    ORVAN_TYPE(PageViewConfig, SBehaviour)
    static void Describe(TypeInfo& type);

public:
    enum class eMoveType { Speed, Distance };

    eMoveType MoveType = eMoveType::Speed; // what turns the page when a drag ends on the one it began on
    Vec2 CellSize;                         // of an item; zero: the template's
    Vec2 Spacing;                          // between items, and between pages
    int maxPerLine = 1;                    // items in a line of a page
    int EachPageCount = 1;
    Ref<PageIndex> pageIndex;    // the strip of dots, if any
    float move2NextSpeed = 1000; // units a second. It turns vertical pages back: these need `Distance`
    float MoveDistance = 200;    // of the page from the middle
    bool IsFullSize = true;      // pages are as large as the scroll view
};

} // namespace Orvan
