/*
 * Shows a web page over the game: it fetches, cleans, lays out and draws the page and turns
 * touches into scrolling and links. WebPage is a thin front; the state lives in its View. A load
 * goes from goTo by way of the scheduler to begin and fetch; show then stores the cleaned text and
 * lays it out, which in turn asks for sheets and pictures through findSheet and findPicture.
 * Replies come back in hear, matched by their ids in requests_. finish is scheduled once no page
 * or sheet is awaited.
 */
#include "device/WebPage.h"

#include "device/Folders.h"
#include "device/Overlay.h"
#include "device/PageAddress.h"
#include "device/PageCleaner.h"
#include "device/PageLayout.h"
#include "engine/base/Log.h"
#include "engine/net/Http.h"
#include "engine/scene/Scheduler.h"
#include "engine/scene/Stage.h"
#include "engine/scene/TouchRounds.h"
#include "engine/storage/Files.h"

#include <map>

namespace device {

using engine::Point;
using engine::Rect;
using engine::Ref;

namespace {

/// A page may ask for no more than this.
constexpr int mostSheets = 8, mostPictures = 300;
constexpr std::int64_t mostPixels = 32 << 20; // of all its pictures

constexpr char failed[] = "<h1>ページを表示できません</h1>"
                          "<p>通信環境の良いところで、もう一度お試しください。</p>";

/// What a page tells the game through a link.
bool isMessage(std::string_view address)
{
	return address == "closeWebView" || address == "openContactUs" || address.starts_with("showPage/") ||
	       address.starts_with("browser/");
}

/// Pages and what they name are read from the download and packed folders only.
bool isOwnFile(const std::string& address)
{
	const std::string path = pageAddress::toPath(address);
	return pageAddress::isBelow(path, folders::getDownload()) ||
	       pageAddress::isBelow(path, engine::files::getPackedFolder());
}

} // namespace

// Holds the page by plain reference, as the page owns it. Callbacks are registered on the page,
// which passes them on to here.
class WebPage::View final : public Overlay {
public:
	explicit View(WebPage& page) : Overlay(Level::page), page_(page) {}

	// --- the page ----------------------------------------------------------------------------------------------------

	/// The former page is seen until the new one has come.
	void goTo(const std::string& address)
	{
		engine::Scheduler& scheduler = engine::Scheduler::get();
		// What the former load has scheduled or asked for must not reach the new one. With its id
		// gone from requests_, a late reply is dropped in hear.
		scheduler.stop({&page_, &WebPage::finish});
		requests_.clear();
		++loads;
		isLoading = true;
		this->address = address;
		scheduler.once({&page_, &WebPage::begin}, 0);
	}

	void tell(const std::string& message)
	{
		const auto told = delegate; // which may be replaced meanwhile
		told(&page_, message);
	}

	void fetch()
	{
		if (pageAddress::isWeb(address))
			send(address, Wanted::page);
		else if (isOwnFile(address))
			show(engine::files::read(pageAddress::toPath(address), PageCleaner::mostText));
		else
			show(std::nullopt);
	}

	/// `from` is where it came from, when a redirect has led elsewhere.
	void show(const std::optional<std::string>& html, const std::string& from = "")
	{
		if (!html)
			LOG_WARNING("%s can't be shown", address.substr(0, address.find('?')).c_str());
		html_ = PageCleaner::clean(html ? *html : failed);
		shownAddress_ = from.empty() ? address : from;
		pictures_.clear();
		pixels_ = 0;
		sheets_.clear();
		place_ = pageAddress::getPlace(address);
		scroll_ = speed_ = 0;
		layout_.reset();
		// Laying out comes before the check below because it asks for the sheets, and those put
		// off the end of loading.
		layOut();
		finishWhenComplete();
	}

	void finishWhenComplete()
	{
		// Pictures don't hold up the end of loading; they may still arrive after onPageFinished.
		const auto isNeeded = [](const auto& entry) { return entry.second.what != Wanted::picture; };
		if (isLoading && std::none_of(requests_.begin(), requests_.end(), isNeeded))
			engine::Scheduler::get().once({&page_, &WebPage::finish}, 0);
	}

	void hear(engine::HttpRequest* request, engine::HttpReply* reply)
	{
		const auto found = requests_.find(request->getId());
		if (found == requests_.end())
			return; // of a page that has been left
		// A copy, since the entry is erased before the address is used.
		const Request asked = found->second;
		requests_.erase(found);
		switch (asked.what) {
		case Wanted::page: // an error may bring a page of its own
			if (reply->success || reply->body.find('<') != std::string::npos)
				return show(reply->body, reply->url);
			return show(std::nullopt);
		case Wanted::sheet:
			if (reply->success)
				sheets_[asked.address] = reply->body;
			layout_.reset();
			return finishWhenComplete();
		case Wanted::picture:
			if (reply->success && (pictures_[asked.address] = makePicture(reply->body)))
				isStale_ = true;
		}
	}

	void follow(const std::string& link)
	{
		if (isMessage(link))
			return tell(link);
		const std::string target = pageAddress::resolve(shownAddress_, link);
		if (link.starts_with('#')) {
			place_ = pageAddress::getPlace(link);
			goToPlace();
		} else if (pageAddress::isWeb(target) || isOurFile(target)) {
			goTo(target);
		} else {
			LOG_INFO("a link of the page leads nowhere");
		}
	}

	/// The page as it is to be seen now; set anew only when something has changed, and a slow one not with each picture
	/// that comes.
	PageLayout& layOut()
	{
		const double now = engine::Stage::get().getSeconds();
		// Pictures alone bring a new setting only after the pause; whoever needs one without delay
		// resets layout_.
		if (layout_ && (!isStale_ || now < nextSetting_))
			return *layout_;
		// Each setting counts from the start, also the selector budgets in styles_, since it goes
		// through all the sheets again.
		sheetCount_ = 0;
		sheetBytes_ = 0;
		styles_ = {};
		layout_ = std::make_unique<PageLayout>(
		    html_, std::max(int(rect_.width), 1), std::max(int(rect_.height), 1),
		    PageLayout::Sources{[this](const auto& named, const auto& base) { return findPicture(named, base); },
		                        [this](const auto& named, auto& base) { return findSheet(named, base); }});
		isStale_ = false;
		// The notice itself may be given up too; comparing with it keeps this from calling itself
		// forever.
		if (const std::string notice = PageCleaner::clean(failed); layout_->isGivenUp() && html_ != notice) {
			LOG_WARNING("%s takes too long to set", address.substr(0, address.find('?')).c_str());
			html_ = notice;
			layout_.reset();
			return layOut();
		}
		// After a setting of 0.2 seconds, pictures that come in wait until 2 seconds after now.
		constexpr double pause = 10; // times what a setting takes
		nextSetting_ = now + pause * layout_->getSeconds();
		// This calls layOut again, which returns at once: by now layout_ is there and isStale_ is
		// false.
		goToPlace();
		return *layout_;
	}

	void setRect(const Rect& world)
	{
		if (world.getSize() != rect_.getSize())
			layout_.reset();
		rect_ = world;
	}

	float getScroll() const { return scroll_; }
	void setScroll(float scroll)
	{
		place_.clear(); // whoever has scrolled isn't taken back when a picture arrives
		moveTo(scroll);
	}

	engine::Callback<WebPage*, const std::string&> delegate;
	std::string address;
	int loads = 0;
	bool isVisible = false, isLoading = false;

private:
	enum class Wanted { page, sheet, picture };
	struct Request {
		Wanted what;
		std::string address;
	};

	void send(const std::string& address, Wanted what)
	{
		const Ref<engine::HttpRequest> request = engine::HttpRequest::create();
		request->setUrl(address.substr(0, address.find('#')));
		request->setReply({&page_, &WebPage::hear});
		// Noted before it is sent, so that hear knows the id whenever the reply comes.
		requests_[request->getId()] = {what, address};
		engine::http::send(request);
	}

	bool isOurFile(const std::string& address) const
	{
		// Files are open only to a page that is a file itself; one from the web can neither link
		// to them nor show them.
		return pageAddress::isFile(shownAddress_) && isOwnFile(address);
	}

	Ref<engine::Texture> makePicture(std::string_view bytes)
	{
		std::optional<engine::Image> image = pixels_ < mostPixels ? engine::Image::decode(bytes) : std::nullopt;
		if (!image)
			return nullptr;
		// The picture that goes over the budget is counted though it isn't kept, so none after it
		// is decoded.
		pixels_ += std::int64_t(image->getWidth()) * image->getHeight();
		return pixels_ <= mostPixels ? engine::Texture::create(std::move(*image)) : nullptr;
	}

	Ref<engine::Texture> findPicture(const std::string& named, const std::string& base)
	{
		const std::string whole = pageAddress::resolve(base.empty() ? shownAddress_ : base, named);
		if (const auto known = pictures_.find(whole); known != pictures_.end())
			return known->second;
		if (int(pictures_.size()) >= mostPictures)
			return nullptr;
		// The entry is made at once and is null until the picture comes, so the next setting
		// doesn't ask again. It counts towards mostPictures even when it stays null.
		Ref<engine::Texture>& picture = pictures_[whole];
		if (isOurFile(whole))
			picture = makePicture(engine::files::read(pageAddress::toPath(whole)).value_or(""));
		else if (pageAddress::isWeb(whole))
			send(whole, Wanted::picture);
		return picture;
	}

	std::string findSheet(const std::string& named, std::string& base)
	{
		// base comes in as the address of what names the sheet, empty for the page itself, and
		// goes out as the sheet's own.
		base = pageAddress::resolve(base.empty() ? shownAddress_ : base, named);
		if (++sheetCount_ > mostSheets) // a sheet may name itself
			return {};
		const auto known = sheets_.find(base);
		std::string sheet;
		if (known != sheets_.end())
			sheet = known->second;
		else if (isOurFile(base))
			sheet = engine::files::read(pageAddress::toPath(base), PageCleaner::mostStyle).value_or("");
		else if (pageAddress::isWeb(base))
			send(base, Wanted::sheet);
		// An awaited sheet is stored empty, so it is known from now on and isn't asked for twice.
		// If its request fails, the empty text stays.
		sheets_[base] = sheet;
		sheetBytes_ += sheet.size();
		return sheetBytes_ <= PageCleaner::mostStyle ? styles_.cleanSheet(sheet) : "";
	}

	// --- moving and drawing ------------------------------------------------------------------------------------------

	float getFurthest() const { return layout_ ? std::max(0.f, layout_->getHeight() - rect_.height) : 0; }
	void moveTo(float scroll) { scroll_ = std::clamp(scroll, 0.f, getFurthest()); }
	// A place that isn't found leaves the scroll as it was, but clamped to the new height.
	void goToPlace() { moveTo(layOut().findPlace(place_).value_or(scroll_)); }

	// World y goes up, page y down from the page's top: with the rectangle's top at 960 and a
	// scroll of 200, a world y of 900 becomes 960 - 900 + 200 = 260.
	Point toPage(Point world) const { return {world.x - rect_.x, rect_.getMaxY() - world.y + scroll_}; }

	void draw(engine::Canvas& canvas) override
	{
		const double now = engine::Stage::get().getSeconds();
		// Taken also while hidden, so the time out of sight doesn't count as one long step when
		// the page is shown.
		const auto passed = float(now - std::exchange(lastSeconds_, now));
		if (!isVisible)
			return;
		const PageLayout& layout = layOut();
		glide(passed);
		layout.draw(canvas, rect_, scroll_);

		canvas.pushClip(rect_);
		if (pressed_ && !isDragged_)
			for (const Rect& place : pressed_->places)
				canvas.fillRect(
				    {rect_.x + place.x, rect_.getMaxY() + scroll_ - place.getMaxY(), place.width, place.height},
				    {0.1f, 0.3f, 0.6f, 0.25f});
		if (const float furthest = getFurthest(); furthest > 0) {
			constexpr float width = 6, edge = 4, shortest = 40;
			const float room = rect_.height - 2 * edge;
			// A page 3840 high in a view of 960 has a room of 952 and a bar of 952 * 960 / 3840 =
			// 238. The inner minimum keeps the lower bound from passing the upper one in a very
			// low view.
			const float length = std::clamp(room * rect_.height / layout.getHeight(), std::min(shortest, room), room);
			const float top = rect_.getMaxY() - edge - (room - length) * scroll_ / furthest;
			canvas.fillRect({rect_.getMaxX() - edge - width, top - length, width, length}, {0, 0, 0, 0.25f});
		}
		canvas.popClip();
	}

	/// A page that was let go in a drag runs on and slows down.
	void glide(float passed)
	{
		constexpr float slowing = 3, slowest = 20, fastest = 6000;
		if (passed <= 0)
			return;
		// While the finger drags, the speed is only measured: 12 points in 0.02 seconds are 600 a
		// second. It is used once the finger has gone.
		if (isDragged_) {
			speed_ = std::clamp((scroll_ - lastScroll_) / passed, -fastest, fastest);
		} else if (std::abs(speed_) > slowest) {
			moveTo(scroll_ + speed_ * passed);
			speed_ *= std::exp(-slowing * passed);
		}
		lastScroll_ = scroll_;
	}

	// --- fingers -----------------------------------------------------------------------------------------------------

	bool take(const SDL_Event& event) override
	{
		if (!isVisible)
			return false;
		const Ref<WebPage> alive(&page_); // a link may end the page
		if (event.type == SDL_MOUSEWHEEL) {
			constexpr float step = 90;
			const Point at =
			    engine::Stage::get().getScreen().toWorld({float(event.wheel.mouseX), float(event.wheel.mouseY)});
			if (!rect_.contains(at))
				return false;
			speed_ = 0;
			setScroll(scroll_ - event.wheel.preciseY * step);
			return true;
		}
		const std::optional<Pointer> pointer = toPointer(event);
		// A touch that began inside stays the page's until it ends, also outside the rectangle;
		// one that began elsewhere is left to others.
		if (!pointer || (pointer->phase == Pointer::down ? !rect_.contains(pointer->at) : !isHeld_))
			return false;
		switch (pointer->phase) {
		case Pointer::down:
			isHeld_ = true;
			isDragged_ = false;
			speed_ = 0;
			start_ = pointer->at;
			startScroll_ = scroll_;
			pressed_ =
			    engine::TouchRounds::get().isSecondTap(start_) ? std::nullopt : layOut().findLink(toPage(start_));
			break;
		case Pointer::moved: {
			constexpr float dragFrom = 10;
			const float moved = pointer->at.y - start_.y;
			// Once dragged it stays so, even when the finger returns to its start, and then no
			// link is followed.
			isDragged_ = isDragged_ || std::abs(moved) >= dragFrom;
			if (isDragged_)
				setScroll(startScroll_ + moved);
			break;
		}
		case Pointer::up:
			// The touch is cleared before the link is followed, as that may load another page or
			// call the game.
			const auto link = std::exchange(pressed_, std::nullopt);
			const bool wasDragged = std::exchange(isDragged_, false);
			isHeld_ = false;
			if (link && !wasDragged) {
				engine::TouchRounds::get().noteTapAbove(pointer->at);
				follow(link->address);
			}
		}
		return true;
	}

	WebPage& page_;
	Rect rect_{0, 0, 640, 960}; // in the world
	std::string shownAddress_, html_;
	std::unique_ptr<PageLayout> layout_;
	std::map<int, Request> requests_; // by their ids
	std::map<std::string, Ref<engine::Texture>> pictures_;
	std::map<std::string, std::string> sheets_;
	StyleCleaner styles_; // of those sheets
	std::int64_t pixels_ = 0;
	int sheetCount_ = 0;
	std::size_t sheetBytes_ = 0;
	bool isStale_ = false; // a picture has come
	double nextSetting_ = 0;

	std::string place_; // to be kept in sight
	float scroll_ = 0, speed_ = 0, lastScroll_ = 0, startScroll_ = 0;
	double lastSeconds_ = 0;
	Point start_;
	std::optional<PageLayout::Link> pressed_;
	bool isHeld_ = false, isDragged_ = false;
};

WebPage::WebPage() : view_(std::make_unique<View>(*this)) {}
WebPage::~WebPage() = default;

Ref<WebPage> WebPage::create()
{
	return Ref<WebPage>(new WebPage);
}

void WebPage::setDelegate(engine::Callback<WebPage*, const std::string&> delegate)
{
	view_->delegate = std::move(delegate);
}

void WebPage::setVisible(bool visible)
{
	view_->isVisible = visible;
}

bool WebPage::isVisible() const
{
	return view_->isVisible;
}

void WebPage::setRect(float left, float top, float right, float bottom)
{
	if (!engine::Stage::isOpen())
		return;
	const engine::Stage& stage = engine::Stage::get();
	// Window y goes down and world y up, so the lower corner comes from bottom.
	const Point low = stage.getScreen().toWorld({left, bottom}), high = stage.getScreen().toWorld({right, top});
	const engine::Size size = stage.getDesignSize();
	view_->setRect(Rect{low.x, low.y, high.x - low.x, high.y - low.y}.getIntersection({0, 0, size.width, size.height}));
}

void WebPage::load(const std::string& address)
{
	view_->goTo(address);
}

const std::string& WebPage::getAddress() const
{
	return view_->address;
}

bool WebPage::isLoading() const
{
	return view_->isLoading;
}

void WebPage::begin()
{
	// The listener may load another page from within this call; then loads has moved on and the
	// new load fetches for itself.
	const int load = view_->loads;
	view_->tell("onPageLoadStart");
	if (load == view_->loads)
		view_->fetch();
}

void WebPage::finish()
{
	// Cleared before the telling, so that a load started by the listener isn't marked as finished.
	view_->isLoading = false;
	view_->tell("onPageFinished");
}

void WebPage::hear(engine::HttpRequest* request, engine::HttpReply* reply)
{
	view_->hear(request, reply);
}

std::string WebPage::getText() const
{
	return view_->layOut().getText();
}

bool WebPage::follow(std::string_view wanted)
{
	for (const PageLayout::Link& link : view_->layOut().getLinks())
		if (link.address == wanted || link.text == wanted) {
			// A copy, as the layout that holds the link may be replaced on the way.
			view_->follow(std::string(link.address));
			return true;
		}
	return false;
}

float WebPage::getScroll() const
{
	return view_->getScroll();
}

void WebPage::setScroll(float scroll)
{
	// Without a layout getFurthest is 0, and the scroll would be clamped to it.
	view_->layOut();
	view_->setScroll(scroll);
}

} // namespace device
