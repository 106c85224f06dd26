// A carousel of campaign banners in an area of a layout. It slides on every two seconds, round and round; a finger, the
// arrows and the page buttons move it too.
//
//     banner->initWithBannerList(layout->getByName("img_banner"), paths);
//     banner->loadStartBannerList();
//     banner->rotationStart();
//     banner->setPageBtns(pageButtonLayout);
//     addChild(banner);
//
// The list is wrapped: the last banner stands before the first, the first after the last. When the strip has slid onto
// one of these copies it jumps to the banner itself, unseen. So banner n is page n, from 1 on.
#pragma once

#include "Classes/kamostudioUtil/TextureLoadAsync.h"
#include "engine/scene/Layer.h"
#include "engine/ui/Widgets.h"
#include "util/Game.h"

class kamostudioRotationBanner : public Layer {
public:
	static Ref<kamostudioRotationBanner> create() { return make<kamostudioRotationBanner>(); }
	~kamostudioRotationBanner() override;

	/// An array of picture paths (Texts). An empty one hides the area, and nothing will happen in it.
	bool initWithBannerList(Widget* root, const Array* banners);
	/// Loads the pictures in the background, one by one. One that can't be read leaves its place empty.
	void loadStartBannerList();
	void rotationStart();
	/// With another wait before each move.
	void rotationStart(float seconds);
	/// One button for each page, copied from the layout's "btn_page".
	void setPageBtns(const std::string& layout, float spacing = 32);

	void onExit() override;
	bool touchBegan(Touch& touch) override;
	void touchMoved(Touch& touch) override;
	void touchEnded(Touch& touch) override;
	void touchCancelled(Touch& touch) override { touchEnded(touch); }

protected:
	/// What the list keeps of an entry; null leaves it out.
	virtual Ref<Object> takeBanner(Object* entry) const;
	virtual std::string getFile(const Object* banner) const;

	/// The wrapped list; null before `initWithBannerList` and after leaving the scene.
	const Array* getList() const { return list_; }
	/// Page and target are one while a banner stands still under a finger.
	bool isSettled() const { return page_ == target_; }
	int getPage() const { return page_; }

private:
	enum class State { fresh, scheduled, moving, settled };

	int getBannerCount() const { return list_ ? std::max(list_->size() - 2, 0) : 0; }
	Point getPlace(float page) const { return origin_ - step_ * page; }

	void setBannerPage(int page);
	void moveAtOnce(int page);
	void delayend();
	void moveend();
	void updatePageButtons();
	void pictureLoaded(TextureLoadAsync::FileData* file);
	bool canStep() const;
	void previous();
	void next();
	void pushPage(Widget* button);

	Ref<Array> list_;
	Ref<TextureLoadAsync> loader_;
	Weak<Widget> root_;
	Weak<Widget> strip_;
	std::vector<Weak<Button>> pageButtons_;
	int page_ = 1, target_ = 1;
	float wait_ = 0;
	Point origin_, step_;
	Rect touchArea_;
	bool isTouchable_ = false, isFingerDown_ = false;
	State state_ = State::fresh;
	std::optional<Point> dragStart_;
	float dragged_ = 0; // to the left
};
