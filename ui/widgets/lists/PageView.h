#pragma once

#include "ui/widgets/lists/ReloadChildCompoent.h"
#include "ui/widgets/lists/WrapContent.h"

namespace Orvan {

class PageViewConfig;

// A list in pages to swipe through. The pages are the items of a grid on the same object; each of them lays
// out its share of the data. The settings stand in a `PageViewConfig` there.
class PageView : public UIBehaviour {
    ORVAN_TYPE(PageView, UIBehaviour)

public:
    // The item's template, or the path of one that is loaded first. `onCreateItem` gets an item and its place
    // on the page, `onFillItem` an item and the index of its data.
    void Set(SceneObject* childModel, const ScriptFunction& onCreateItem, const ScriptFunction& onFillItem);
    void Set(const std::string& path, const ScriptFunction& onCreateItem, const ScriptFunction& onFillItem);
    int Count() const { return count; } // of the data
    void SetCount(int value) { SetCellCount(value, true); }
    void SetCellCount(int cellCount, bool isRePosition);
    int PageCount() const;
    void ScollTo(int index); // to the page with these data; at once:
    void MoveToIndex(int index);
    int GetIndex() const { return Grid().CurIndex(); } // of the page in the middle, or -1
    void AddCenterListener(const WrapContent::OnCenterItem& listener) { Grid().AddCenterListener(listener); }
    void RefreshConfig(); // gives the settings to the pages that are there
    void Destory();       // lets the template and the functions go

protected:
    void OnObjectCreated() override;
    void OnObjectStart() override;
    void OnObjectEnabled() override;
    void OnEnd() override { Destory(); }
    virtual void OnPage(int page);

private:
    struct Page {
        Ref<ReloadChildCompoent> items;
        int index = 0;
    };

    PageViewConfig& Config() const;
    WrapContent& Grid() const;
    int PerPage() const;
    template <class Source> void SetPages(const Source& page); // the empty one, or the path of it
    void CreatePage(SceneObject& page);
    void FillPage(const SceneObject& page, int index);
    void LayOut(SceneObject& page) const;
    void onCenterIndex(SceneObject* /*page*/, int index) { OnPage(index); }
    void OnTouch(PointerData& data);
    void OnBeginDrag(PointerData&) { lastIndex = GetIndex(); }
    void OnEndDrag(PointerData&);
    void OnWheeled(Vec2 way);
    void TurnTo(int page);
    float PassedBy(const Transform& page) const;
    void OnChange(Vec2 /*position*/) { FitView(); }
    void FitView();

    mutable Ref<WrapContent> wrap;
    mutable Ref<PageViewConfig> pageViewConfig;
    Ref<ScrollRectEx> scrollRect;
    Ref<SceneObject> childModel;
    std::function<void(SceneObject*, int)> onCreateSubItem, onFillSubItem;
    std::string mPath;
    int count = 0;
    int moveToIndex = -1;      // until the template is there
    int lastIndex = -1;        // where the drag began
    int mTurnedTo = -1;        // the page that the player has turned to, and not a script
    SlotMap<int, Page> mPages; // by their objects' ids
    Kept<Resource> res;
};

// A strip with a dot for each page. Its first child is the first dot.
class PageIndex : public SBehaviour {
    ORVAN_TYPE(PageIndex, SBehaviour)

public:
    int Count() const { return _count; }
    void SetCount(int count);
    void OnPage(int page); // switches its dot on

protected:
    void InitMono() override;

private:
    void Reload();

    Ref<SceneObject> mTemplate;
    int curPage = -1;
    int _count = 0;
    bool inited = false;
};

} // namespace Orvan
