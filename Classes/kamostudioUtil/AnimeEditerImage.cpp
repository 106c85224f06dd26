/*
 * Moves an armature by hand instead of by the engine's clock. A load sets the state to loading and
 * counts itself; when the file is there, `setArmature` builds the armature as a tagged child,
 * holds it still and posts a notice, on which the image ends its own count. From then on
 * `frameUpdate` changes only the frame number and `viewUpdate` carries that number over to the
 * armature.
 */
#include "Classes/kamostudioUtil/AnimeEditerImage.h"

#include "engine/armature/ArmatureData.h"
#include "engine/base/Notices.h"

static constexpr const char* loadFinish = "EVENT_ANIME_EDITER_IAMGE_LOAD_FINISH";

Ref<AnimeEditerImage> AnimeEditerImage::create()
{
	return make<AnimeEditerImage>();
}

AnimeEditerImage::~AnimeEditerImage()
{
	stopCounting();
}

void AnimeEditerImage::setAnimeEditerData(const std::string& file, const std::string& dataName,
                                          const std::string& movement)
{
	startLoading(dataName, movement);
	armatures::load(file);
	imageloaded();
}

void AnimeEditerImage::setAnimeEditerDataAsync(const std::string& file, const std::string& dataName,
                                               const std::string& movement)
{
	startLoading(dataName, movement);
	// Two loads in a row make 2: the first answer brings it to 1 and is passed over, the second to
	// 0 and builds.
	++awaited_;
	armatures::loadInBackground(file, {this, &AnimeEditerImage::backgroundLoaded});
}

void AnimeEditerImage::startLoading(const std::string& dataName, const std::string& movement)
{
	state_ = State::loading;
	changeDataName(dataName);
	changeActionName(movement);
	start_ = 0;
	end_ = -1;
	// A load started during another keeps the one count, since only one `subtract` will follow.
	if (!counter_) {
		counter_ = loadingCount::sharedInstance();
		counter_->add();
	}
	notices::observe(loadFinish, {this, &AnimeEditerImage::imageloadedFinish});
}

void AnimeEditerImage::backgroundLoaded()
{
	// Of several loads the last one counts.
	if (--awaited_ == 0 && state_ == State::loading)
		imageloaded();
}

void AnimeEditerImage::imageloaded()
{
	setArmature(true);
}

void AnimeEditerImage::setArmature(bool logs)
{
	// The old armature goes first, so a failed load leaves nothing drawn.
	removeChildByTag(armatureTag);
	current_ = start_;
	isStepping_ = false;
	if (!armatures::has(dataName_)) {
		if (logs)
			LOG_WARNING("Can't Load Data Dataname %s", dataName_.c_str());
		state_ = State::failed;
		// No notice is posted on failure, so the count has to end here.
		stopCounting();
		return;
	}
	const Ref<Armature> armature = Armature::create(dataName_);
	hold(*armature);
	addChild(armature, 0, armatureTag);
	state_ = State::loaded;
	if (logs)
		LOG_DEBUG("AnimeEditerImage::imageloaded %p", static_cast<void*>(this));
	notices::post(loadFinish, this);
}

void AnimeEditerImage::imageloadedFinish(Object* image)
{
	LOG_DEBUG("AnimeEditerImage::imageloadedFinish %p == %p", static_cast<void*>(this), static_cast<void*>(image));
	// Other images post the same notice, so the sender is compared.
	if (image == this)
		stopCounting();
}

void AnimeEditerImage::stopCounting()
{
	// May run again after the count has ended, at the latest in the destructor; clearing
	// `counter_` keeps the second `subtract` away.
	notices::ignore(this, loadFinish);
	if (counter_)
		counter_->subtract();
	counter_ = nullptr;
}

void AnimeEditerImage::hold(Armature& armature) const
{
	armature.play(movement_);
	armature.pause();
}

void AnimeEditerImage::frameUpdate()
{
	if (!isCounting())
		return;
	if (isStepping_)
		++current_;
	// With start 0 and end 3 a loop gives 0, 1, 2, 3, 0; without looping the number stays at 3.
	if (isPastEnd())
		current_ = isLooping_ ? start_ : end_;
}

void AnimeEditerImage::viewUpdate()
{
	if (!isCounting())
		return;
	if (Armature* const armature = getArmature())
		armature->goToFrameAndHold(current_ == 0 || isPastEnd() ? start_ : current_);
	isStepping_ = true;
}

void AnimeEditerImage::chageTextureForBoneData(std::string_view bone, int display, Ref<Node> node)
{
	const Armature* const armature = getArmature();
	if (Bone* const found = armature ? armature->getBone(bone) : nullptr)
		found->setDisplay(display, std::move(node));
}

Node* AnimeEditerImage::getNodeForBoneData(std::string_view bone) const
{
	const Armature* const armature = getArmature();
	Bone* const found = armature ? armature->getBone(bone) : nullptr;
	return found ? found->getShownDisplay() : nullptr;
}
