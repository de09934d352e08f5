#include "ui/widgets/lists/PageView.h"

#include "core/util/UtilGameObject.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/Toggle.h"
#include "io/assets/GameMgr.h"
#include "ui/ViewTool.h"
#include "ui/widgets/ScriptCall.h"
#include "ui/widgets/scroll/ScrollRectDragEvent.h"
#include "ui/widgets/scroll/ScrollRectEx.h"

namespace Orvan {

ORVAN_DEFINE(PageView)
ORVAN_DEFINE(PageIndex)

namespace {

constexpr const char* kPage = "UI/Common/prefab_common_empty.prefab";

} // namespace

// Views may set up a list that has never been shown.

PageViewConfig& PageView::Config() const {
    if (!pageViewConfig)
        pageViewConfig = UtilGameObject::AddComponetIfNone<PageViewConfig>(&GetSceneObject());
    return *pageViewConfig;
}

WrapContent& PageView::Grid() const {
    if (!wrap) wrap = UtilGameObject::AddComponetIfNone<WrapContent>(&GetSceneObject());
    return *wrap;
}

void PageView::OnObjectCreated() {
    SceneObject& object = GetSceneObject();
    scrollRect = object.GetComponentInParents<ScrollRectEx>();
    if (!scrollRect) return; // the grid has logged it
    scrollRect->movementType = MovementType::Center;
    auto* size = UtilGameObject::AddComponetIfNone<WrapPrefabSize>(&object);
    if (Config().IsFullSize) size->CellSize = scrollRect->GetTransform().RectSize();
    size->Spacing = Config().Spacing;
    size->maxPerLine = 1;
    AddCenterListener({this, &PageView::onCenterIndex});
    SetPages(kPage);
    scrollRect->onValueChanged += {this, &PageView::OnChange};
    scrollRect->onResized += {this, &PageView::FitView};
    scrollRect->onWheeled += {this, &PageView::OnWheeled};
}

// Pages are as large as their view.
void PageView::FitView() {
    const Vec2 size = scrollRect->GetTransform().RectSize();
    auto* settings = GetComponent<WrapPrefabSize>();
    if (!Config().IsFullSize || !settings || settings->CellSize == size) return;
    const int page = Grid().Goal() >= 0 ? Grid().Goal() : GetIndex();
    settings->CellSize = size;
    Grid().RefreshCellSize();
    Grid().FitView();
    Grid().MoveToIndex(page);
}

void PageView::OnObjectStart() {
    auto* drags = GetSceneObject().GetComponentInParents<ScrollRectDragEvent>();
    if (!drags) return;
    ScrollRectDragEvent::Join(drags->onInitDrag, {this, &PageView::OnTouch});
    ScrollRectDragEvent::Join(drags->onBeginDrag, {this, &PageView::OnBeginDrag});
    ScrollRectDragEvent::Join(drags->onEndDrag, {this, &PageView::OnEndDrag});
}

// It may have been hidden between two pages, by a drag or a glide that nobody ends.
void PageView::OnObjectEnabled() {
    const Transform* centre = Grid().CurCenterChild();
    const int goal = Grid().Goal(); // the grid itself goes on to any but the first
    if (!centre || goal > 0) return;
    if ((Grid().GetGridRootPos() + centre->Rect()->anchoredPosition).Length() > 1)
        Grid().MoveToIndex(goal == 0 ? 0 : GetIndex());
}

void PageView::Destory() {
    res = nullptr;
    onCreateSubItem = onFillSubItem = nullptr;
}

// Pages

template <class Source> void PageView::SetPages(const Source& page) {
    Grid().Set(
        page, [this](SceneObject* one) { CreatePage(*one); },
        [this](SceneObject* one, int index) { FillPage(*one, index); });
}

int PageView::PerPage() const {
    return std::max(1, Config().EachPageCount);
}

int PageView::PageCount() const {
    return (count + PerPage() - 1) / PerPage();
}

void PageView::LayOut(SceneObject& page) const {
    auto* grid = UtilGameObject::AddComponetIfNone<GridLayoutGroup>(&page);
    const bool isAcross = scrollRect->horizontal;
    grid->childAlignment = TextAnchor::MiddleCenter;
    grid->constraint = isAcross ? GridConstraint::FixedRowCount : GridConstraint::FixedColumnCount;
    grid->startAxis = isAcross ? Axis::Vertical : Axis::Horizontal;
    grid->constraintCount = Config().maxPerLine;
    grid->cellSize = Config().CellSize;
    grid->spacing = Config().Spacing;
}

void PageView::RefreshConfig() {
    for (const auto& [id, page] : mPages)
        if (page.items) LayOut(page.items->GetSceneObject());
}

void PageView::CreatePage(SceneObject& page) {
    LayOut(page);
    const int id = page.InstanceId();
    const auto create = [this](SceneObject* item, int place) {
        if (const auto call = onCreateSubItem) call(item, place);
    };
    const auto fill = [this, id](SceneObject* item, int place) {
        if (const auto call = onFillSubItem) call(item, PerPage() * mPages[id].index + place);
    };
    mPages[id].items = &ReloadChildCompoent::Get(page, create, fill, {}, childModel.get(), nullptr);
}

void PageView::FillPage(const SceneObject& page, int index) {
    Page& shown = mPages[page.InstanceId()];
    shown.index = index;
    if (shown.items) shown.items->SetCount(std::min(PerPage(), count - PerPage() * index));
}

void PageView::OnPage(int page) {
    if (Config().pageIndex) Config().pageIndex->OnPage(page);
}

// Data

void PageView::Set(SceneObject* model, const ScriptFunction& onCreateItem, const ScriptFunction& onFillItem) {
    bool isAnew = childModel != model && !mPages.empty(); // the pages hold items of the former template
    childModel = model;
    onCreateSubItem = ItemCall<SceneObject*, int>(onCreateItem);
    onFillSubItem = ItemCall<SceneObject*, int>(onFillItem);
    if (!model) return;
    if (Config().CellSize == Vec2{0, 0}) {
        Config().CellSize = model->GetTransform().RectSize();
        if (!Config().IsFullSize) {
            Grid().SetCellSize(Config().CellSize);
            isAnew = true; // the grid may have begun with another size
        }
        RefreshConfig();
    }
    if (!isAnew) return;
    mPages = {};
    SetPages<SceneObject*>(nullptr);
}

void PageView::Set(const std::string& path, const ScriptFunction& onCreateItem,
                   const ScriptFunction& onFillItem) {
    mPath = path;
    const auto apply = [=, self = Ref<PageView>(this)](Resource* resource, const Value&) {
        if (!self || !resource || resource->Path() != self->mPath) return;
        self->res = resource;
        self->Set(resource->Prefab(), onCreateItem, onFillItem);
        if (self->count > 0) self->SetCellCount(self->count, true);
        self->MoveToIndex(std::exchange(self->moveToIndex, -1));
    };
    GameMgr::Loader().LoadAsyncAsset(path, apply, {});
}

void PageView::SetCellCount(int cellCount, bool isRePosition) {
    const int before = PageCount();
    count = std::max(0, cellCount);
    if (Config().pageIndex) Config().pageIndex->SetCount(PageCount());
    if (childModel) Grid().SetCellCount(PageCount(), true, isRePosition);
    if (isRePosition) return MoveToIndex(0);
    // Coming back from beyond the last page, it would stop anywhere when there is another one now.
    const bool isGliding = scrollRect && !scrollRect->IsDragging() && scrollRect->velocity != Vec2{0, 0};
    if (PageCount() > before && isGliding && Grid().Goal() < 0) TurnTo(std::max(0, GetIndex()));
}

void PageView::ScollTo(int index) {
    if (index < 0) return;
    mTurnedTo = -1;
    childModel ? Grid().ScrollToIndex(index / PerPage()) : void(moveToIndex = index);
}

void PageView::MoveToIndex(int index) {
    if (index < 0) return;
    mTurnedTo = -1;
    childModel ? Grid().MoveToIndex(index / PerPage()) : void(moveToIndex = index);
}

// How far the page has gone from the middle on the way back, to where the first page is seen.
float PageView::PassedBy(const Transform& page) const {
    const Vec2 place = Grid().GetGridRootPos() + page.Rect()->anchoredPosition;
    return scrollRect->horizontal ? place.x : -place.y;
}

void PageView::OnEndDrag(PointerData& data) {
    if (!scrollRect->IsLedBy(data)) return;
    const int page = GetIndex();
    const Transform* centre = Grid().CurCenterChild();
    if (!centre) return;
    int target = page;
    if (page == lastIndex) {
        const Axis axis = scrollRect->horizontal ? Axis::Horizontal : Axis::Vertical;
        float turn = Along(scrollRect->velocity, axis), least = Config().move2NextSpeed;
        if (Config().MoveType == PageViewConfig::eMoveType::Distance) {
            turn = PassedBy(*centre);
            least = Config().MoveDistance;
        }
        if (std::abs(turn) > least) target += turn > 0 ? -1 : 1;
    }
    TurnTo(target);
}

void PageView::TurnTo(int page) {
    mTurnedTo = page;
    Grid().ScrollToIndex(page);
}

// Whoever has just turned the page and touches it on its way means no item.
void PageView::OnTouch(PointerData& data) {
    if (mTurnedTo >= 0 && Grid().Goal() == mTurnedTo && scrollRect->IsFast()) data.eligibleForClick = false;
}

// To the page that is seen most; a short turn of the wheel is enough for the next one.
void PageView::OnWheeled(Vec2 way) {
    constexpr float kRounding = 0.1f;
    const Transform* centre = Grid().CurCenterChild();
    const bool isSent = Grid().Goal() >= 0 && Grid().Goal() != mTurnedTo; // elsewhere, by a script
    if (!centre || isSent) return;
    const float turned = scrollRect->horizontal ? way.x : -way.y, passed = PassedBy(*centre);
    const int length = scrollRect->horizontal ? Grid()._cellWidth : Grid()._cellHeight;
    const bool isShort = std::abs(turned) * 2 < static_cast<float>(length);
    const bool isOnItsWay = std::abs(passed) > kRounding && (passed > 0) == (turned > 0);
    const int next = turned > 0 ? -1 : 1;
    TurnTo(GetIndex() + (isShort && isOnItsWay ? next : 0));
}

// Dots

void PageIndex::InitMono() {
    mTemplate = UtilGameObject::GetChild(&GetSceneObject(), 0);
    inited = true;
    Reload();
}

void PageIndex::SetCount(int count) {
    if (std::exchange(_count, count) != count && inited) Reload();
}

void PageIndex::Reload() {
    if (!mTemplate) return;
    const auto init = [this](SceneObject* dot) {
        auto* toggle = UtilGameObject::AddComponetIfNone<Toggle>(dot);
        toggle->SetGroup(GetComponent<ToggleGroup>());
        toggle->SetIsOn(false); // a copy of the first dot may be on beside it
    };
    const auto fill = [this](SceneObject* dot, int index) {
        dot->GetComponent<Toggle>()->SetIsOn(index == curPage);
    };
    ViewTool::ReloadChild(GetSceneObject(), *mTemplate, _count, fill, init);
}

void PageIndex::OnPage(int page) {
    curPage = page;
    const SceneObject* dot = inited ? UtilGameObject::GetChild(&GetSceneObject(), page) : nullptr;
    if (auto* toggle = dot ? dot->GetComponent<Toggle>() : nullptr) toggle->SetIsOn(true);
}

} // namespace Orvan
