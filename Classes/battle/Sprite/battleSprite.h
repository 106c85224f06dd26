// The base of what counts its frames with the battle's logic. It rests until its view flag is set.
#pragma once

#include "engine/scene/Sprite.h"
#include "util/Game.h"

class battleSprite : public Sprite {
public:
	bool init() override;

	/// Off hides it too.
	void setViewVisible(bool on);
	bool getViewFlag() const { return viewFlag_; }
	int getTempZOrder() const { return tempZOrder_; }

	/// One logic frame.
	virtual void frameUpdate();
	/// Shows the frame that is reached.
	virtual void viewUpdate();

	/// Called in every logic frame after the last picture.
	virtual void finishFrameFunc() {}
	virtual void dealloc() { releaseChildren(); }
	virtual void releaseChildren() { removeAllChildren(); }
	/// The pictures are the frames "<name>0001" and on.
	virtual std::string getAnimationName() const { return {}; }
	/// How many logic frames a picture stays.
	virtual int getFrameWait(int) const { return 1; }

	/// The frames of a sheet's property list, less the one that only marks its anchor.
	static int getPListFrameNumByFileName(std::string_view path);
	/// "<baseName>0001" to count, as far as they are known; for count 0 the frame "<baseName>0000".
	static std::vector<Frame> getanimeFrame(const std::string& baseName, int count);

protected:
	void restart() { frameIndex_ = frameCounter_ = 0; }

	Weak<Sprite> display_;
	int frameCount_ = 1, tempZOrder_ = 0;
	bool isHidden_ = false;

private:
	int frameIndex_ = 0, frameCounter_ = 0;
	bool viewFlag_ = false;
};
